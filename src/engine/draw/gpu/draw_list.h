#pragma once
#include <algorithm>
#include <array>
#include <cstdint>
#include <vector>

#include "engine/core/vec.h"
#include "engine/draw/effects.h"

struct PixelRect {
  int left = 0, bottom = 0, right = 0, top = 0;
  bool operator==(const PixelRect&) const = default;
};

// The box around a shape on the screen.
struct PixelBounds {
  float left, bottom, right, top;

  PixelBounds Within(const PixelRect& clip) const {
    return {std::max(left, float(clip.left)), std::max(bottom, float(clip.bottom)),
            std::min(right, float(clip.right)), std::min(top, float(clip.top))};
  }
  bool Inside(const PixelRect& area) const {
    return left >= float(area.left) && right <= float(area.right) && bottom >= float(area.bottom) &&
           top <= float(area.top);
  }
  float Area() const { return right > left && top > bottom ? (right - left) * (top - bottom) : 0; }
};

// One frame for the GPU: quads in runs that share a texture, a clip and effects.
struct DrawList {
  struct Corner {
    Vec2 place;      // pixels from the lower left
    Vec2 texel;      // 0 to 1 over the texture
    uint32_t color;  // premultiplied
    uint16_t x, y;   // 0 to 65535 over the whole picture, for effects
  };
  using Quad = std::array<Corner, 4>;
  static PixelBounds BoundsOf(const Quad& quad) {
    const auto& [a, b, c, d] = quad;
    const auto [left, right] = std::minmax({a.place.x, b.place.x, c.place.x, d.place.x});
    const auto [bottom, top] = std::minmax({a.place.y, b.place.y, c.place.y, d.place.y});
    return {left, bottom, right, top};
  }
  struct Run {
    int page;
    int effects;  // -1: none
    PixelRect clip;
    int firstQuad, quads;
    // The opaque picture under all others needs no blending; shown pixel by pixel, it needs no smoothing.
    bool ground = false, exact = false;
    bool operator==(const Run&) const = default;
  };
  std::vector<Quad> quads;
  std::vector<Run> runs;
  std::vector<Effects> effects;

  void Clear() {
    quads.clear();
    runs.clear();
    effects.clear();
  }
  bool SameAs(const DrawList& other) const;
  float BlendedPixels() const;  // approximate for turned quads at a clip's edge
};
