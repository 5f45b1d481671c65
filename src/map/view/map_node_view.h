#pragma once
#include <functional>
#include <optional>
#include <string>

#include "engine/draw/sprite.h"
#include "engine/draw/world_text.h"
#include "engine/ui/pointer.h"
#include "map/map_definition.h"
#include "map/traps/beast_trap_table.h"
#include "map/view/color_fade.h"

// Shows one node: its icon, tinted by its state. Reports taps.
class MapNodeView : public Component {
 public:
  // Filled by the template.
  struct Look {
    Picture normalNode, hiddenNode, evacNode, questNode, eventNode;
    Picture oreRoom, buildingMaterialRoom, consumableRoom, armoryRoom;
    Picture groundBeastTrapNode, waterBeastTrapNode;
    Color lockedColor{0.45f, 0.45f, 0.45f, 1}, reachableColor{0.45f, 0.45f, 0.45f, 1};
    Color currentColor{0.4f, 0.9f, 1, 1}, visitedColor{0.4f, 0.9f, 1, 1}, clearedColor{0.4f, 0.9f, 1, 1};
    Color hiddenUndiscoveredColor{0.25f, 0.25f, 0.25f, 0.65f};
    Color bossNodeColor{0.9f, 0.22f, 0.22f, 1};         // replaces the colour of every state
    Color unrevealedFogColor{0.1f, 0.1f, 0.1f, 0.15f};  // not yet revealed; not tappable
  };
  Look look;
  Ref<Sprite> iconRenderer;            // unset: the first Sprite in its tree
  Ref<WorldText> beastTrapStatusText;  // optional; its object is shown only with a status

  void Setup(const MapNodeData& node, MapNodeType runtimeNodeType, MapSearchRoomType runtimeRoomType,
             std::function<void(const std::string& nodeId)> onClick);
  // Marks take precedence over the node's own icon.
  void SetHasPendingEvent(bool value) { SetMark(hasPendingEvent_, value); }
  void SetHasPendingQuest(bool value) { SetMark(hasPendingQuest_, value); }
  void SetQuestBossNode(bool value) { SetMark(isQuestBossNode_, value); }
  void SetVisualState(MapNodeVisualState state, bool isExplored, float transitionDuration, bool instant);

  // A trap point, and the status line of its trap. The line shows only on an explored node.
  void SetBeastTrapPoint(std::optional<MapBeastTrapHabitat> habitat);
  void SetBeastTrapWaitingTime(int totalSeconds) {
    SetBeastTrapStatus("已部署 " + FormatClock(totalSeconds));
  }
  void SetBeastTrapClaimTime(int remainingSeconds) {
    SetBeastTrapStatus("回收 " + FormatClock(remainingSeconds));
  }
  void ClearBeastTrapStatus() { SetBeastTrapStatus(""); }
  void SetBeastTrapStatus(std::string value);
  static std::string FormatClock(int totalSeconds);  // "02:05"

  const std::string& NodeId() const { return nodeId_; }
  MapNodeType NodeType() const { return nodeType_; }
  MapSearchRoomType RoomType() const { return roomType_; }

 private:
  void SetMark(bool& mark, bool value);
  void RefreshIcon();
  void RefreshBeastTrapStatus();
  const Picture& ChooseIcon() const;  // empty: keep the template's icon
  const Color& ColorOf(MapNodeVisualState state) const;

  std::string nodeId_;
  MapNodeType nodeType_ = MapNodeType::Normal;
  MapSearchRoomType roomType_ = MapSearchRoomType::None;
  bool hasPendingEvent_ = false, hasPendingQuest_ = false, isQuestBossNode_ = false;
  std::optional<MapBeastTrapHabitat> beastTrapHabitat_;
  std::string beastTrapStatusValue_;
  bool showBeastTrapStatusByVisibility_ = true;
  std::function<void(const std::string&)> clickHandler_;
  Subscription clicked_;
  ColorFade tint_;
};
