#include "engine/draw/gpu/draw_list.h"

#include <algorithm>
#include <cmath>
#include <cstring>

bool DrawList::SameAs(const DrawList& other) const {
  return corners.size() == other.corners.size() && runs == other.runs && effects == other.effects &&
         (corners.empty() ||
          std::memcmp(corners.data(), other.corners.data(), corners.size() * sizeof(Corner)) == 0);
}

float DrawList::BlendedPixels() const {
  float pixels = 0;
  for (const Run& run : runs)
    for (int quad = run.firstQuad; quad < run.firstQuad + run.quads; ++quad) {
      const Corner* at = &corners[size_t(quad) * 4];
      const auto visibleShare = [at](float Vec2::*axis, int low, int high) {
        const auto [from, to] =
            std::minmax({at[0].place.*axis, at[1].place.*axis, at[2].place.*axis, at[3].place.*axis});
        return to > from
                   ? std::max(0.0f, std::min(to, float(high)) - std::max(from, float(low))) / (to - from)
                   : 0;
      };
      const Vec2 one = at[2].place - at[0].place, other = at[3].place - at[1].place;  // the diagonals
      pixels += std::abs(one.x * other.y - one.y * other.x) / 2 *
                visibleShare(&Vec2::x, run.clip.left, run.clip.right) *
                visibleShare(&Vec2::y, run.clip.bottom, run.clip.top);
    }
  return pixels;
}
