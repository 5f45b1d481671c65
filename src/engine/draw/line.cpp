/*
 * Turns lines and trails into a band of points with widths and colours for PaintRibbon. A Line
 * blends from start to end by the distance along its points, a Trail by the age of the places it
 * recorded in OnLateUpdate. The static bands only save an allocation in each call.
 */
#include "engine/draw/line.h"

#include <algorithm>
#include <cmath>

#include "engine/core/clock.h"
#include "engine/draw/camera.h"
#include "engine/draw/painter.h"
#include "engine/draw/ribbon.h"

namespace {

constexpr float TrailStep = 0.02f;  // minimum distance between trail points, in world units

float PixelSize() {
  const Camera* camera = Camera::Main();
  return camera ? camera->PixelSize() : 0.01f;
}

}  // namespace

void Line::Paint(Painter& painter) const {
  static std::vector<RibbonPoint> band;
  band.clear();
  float length = 0, done = 0;
  for (size_t i = 1; i < points.size(); ++i) length += Distance(points[i - 1], points[i]);
  for (size_t i = 0; i < points.size(); ++i) {
    if (i > 0) done += Distance(points[i - 1], points[i]);
    float share = length > 0 ? done / length : 0;
    band.push_back({points[i], Lerp(look.startWidth, look.endWidth, share),
                    Lerp(look.startColor, look.endColor, share)});
  }
  if (look.worldSpace) return PaintRibbon(painter, band, look.closed, PixelSize());
  const Affine& place = ToWorld();
  // The mean scale of the place: 2 by 8 gives 4. The pixel size is divided by it because the
  // points are in local units; a flattened object has scale 0 and is not drawn.
  float scale = std::sqrt(std::abs(place.a * place.d - place.b * place.c));
  if (scale <= 0) return;
  painter.PushPlace(place);
  PaintRibbon(painter, band, look.closed, PixelSize() / scale);
  painter.PopPlace();
}

void Trail::OnLateUpdate() {
  double now = Clock::Now();
  while (!points_.empty() && now - points_.front().time > look.time) points_.pop_front();
  Vec2 place = Object().WorldPosition();
  // A resting object adds no points, so its trail shrinks away as the old ones expire.
  if (points_.empty() || Distance(points_.back().place, place) > TrailStep) points_.push_back({place, now});
}

void Trail::Paint(Painter& painter) const {
  static std::vector<RibbonPoint> band;
  band.clear();
  // The band starts at the object itself, which may be up to TrailStep away from the newest
  // recorded point.
  band.push_back({Object().WorldPosition(), look.startWidth, look.startColor});
  double now = Clock::Now();
  for (auto point = points_.rbegin(); point != points_.rend(); ++point) {
    float age = look.time > 0 ? Clamp01(float(now - point->time) / look.time) : 1;
    band.push_back(
        {point->place, Lerp(look.startWidth, look.endWidth, age), Lerp(look.startColor, look.endColor, age)});
  }
  PaintRibbon(painter, band, false, PixelSize());
}
