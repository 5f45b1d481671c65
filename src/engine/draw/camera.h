#pragma once
#include "engine/core/object.h"

// An orthographic camera. Screen points are pixels from the lower left.
class Camera : public Component {
 public:
  Camera();
  ~Camera() override;
  static Camera* Main();  // the working one of the highest rank, the first among equals

  float size = 5;   // half the visible height, in world units
  float width = 0;  // if above 0, the visible width is fixed and the height follows the screen
  int rank = 0;

  Vec2 ToScreen(Vec2 world) const;
  Vec2 ToWorld(Vec2 screen) const;
  Rect Seen() const;
  float PixelSize() const;  // of a screen pixel, in world units
};
