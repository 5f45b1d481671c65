#pragma once
#include "engine/core/vec.h"

class SceneObject;

// A 2D transform (translation, rotation, scale) from a local space into an outer one.
struct Affine {
  float a = 1, b = 0, c = 0, d = 1;  // columns (a, b) and (c, d)
  Vec2 origin;

  constexpr Vec2 operator()(Vec2 p) const {
    return {a * p.x + c * p.y + origin.x, b * p.x + d * p.y + origin.y};
  }
  constexpr Affine operator*(const Affine& inner) const {
    return {a * inner.a + c * inner.b, b * inner.a + d * inner.b, a * inner.c + c * inner.d,
            b * inner.c + d * inner.d, (*this)(inner.origin)};
  }
  Affine Inverse() const;  // all zero when not invertible

  static Affine Of(Vec2 place, float degrees, Vec2 scale);
  static Affine ToWorld(const SceneObject& object);
};

// The axis-aligned bounds of a transformed area.
Rect BoundsOf(const Affine& transform, const Rect& area);
