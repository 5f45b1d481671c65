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

// A band through points with round ends and corners. It never overlaps itself, so a transparent one shows no
// seams. Its edges fade over one pixel, whose size is given in the points' units.
void PaintRibbon(Painter& painter, std::span<const RibbonPoint> points, bool closed, float pixelSize);
