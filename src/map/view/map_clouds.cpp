/*
 * Lays a staggered grid of clouds over an area, then fades each one out or back in as knowledge of
 * the map changes. Cover creates the clouds, all of them shown. Refresh decides for each cloud
 * from its nearest explored and unexplored points, and starts a fade where the answer changed.
 * Covers reads the flags that Refresh leaves behind, so it must be asked after the Refresh whose
 * result it should reflect.
 */
#include "map/view/map_clouds.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "map/view/map_order.h"

namespace {

constexpr Vec2 CloudBody{2.1f, 1.28f};      // radii of the ellipse that a cloud fills completely
constexpr Vec2 CloudClearance{2.7f, 1.9f};  // no cloud stays with an explored point inside these radii
constexpr Vec2 CloudStep{3.1f, 1.65f}, CloudJitter{0.2f, 0.1f};  // small enough for the bodies to overlap
// A cloud about equally far from an explored and an unexplored node lifts; it would stand alone.
constexpr float UnexploredDistanceFactor = 1.4f;

bool InEllipse(Vec2 offset, Vec2 radii) { return std::hypot(offset.x / radii.x, offset.y / radii.y) <= 1; }

float DistanceToNearest(Vec2 from, const std::vector<Vec2>& points) {
  float nearest = std::numeric_limits<float>::infinity();
  for (Vec2 point : points) nearest = std::min(nearest, Distance(from, point));
  return nearest;
}

bool CloudStays(Vec2 center, const MapClouds::Sight& sight) {
  const auto covered = [center](Vec2 point) { return InEllipse(point - center, CloudClearance); };
  // With no unexplored point the left side is infinite and the cloud lifts; with no explored one,
  // a single unexplored point keeps it. Outside the clearance, distances of 2 to unexplored and 3
  // to explored give 2.8 < 3, so it stays; at 2.7 it lifts.
  return std::ranges::none_of(sight.explored, covered) &&
         DistanceToNearest(center, sight.unexplored) * UnexploredDistanceFactor <
             DistanceToNearest(center, sight.explored);
}

}  // namespace

void MapClouds::Cover(const Rect& area, const std::vector<Picture>& layers) {
  // The loops include the last index, so the grid reaches the far edge: a width of 10 gives 4
  // columns and five clouds, at 0 to 12.4 before jitter, or -1.55 to 10.85 on odd rows.
  const int columns = int(std::ceil(area.size.x / CloudStep.x));
  const int rows = int(std::ceil(area.size.y / CloudStep.y));
  for (int row = 0; row <= rows; ++row)
    for (int column = 0; column <= columns; ++column) {
      // Irregular without drawing from the game's random source.
      const float phase = float(row * row * 7 + column * 13);
      const Vec2 jitter{CloudJitter.x * std::sin(phase), CloudJitter.y * std::cos(phase * 3)};
      const Vec2 cell{(float(column) - (row % 2 ? 0.5f : 0)) * CloudStep.x, float(row) * CloudStep.y};
      AddCloud(area.min + cell + jitter, std::sin(phase * 5) > 0, layers);
    }
}

void MapClouds::AddCloud(Vec2 center, bool flipped, const std::vector<Picture>& layers) {
  SceneObject& object = Object().AddChild("Cloud", center);
  Cloud& cloud = clouds_.emplace_back();
  cloud.center = center;
  // Up to ten layers fit, at 10 to 19; an eleventh would share its order with WayEdges.
  int order = MapOrder::Clouds;
  for (const Picture& layer : layers)
    cloud.layers.emplace_back(
        object.Add<Sprite>({.picture = layer, .order = order++, .flipX = flipped, .size = CloudSize}));
}

void MapClouds::Refresh(const Sight& sight, float duration, bool instant) {
  for (Cloud& cloud : clouds_) {
    const bool shown = CloudStays(cloud.center, sight);
    // An unchanged cloud keeps its running fade instead of restarting it. An instant refresh goes
    // through regardless, to end such fades at once.
    if (shown == cloud.shown && !instant) continue;
    cloud.shown = shown;
    cloud.tint.To(*this, Color::White.WithAlpha(shown ? 1 : 0), duration, instant, [&cloud](Color tint) {
      for (const Ref<Sprite>& layer : cloud.layers)
        if (layer) layer->SetTint(tint);
    });
  }
}

bool MapClouds::Covers(Vec2 point) const {
  return std::ranges::any_of(clouds_, [point](const Cloud& cloud) {
    return cloud.shown && InEllipse(point - cloud.center, CloudBody);
  });
}
