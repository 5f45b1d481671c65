#pragma once
#include <vector>

#include "engine/draw/sprite.h"
#include "map/view/color_fade.h"

// The fog over a map: overlapping clouds on a staggered grid, which fade out around the explored area.
class MapClouds : public Component {
 public:
  static constexpr Vec2 CloudSize{6, 4};  // of each layer's picture

  // Points in the map's plane.
  struct Sight {
    std::vector<Vec2> explored;    // revealed nodes, and points along walked edges
    std::vector<Vec2> unexplored;  // all other nodes
  };

  // Covers `area` without gaps. `layers` are the pictures of one cloud, bottom first.
  void Cover(const Rect& area, const std::vector<Picture>& layers);
  void Refresh(const Sight& sight, float duration, bool instant);
  bool Covers(Vec2 point) const;  // ignores running fades

 private:
  struct Cloud {
    Vec2 center;
    std::vector<Ref<Sprite>> layers;
    bool shown = true;
    ColorFade tint;
  };
  void AddCloud(Vec2 center, bool flipped, const std::vector<Picture>& layers);

  std::vector<Cloud> clouds_;  // not resized after Cover: running fades point into it
};
