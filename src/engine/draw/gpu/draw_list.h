#pragma once
#include <cstdint>
#include <initializer_list>
#include <span>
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

  static PixelBounds Around(std::initializer_list<Vec2> points);
  PixelBounds Within(const PixelRect& clip) const;
  bool Inside(const PixelRect& area) const;
  float Area() const { return right > left && top > bottom ? (right - left) * (top - bottom) : 0; }
};

// One frame for the GPU: four corners per quad, in runs that share a texture, a clip and effects.
struct DrawList {
  struct Corner {
    Vec2 place;      // pixels from the lower left
    Vec2 texel;      // 0 to 1 over the texture
    uint32_t color;  // premultiplied
    uint16_t x, y;   // 0 to 65535 over the whole picture, for effects
  };
  using Quad = std::span<const Corner, 4>;
  struct Run {
    int page;
    int effects;  // -1: none
    PixelRect clip;
    int firstQuad, quads;
    // The opaque picture under all others needs no blending; shown pixel by pixel, it needs no smoothing.
    bool ground = false, exact = false;
    bool operator==(const Run&) const = default;
  };
  std::vector<Corner> corners;
  std::vector<Run> runs;
  std::vector<Effects> effects;

  void Clear() {
    corners.clear();
    runs.clear();
    effects.clear();
  }
  int QuadCount() const { return int(corners.size() / 4); }
  Quad QuadAt(int index) const { return Quad(&corners[size_t(index) * 4], 4); }
  PixelBounds BoundsAt(int index) const;
  bool SameAs(const DrawList& other) const;
  float BlendedPixels() const;  // approximate for turned quads at a clip's edge
};
