#pragma once
#include "map/map_run.h"

class MapController;

// What can be done where the party stands. Always reckoned from the run.
class MapNodeActions {
 public:
  explicit MapNodeActions(MapController& map) : map_(map) {}

  void ShowNodeActions(const std::string& nodeId);
  void ShowCurrentNodeActions();
  // After something has changed there. Only while its actions may be seen: not in a battle, on a walk or
  // elsewhere.
  void RefreshNodeActionButtons(const std::string& nodeId);
  void Hide();

  static MapNodeActionList BuildRuntimeActionList(const MapRun& run, std::string_view nodeId);

 private:
  void HandleActionClicked(std::string nodeId, MapNodeActionConfig action);
  MapController& map_;
};
