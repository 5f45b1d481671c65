#pragma once
#include <deque>
#include <vector>

#include "engine/draw/renderable.h"

// A line through points, with round caps and corners.
class Line : public Renderable {
 public:
  struct Options {
    float startWidth = 0.1f, endWidth = 0.1f;
    Color startColor, endColor;
    bool closed = false;
    bool worldSpace = true;  // false: points are local to the object
    int order = 0;
  };
  Line() = default;
  explicit Line(Options look) : Renderable(look.order), look(look) {}
  Options look;
  std::vector<Vec2> points;

  void Paint(Painter& painter) const override;
};

// A fading line behind a moving object.
class Trail : public Renderable {
 public:
  struct Options {
    float time = 0.3f;
    float startWidth = 0.2f, endWidth = 0;  // at the object, at the tail's end
    Color startColor, endColor = Color::Clear;
    int order = 0;
  };
  Trail() = default;
  explicit Trail(Options look) : Renderable(look.order), look(look) {}
  Options look;
  void Clear() { points_.clear(); }

  void Paint(Painter& painter) const override;

 private:
  void OnLateUpdate() override;
  void OnDisable() override { Clear(); }
  struct Point {
    Vec2 place;
    double time;
  };
  std::deque<Point> points_;  // the oldest first
};
