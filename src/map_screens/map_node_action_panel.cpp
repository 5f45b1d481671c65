#include "map_screens/map_node_action_panel.h"

#include "engine/core/unwritten.h"
#include "map/map_controller.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

void MapNodeActionButton::Bind(const std::string& text, bool interactable, Picture background,
                               std::function<void()> onClick) {
  Unwritten("MapNodeActionButton::Bind");
}
void MapNodeActionButton::SetInteractable(bool interactable) {
  Unwritten("MapNodeActionButton::SetInteractable");
}
void MapNodeActionPanel::Show(const MapNodeActionList& actionConfigs,
                              std::function<void(const MapNodeActionConfig&)> onActionClicked) {
  Unwritten("MapNodeActionPanel::Show");
}
void MapNodeActionPanel::Hide() { Unwritten("MapNodeActionPanel::Hide"); }
void MapNodeActionPanel::SetButtonsVisible(bool visible) {
  Unwritten("MapNodeActionPanel::SetButtonsVisible");
}
void MapNodeActionPanel::BindMapController(MapController* controller) {
  Unwritten("MapNodeActionPanel::BindMapController");
}
void MapNodeActionPanel::SetTeamButtonHandler(std::function<void()> onTeamClicked) {
  Unwritten("MapNodeActionPanel::SetTeamButtonHandler");
}
RectTransform* MapNodeActionPanel::GetActionButtonRect(MapNodeActionType type, std::string_view payload,
                                                       std::string_view buttonText) const {
  Unwritten("MapNodeActionPanel::GetActionButtonRect");
}
RectTransform* MapNodeActionPanel::GetTeamButtonRect() const {
  Unwritten("MapNodeActionPanel::GetTeamButtonRect");
}
std::string MapNodeActionPanel::GetActionDisplayLabel(const MapNodeActionConfig& action) {
  Unwritten("MapNodeActionPanel::GetActionDisplayLabel");
}
std::string MapNodeActionPanel::GetActionTypeDisplayName(MapNodeActionType type) {
  Unwritten("MapNodeActionPanel::GetActionTypeDisplayName");
}
Picture MapNodeActionPanel::GetButtonSprite(const MapNodeActionConfig& action) {
  Unwritten("MapNodeActionPanel::GetButtonSprite");
}
bool MapNodeActionPanel::IsSearchLootAction(const MapNodeActionConfig& action) {
  Unwritten("MapNodeActionPanel::IsSearchLootAction");
}
bool MapNodeActionPanel::IsWaterBeastTrapAction(const MapNodeActionConfig& action) {
  Unwritten("MapNodeActionPanel::IsWaterBeastTrapAction");
}
void MapNodeActionPanel::OnCreated() { Unwritten("MapNodeActionPanel::OnCreated"); }
void MapNodeActionPanel::RebuildButtons(const MapNodeActionList& actionConfigs) {
  Unwritten("MapNodeActionPanel::RebuildButtons");
}
void MapNodeActionPanel::RefreshInteractivity() { Unwritten("MapNodeActionPanel::RefreshInteractivity"); }
void MapNodeActionPanel::RefreshPauseButton() { Unwritten("MapNodeActionPanel::RefreshPauseButton"); }
