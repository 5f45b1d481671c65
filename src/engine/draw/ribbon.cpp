/*
 * Turns a line of points into quads for a band with soft edges. PaintRibbon drops points that lie
 * almost on each other, builds the left and the right half separately from the centre line
 * outwards, and hands the quads of both to the painter in one call. Within a half, corners and
 * ends produce spokes from the centre to the edge, and neighbouring spokes are joined by quads.
 */
#include "engine/draw/ribbon.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "engine/draw/painter.h"

namespace {

Vec2 Left(Vec2 direction) { return {-direction.y, direction.x}; }
float Cross(Vec2 a, Vec2 b) { return a.x * b.y - a.y * b.x; }

// Builds one half of the band, from its centre line to one edge, one cross-section at a time.
class HalfBand {
 public:
  HalfBand(std::vector<Painter::Vertex>& out, std::span<const RibbonPoint> points, bool closed, float pixel,
           float side)
      : out_(out), points_(points), closed_(closed), pixel_(pixel), side_(side) {}

  // At each end of an open line a half adds a quarter circle, so the two halves together make a
  // round cap.
  void Build() {
    size_t count = points_.size();
    for (size_t i = 0; i < count; ++i) {
      const RibbonPoint& point = points_[i];
      if (!closed_ && i == 0) {
        Vec2 along = Direction(0);
        Arc(point, -along, Left(along) * side_);
      } else if (!closed_ && i == count - 1) {
        Vec2 along = Direction(i - 1);
        Arc(point, Left(along) * side_, along);
      } else {
        Corner(point, (i + count - 1) % count, i);
      }
    }
    if (closed_) Connect(first_);
  }

 private:
  struct Spoke {
    Vec2 core, edge, fringe;
    Color color;
  };

  Vec2 Step(size_t segment) const {
    return points_[(segment + 1) % points_.size()].place - points_[segment].place;
  }
  Vec2 Direction(size_t segment) const { return Step(segment).Normalized(); }

  void Corner(const RibbonPoint& point, size_t before, size_t after) {
    Vec2 in = Direction(before), out = Direction(after);
    Vec2 from = Left(in) * side_, to = Left(out) * side_;
    // Positive where the line bends towards this half: a left turn has a positive cross product,
    // and side_ is 1 for the left half and -1 for the right.
    float turn = Cross(in, out) * side_, straightness = 1 + Dot(in, out);
    if (turn <= 0) return Arc(point, from, to);  // the outer side
    // On the inner side both edges meet in one point, unless the segment is too short.
    Vec2 meeting = (from + to) / std::max(straightness, 1e-4f);
    // The meeting point lies back along the segments: for a right angle and a width of 10 by 5.
    // Where a neighbouring segment is shorter than that, both edges are added separately.
    float room = std::min(Step(before).Length(), Step(after).Length());
    if (std::abs(Dot(meeting, in)) * point.width / 2 <= room) return Add(point, meeting);
    Add(point, from);
    Add(point, to);
  }

  void Arc(const RibbonPoint& point, Vec2 from, Vec2 to) {
    float angle = std::atan2(Cross(from, to), Dot(from, to));
    float radius = std::max(point.width / 2 / pixel_, 1.0f);
    // Wider bands and sharper turns get more steps: a quarter turn at a radius of 10 pixels gives
    // 1.57 * 3.16 / 1.4 = 3.5, so 4.
    int steps = std::clamp(int(std::ceil(std::abs(angle) * std::sqrt(radius) / 1.4f)), 1, 24);
    for (int i = 0; i <= steps; ++i) {
      float a = angle * float(i) / float(steps), c = std::cos(a), s = std::sin(a);
      Add(point, {from.x * c - from.y * s, from.x * s + from.y * c});
      if (angle == 0) break;
    }
  }

  void Add(const RibbonPoint& point, Vec2 outward) {
    // The fade is centred on the true edge: with a pixel of 1, a width of 4 is solid up to 1.5 and
    // gone at 2.5.
    float half = point.width / 2, solid = std::max(0.0f, half - pixel_ / 2);
    // Thinner than a pixel: as wide as one, but fainter.
    float strength = std::min(1.0f, point.width / pixel_);
    Spoke spoke{point.place, point.place + outward * solid, point.place + outward * (solid + pixel_),
                point.color.WithAlpha(point.color.a * strength)};
    if (begun_)
      Connect(spoke);
    else
      first_ = last_ = spoke;
    begun_ = true;
  }

  void Connect(const Spoke& next) {
    const Spoke& last = last_;
    if (last.core != last.edge || next.core != next.edge)  // a thin line is all fringe
      out_.insert(out_.end(), {{last.core, last.color},
                               {last.edge, last.color},
                               {next.edge, next.color},
                               {next.core, next.color}});
    out_.insert(out_.end(), {{last.edge, last.color},
                             {last.fringe, last.color.WithAlpha(0)},
                             {next.fringe, next.color.WithAlpha(0)},
                             {next.edge, next.color}});
    last_ = next;
  }

  std::vector<Painter::Vertex>& out_;
  std::span<const RibbonPoint> points_;
  bool closed_;
  float pixel_, side_;
  bool begun_ = false;
  Spoke first_, last_;
};

}  // namespace

void PaintRibbon(Painter& painter, std::span<const RibbonPoint> points, bool closed, float pixelSize) {
  // Kept between calls to reuse their memory, so two calls must not run at once.
  static std::vector<RibbonPoint> distinct;
  static std::vector<Painter::Vertex> quads;
  distinct.clear();
  quads.clear();
  float near = pixelSize / 4;
  for (const RibbonPoint& point : points)
    if (distinct.empty() || Distance(distinct.back().place, point.place) > near) distinct.push_back(point);
  // If the last point lay on the first, the closing segment would have no usable direction.
  while (closed && distinct.size() > 1 && Distance(distinct.front().place, distinct.back().place) <= near)
    distinct.pop_back();
  if (distinct.size() < 2) return;
  // Two points enclose nothing, so they become an open line with caps.
  closed &= distinct.size() > 2;
  for (float side : {1.0f, -1.0f}) HalfBand(quads, distinct, closed, pixelSize, side).Build();
  painter.Quads(quads);
}
