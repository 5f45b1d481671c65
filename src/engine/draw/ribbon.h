#pragma once
#include <span>

#include "engine/core/color.h"
#include "engine/core/vec.h"

class Painter;

struct RibbonPoint {
  Vec2 place;
  float width = 0;
  Color color;
};

// A band through points with round ends and corners. Nowhere does it cover itself, so that a transparent one
// shows no seams; its edges fade out within a pixel, whose size is given in the points' units.
void PaintRibbon(Painter& painter, std::span<const RibbonPoint> points, bool closed, float pixelSize);
