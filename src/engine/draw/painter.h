#pragma once
#include <span>
#include <vector>

#include "engine/core/affine.h"
#include "engine/core/color.h"
#include "engine/data/fields.h"
#include "engine/draw/effects.h"
#include "engine/draw/text_layout.h"

// Collects a frame's shapes, in order, for the renderer. Callers use local units; places, clips and alphas
// nest. Pictures are rasterised at their displayed size. Exists only while there is a screen.
class Painter {
 public:
  virtual ~Painter() = default;

  virtual void PushPlace(const Affine& toOuter) = 0;
  virtual void PopPlace() = 0;
  virtual void PushClip(const Rect& area) = 0;  // in the current place; nested clips intersect
  virtual void PopClip() = 0;
  virtual void PushAlpha(float alpha) = 0;
  virtual void PopAlpha() = 0;

  struct Style {
    Color tint;
    bool flipX = false;
    const Effects* effects = nullptr;
  };
  // An empty picture is plain white.
  virtual void Image(const Picture& picture, const Rect& area, const Style& style) = 0;
  // Only the left part of the picture, `amount` of its width.
  virtual void Filled(const Picture& picture, const Rect& area, float amount, const Style& style) = 0;
  // The border keeps its size, the rest stretches. `scale` draws the picture larger before it is cut.
  struct Border {
    float left = 0, top = 0, right = 0, bottom = 0;
    bool operator==(const Border&) const = default;
  };
  virtual void Sliced(const Picture& picture, const Rect& area, const Border& border, float scale,
                      const Style& style) = 0;
  // Repeated from the upper left corner, each `tile` large.
  virtual void Tiled(const Picture& picture, const Rect& area, Vec2 tile, const Style& style) = 0;
  virtual void Text(const TextLayout& layout, Vec2 center, float alpha = 1) = 0;

  struct Vertex {
    Vec2 place;
    Color color;
  };
  virtual void Quads(std::span<const Vertex> corners) = 0;  // four each, plain colour; convex
};
