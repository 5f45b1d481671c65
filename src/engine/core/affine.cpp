/*
 * Builds, chains and inverts 2D transforms, and encloses a transformed rectangle in an upright
 * one.
 */
#include "engine/core/affine.h"

#include <algorithm>

#include "engine/core/object.h"

Affine Affine::Of(Vec2 place, float degrees, Vec2 scale) {
  if (degrees == 0) return {scale.x, 0, 0, scale.y, place};
  float radians = Radians(degrees), cosine = std::cos(radians), sine = std::sin(radians);
  return {cosine * scale.x, sine * scale.x, -sine * scale.y, cosine * scale.y, place};
}

Affine Affine::Inverse() const {
  float determinant = a * d - b * c;
  // A zero scale on either axis flattens the plane, which can't be undone.
  if (determinant == 0) return {0, 0, 0, 0, {}};
  Affine inverse{d / determinant, -b / determinant, -c / determinant, a / determinant, {}};
  // The inverse's own origin is still zero here, so this call only undoes rotation and scale.
  inverse.origin = -inverse(origin);
  return inverse;
}

Affine Affine::ToWorld(const SceneObject& object) {
  Affine total = Of(object.LocalPosition(), object.LocalRotation(), object.LocalScale());
  // Outer transforms go on the left, so the object's own applies first and the root's last.
  for (const SceneObject* at = object.Parent(); at; at = at->Parent())
    total = Of(at->LocalPosition(), at->LocalRotation(), at->LocalScale()) * total;
  return total;
}

Rect BoundsOf(const Affine& transform, const Rect& area) {
  Vec2 first = transform(area.min), low = first, high = first;
  // After a rotation or a negative scale, any corner may be the extreme one.
  for (Vec2 corner : {Vec2{area.Max().x, area.min.y}, Vec2{area.min.x, area.Max().y}, area.Max()}) {
    Vec2 at = transform(corner);
    low = {std::min(low.x, at.x), std::min(low.y, at.y)};
    high = {std::max(high.x, at.x), std::max(high.y, at.y)};
  }
  return {low, high - low};
}
