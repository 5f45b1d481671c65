#pragma once
#include "engine/core/object.h"

// Looks straight at the world. Screen points are pixels from the lower left.
class Camera : public Component {
 public:
  Camera();
  ~Camera() override;
  static Camera* Main();  // the working one of the highest rank, the first among equals

  float size = 5;   // half the height seen, in world units
  float width = 0;  // above 0: this much is seen on every screen, and taller ones see more above and below
  int rank = 0;

  float Aspect() const;  // of the screen, asked anew
  Vec2 ToScreen(Vec2 world) const;
  Vec2 ToWorld(Vec2 screen) const;
  Rect Seen() const;
  float PixelSize() const;  // of a screen pixel, in world units
};
