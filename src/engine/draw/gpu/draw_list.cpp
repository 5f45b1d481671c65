#include "engine/draw/gpu/draw_list.h"

#include <algorithm>
#include <cmath>
#include <cstring>

PixelBounds PixelBounds::Around(std::initializer_list<Vec2> points) {
  const Vec2 first = *points.begin();
  PixelBounds box{first.x, first.y, first.x, first.y};
  for (Vec2 point : points)
    box = {std::min(box.left, point.x), std::min(box.bottom, point.y), std::max(box.right, point.x),
           std::max(box.top, point.y)};
  return box;
}

PixelBounds PixelBounds::Within(const PixelRect& clip) const {
  return {std::max(left, float(clip.left)), std::max(bottom, float(clip.bottom)),
          std::min(right, float(clip.right)), std::min(top, float(clip.top))};
}

bool PixelBounds::Inside(const PixelRect& area) const {
  return left >= float(area.left) && right <= float(area.right) && bottom >= float(area.bottom) &&
         top <= float(area.top);
}

bool DrawList::SameAs(const DrawList& other) const {
  return corners.size() == other.corners.size() && runs == other.runs && effects == other.effects &&
         (corners.empty() ||
          std::memcmp(corners.data(), other.corners.data(), corners.size() * sizeof(Corner)) == 0);
}

PixelBounds DrawList::BoundsAt(int index) const {
  const Quad quad = QuadAt(index);
  return PixelBounds::Around({quad[0].place, quad[1].place, quad[2].place, quad[3].place});
}

float DrawList::BlendedPixels() const {
  float pixels = 0;
  for (const Run& run : runs)
    for (int index = run.firstQuad; index < run.firstQuad + run.quads; ++index) {
      const Quad quad = QuadAt(index);
      const PixelBounds bounds = BoundsAt(index);
      if (bounds.Area() == 0) continue;
      const Vec2 one = quad[2].place - quad[0].place, other = quad[3].place - quad[1].place;  // the diagonals
      pixels +=
          std::abs(one.x * other.y - one.y * other.x) / 2 * bounds.Within(run.clip).Area() / bounds.Area();
    }
  return pixels;
}
