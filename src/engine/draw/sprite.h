#pragma once
#include "engine/data/fields.h"
#include "engine/draw/painter.h"
#include "engine/draw/renderable.h"

// A picture in the world, 100 of its units a world unit.
class Sprite : public Renderable {
 public:
  struct Options {
    Picture picture;  // empty: plain white, one unit large
    Color tint;
    int order = 0;
    bool flipX = false;
    Vec2 size;               // in world units; zero: the picture's own
    Painter::Border border;  // sliced when there is one, in the picture's units
    Vec2 pivot{0.5f, 0.5f};  // the point of the picture that lies on the object's place
  };
  Sprite() = default;
  explicit Sprite(Options look) : Renderable(look.order), look_(std::move(look)) {}

  const Options& Look() const { return look_; }
  void SetPicture(Picture picture);
  void SetTint(Color tint) { look_.tint = tint; }
  void SetFlipX(bool flip) { look_.flipX = flip; }
  void SetSize(Vec2 size) { look_.size = size; }

  Effects effects;

  Vec2 LocalSize() const;  // before the object's scale
  void Paint(Painter& painter) const override;

 private:
  Rect Area() const;  // around the object's place
  Options look_;
  mutable Vec2 pictureSize_;  // in world units; zero until first needed
};
