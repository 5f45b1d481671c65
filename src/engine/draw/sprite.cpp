/*
 * Draws a picture as a component of the scene, placed by its pivot and sized by its options or
 * else by the picture itself.
 */
#include "engine/draw/sprite.h"

#include "engine/draw/picture_info.h"

namespace {
constexpr float UnitsAPixel = 0.01f;
}

void Sprite::SetPicture(Picture picture) {
  if (picture == look_.picture) return;
  look_.picture = std::move(picture);
  pictureSize_ = {};
}

Vec2 Sprite::LocalSize() const {
  if (look_.size != Vec2{}) return look_.size;
  if (!look_.picture) return {1, 1};
  if (pictureSize_ == Vec2{}) pictureSize_ = PictureSize(look_.picture) * UnitsAPixel;
  return pictureSize_;
}

Rect Sprite::Area() const {
  Vec2 size = LocalSize(), pivot = look_.pivot;
  // The image is mirrored within its area, so the pivot has to move along: with a width of 2 and a
  // pivot of 0.25 the left edge goes from -0.5 to -1.5.
  if (look_.flipX) pivot.x = 1 - pivot.x;
  return {-(size * pivot), size};
}

void Sprite::Paint(Painter& painter) const {
  if (look_.tint.a <= 0) return;
  Painter::Style style{look_.tint, look_.flipX, effects.Plain() ? nullptr : &effects};
  painter.PushPlace(ToWorld());
  if (look_.border == Painter::Border{})
    painter.Image(look_.picture, Area(), style);
  else
    painter.Sliced(look_.picture, Area(), look_.border, UnitsAPixel, style);
  painter.PopPlace();
}
