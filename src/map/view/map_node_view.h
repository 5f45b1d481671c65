#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/draw/sprite.h"
#include "engine/ui/pointer.h"
#include "map/map_definition.h"
#include "map/view/color_fade.h"

// Shows one node: its icon, tinted by its state, and fog clouds until it is revealed. Reports taps.
class MapNodeView : public Component {
 public:
  // Filled by the template.
  struct Look {
    Picture normalNode, hiddenNode, evacNode, questNode, eventNode;
    Picture oreRoom, buildingMaterialRoom, consumableRoom, armoryRoom;
    Color lockedColor{0.45f, 0.45f, 0.45f, 1}, reachableColor{0.45f, 0.45f, 0.45f, 1};
    Color currentColor{0.4f, 0.9f, 1, 1}, visitedColor{0.4f, 0.9f, 1, 1}, clearedColor{0.4f, 0.9f, 1, 1};
    Color hiddenUndiscoveredColor{0.25f, 0.25f, 0.25f, 0.65f};
    Color bossNodeColor{0.9f, 0.22f, 0.22f, 1};         // replaces the colour of every state
    Color unrevealedFogColor{0.1f, 0.1f, 0.1f, 0.15f};  // not yet revealed; not tappable
    std::vector<Picture> cloud;                         // cloud layers, bottom first
  };
  Look look;
  Ref<Sprite> iconRenderer;  // unset: the first Sprite in its tree

  static constexpr Vec2 CloudSize{9, 6};
  void AddCloud(Vec2 offset);  // covers the background until the node is revealed

  void Setup(const MapNodeData& node, MapNodeType runtimeNodeType, MapSearchRoomType runtimeRoomType,
             std::function<void(const std::string& nodeId)> onClick);
  // Marks take precedence over the node's own icon.
  void SetHasPendingEvent(bool value) { SetMark(hasPendingEvent_, value); }
  void SetHasPendingQuest(bool value) { SetMark(hasPendingQuest_, value); }
  void SetQuestBossNode(bool value) { SetMark(isQuestBossNode_, value); }
  void SetVisualState(MapNodeVisualState state, bool isExplored, float transitionDuration, bool instant);

  const std::string& NodeId() const { return nodeId_; }
  MapNodeType NodeType() const { return nodeType_; }
  MapSearchRoomType RoomType() const { return roomType_; }

 private:
  void SetMark(bool& mark, bool value);
  void RefreshIcon();
  const Picture& ChooseIcon() const;  // empty: keep the template's icon
  const Color& ColorOf(MapNodeVisualState state) const;

  std::string nodeId_;
  MapNodeType nodeType_ = MapNodeType::Normal;
  MapSearchRoomType roomType_ = MapSearchRoomType::None;
  bool hasPendingEvent_ = false, hasPendingQuest_ = false, isQuestBossNode_ = false;
  std::function<void(const std::string&)> clickHandler_;
  Subscription clicked_;
  std::vector<Ref<Sprite>> clouds_;
  ColorFade tint_, cloudTint_;
};
