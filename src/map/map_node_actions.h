#pragma once
#include "map/map_run.h"

class MapController;

// Builds a node's action list from the run, shows it and handles its clicks.
class MapNodeActions {
 public:
  explicit MapNodeActions(MapController& map) : map_(map) {}

  void ShowNodeActions(const std::string& nodeId);
  void ShowCurrentNodeActions();
  // Rebuilds the buttons after a change to the node. Does nothing during a battle or a move, or when the
  // party is on another node.
  void RefreshNodeActionButtons(const std::string& nodeId);
  void Hide();

  static MapNodeActionList BuildRuntimeActionList(const MapRun& run, std::string_view nodeId);

 private:
  void HandleActionClicked(std::string nodeId, MapNodeActionConfig action);
  MapController& map_;
};
