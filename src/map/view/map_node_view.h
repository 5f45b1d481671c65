#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/draw/sprite.h"
#include "engine/ui/pointer.h"
#include "map/map_definition.h"
#include "map/view/color_fade.h"

// A place on the land: its sign, in the colour of what the party knows of it, the fog over it while it was
// never seen, and the taps on it.
class MapNodeView : public Component {
 public:
  // Filled by the template.
  struct Look {
    Picture normalNode, hiddenNode, evacNode;
    Picture oreRoom, buildingMaterialRoom, consumableRoom, armoryRoom;
    Color lockedColor{0.45f, 0.45f, 0.45f, 1}, reachableColor{0.45f, 0.45f, 0.45f, 1};
    Color currentColor{0.4f, 0.9f, 1, 1}, visitedColor{0.4f, 0.9f, 1, 1}, clearedColor{0.4f, 0.9f, 1, 1};
    Color hiddenUndiscoveredColor{0.25f, 0.25f, 0.25f, 0.65f};
    Color unrevealedFogColor{0.1f, 0.1f, 0.1f, 0.15f};  // never seen, and not to be tapped
    std::vector<Picture> cloud;                         // its sheets, the lowest first
  };
  Look look;
  Ref<Sprite> iconRenderer;  // none: the first one on it or below

  static constexpr Vec2 CloudSize{9, 6};
  void AddCloud(Vec2 offset);  // hides land until the place is seen

  void Setup(const MapNodeData& node, MapNodeType runtimeNodeType, MapSearchRoomType runtimeRoomType,
             std::function<void(const std::string& nodeId)> onClick);
  void SetVisualState(MapNodeVisualState state, bool isExplored, float transitionDuration, bool instant);

  const std::string& NodeId() const { return nodeId_; }
  MapNodeType NodeType() const { return nodeType_; }
  MapSearchRoomType RoomType() const { return roomType_; }

 private:
  const Picture& ChooseIcon() const;  // empty: the one that the template has
  const Color& ColorOf(MapNodeVisualState state) const;

  std::string nodeId_;
  MapNodeType nodeType_ = MapNodeType::Normal;
  MapSearchRoomType roomType_ = MapSearchRoomType::None;
  std::function<void(const std::string&)> clickHandler_;
  Subscription clicked_;
  std::vector<Ref<Sprite>> clouds_;
  ColorFade tint_, cloudTint_;
};
