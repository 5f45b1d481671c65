/*
 * Turns a node's type, room, marks and visual state into an icon, a tint and an optional trap
 * status line, and passes taps to the owner's handler with the node's id. Setup comes first, since
 * it finds the icon's sprite and subscribes to taps. After that, the setters store their value and
 * refresh what depends on it: marks and the trap point lead to ChooseIcon, the visual state to a
 * colour fade.
 */
#include "map/view/map_node_view.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "engine/core/text.h"

void MapNodeView::Setup(const MapNodeData& node, MapNodeType runtimeNodeType,
                        MapSearchRoomType runtimeRoomType,
                        std::function<void(const std::string& nodeId)> onClick) {
  nodeId_ = node.nodeId;
  nodeType_ = runtimeNodeType;
  roomType_ = runtimeRoomType;
  clickHandler_ = std::move(onClick);
  Object().SetName("Node_" + nodeId_);
  Object().SetLocalPosition(node.position);
  // The id is read from the member at the time of the tap. The handler is called unchecked, so a
  // node with a ClickArea needs a non-empty onClick.
  if (auto* area = Find<ClickArea>()) clicked_ = area->OnClick.Subscribe([this] { clickHandler_(nodeId_); });
  if (!iconRenderer) iconRenderer = Object().FindInChildren<Sprite>(SceneObject::Which::All);
  RefreshIcon();
}

// Refreshes the icon when the value differs from the stored one. The tint isn't touched: a changed
// quest boss mark reaches the colour with the next SetVisualState.
void MapNodeView::SetMark(bool& mark, bool value) {
  if (std::exchange(mark, value) != value) RefreshIcon();
}

void MapNodeView::RefreshIcon() {
  const Picture& icon = ChooseIcon();
  if (iconRenderer && icon) iconRenderer->SetPicture(icon);
}

void MapNodeView::SetBeastTrapPoint(std::optional<MapBeastTrapHabitat> habitat) {
  beastTrapHabitat_ = habitat;
  RefreshIcon();
}

void MapNodeView::SetBeastTrapStatus(std::string value) {
  beastTrapStatusValue_ = std::move(value);
  RefreshBeastTrapStatus();
}

void MapNodeView::RefreshBeastTrapStatus() {
  if (!beastTrapStatusText) return;
  beastTrapStatusText->SetText(beastTrapStatusValue_);
  // Visibility depends on both the text and the node's state, which change independently, so both
  // setters end here.
  beastTrapStatusText->Object().SetActive(showBeastTrapStatusByVisibility_ &&
                                          !IsBlank(beastTrapStatusValue_));
}

std::string MapNodeView::FormatClock(int totalSeconds) {
  // Negative times show as 00:00. Minutes don't roll over into hours: 3725 seconds give 62:05.
  const int seconds = std::max(0, totalSeconds);
  return fmt::format("{:02}:{:02}", seconds / 60, seconds % 60);
}

// The first match wins, so the order of the checks is the precedence. The result refers to a
// member of look, which is why orNormal spells out its reference return type; returning by value
// would leave a dangling reference.
const Picture& MapNodeView::ChooseIcon() const {
  const auto orNormal = [this](const Picture& own) -> const Picture& { return own ? own : look.normalNode; };
  // A mark without a picture of its own is passed over, and the next check decides.
  if (hasPendingQuest_ && look.questNode) return look.questNode;
  if (hasPendingEvent_ && look.eventNode) return look.eventNode;
  // Comes before the trap check, so a trap point on a quest boss node shows the normal icon.
  if (isQuestBossNode_) return look.normalNode;
  if (beastTrapHabitat_) {
    const Picture& icon =
        beastTrapHabitat_ == MapBeastTrapHabitat::Water ? look.waterBeastTrapNode : look.groundBeastTrapNode;
    if (icon) return icon;
  }
  if (nodeType_ == MapNodeType::Hidden) return look.hiddenNode;
  if (nodeType_ == MapNodeType::Evac) return orNormal(look.evacNode);
  if (nodeType_ == MapNodeType::Boss) return look.normalNode;
  switch (roomType_) {
    case MapSearchRoomType::Ore:
      return orNormal(look.oreRoom);
    case MapSearchRoomType::BuildingMaterial:
      return orNormal(look.buildingMaterialRoom);
    case MapSearchRoomType::Consumable:
      return orNormal(look.consumableRoom);
    case MapSearchRoomType::Armory:
      return orNormal(look.armoryRoom);
    case MapSearchRoomType::None:
      break;
  }
  return look.normalNode;
}

const Color& MapNodeView::ColorOf(MapNodeVisualState state) const {
  // The boss mark outranks the state, so the caller has to set it before SetVisualState.
  if (isQuestBossNode_) return look.bossNodeColor;
  switch (state) {
    case MapNodeVisualState::Locked:
      return look.lockedColor;
    case MapNodeVisualState::Reachable:
      return look.reachableColor;
    case MapNodeVisualState::Current:
      return look.currentColor;
    case MapNodeVisualState::Visited:
      return look.visitedColor;
    case MapNodeVisualState::Cleared:
      return look.clearedColor;
    case MapNodeVisualState::HiddenUndiscovered:
      break;
  }
  return look.hiddenUndiscoveredColor;
}

void MapNodeView::SetVisualState(MapNodeVisualState state, bool isExplored, float transitionDuration,
                                 bool instant) {
  showBeastTrapStatusByVisibility_ = isExplored && state != MapNodeVisualState::HiddenUndiscovered;
  RefreshBeastTrapStatus();
  if (auto* area = Find<ClickArea>()) area->SetEnabled(showBeastTrapStatusByVisibility_);
  // An unexplored node gets the fog colour whatever its state, even with the boss mark set.
  tint_.To(*this, isExplored ? ColorOf(state) : look.unrevealedFogColor, transitionDuration, instant,
           [this](Color tint) {
             if (iconRenderer) iconRenderer->SetTint(tint);
           });
}
