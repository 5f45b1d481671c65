/*
 * Compares frames and estimates their blending cost. Quads are compared as bytes, after the
 * cheaper checks.
 */
#include "engine/draw/gpu/draw_list.h"

#include <algorithm>
#include <cmath>
#include <cstring>

bool DrawList::SameAs(const DrawList& other) const {
  return quads.size() == other.quads.size() && runs == other.runs && effects == other.effects &&
         (quads.empty() || std::memcmp(quads.data(), other.quads.data(), quads.size() * sizeof(Quad)) == 0);
}

float DrawList::BlendedPixels() const {
  float pixels = 0;
  for (const Run& run : runs)
    for (int index = run.firstQuad; index < run.firstQuad + run.quads; ++index) {
      const Quad& quad = quads[size_t(index)];
      const PixelBounds bounds = BoundsOf(quad);
      if (bounds.Area() == 0) continue;
      const Vec2 one = quad[2].place - quad[0].place, other = quad[3].place - quad[1].place;  // the diagonals
      // Half the cross product of the diagonals is the area at any angle. A 10 by 10 quad with
      // half its box inside the clip counts 50.
      pixels +=
          std::abs(one.x * other.y - one.y * other.x) / 2 * bounds.Within(run.clip).Area() / bounds.Area();
    }
  return pixels;
}
