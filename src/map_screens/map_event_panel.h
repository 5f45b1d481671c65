#pragma once
#include <string>
#include <vector>

#include "engine/ui/widgets.h"
#include "kit/confirmation.h"
#include "kit/ui_panel.h"
#include "map/events/map_event_definition.h"
#include "map/quests/map_quest_views.h"

struct MapEventPanelContext {
  Ref<MapController> mapController;
  std::string nodeId;
};

// The map's dialog: a node's event (MapEventPanelContext), or the NPC of a quest (MapQuestPanelContext).
class MapEventPanel : public UIPanel {
 public:
  static void TryCloseInstance();
  bool BlocksWorldInput() const override { return true; }
  bool DefaultUsePanelAudio() const override { return false; }

  RectTransform* GetOptionButtonRect(int optionIndex) const;  // for the tutorial's pointer; or null

 protected:
  void OnCreate() override;
  void OnBuild() override;
  void OnOpen(const std::any& context) override;
  void OnClose() override;

 private:
  // Stacks the dialog upwards from its buttons. Text after an empty line is set apart and highlighted.
  void ShowDialog(const std::string& title, const std::string& text, Picture picture, float buttonsTop);
  bool TryBindEvent();
  void HandleOptionClicked(int optionIndex);
  bool TryBindQuest();
  void TryAddQuestButton(const std::string& text, MapQuestPrimaryAction action, float x, float width);
  void HandleQuestActionClicked(MapQuestPrimaryAction action);

  Ref<MapController> mapController_;
  std::string currentNodeId_;
  Ref<SceneObject> content_;  // rebuilt for each dialog
  std::vector<Ref<Button>> runtimeOptionButtons_;
  Confirmation<int> confirmation_;  // of an option
};
