/*
 * Multiplies the scale that each target had at creation by the ratio of the screen's aspect to the
 * reference aspect, again whenever the screen size changes.
 */
#include "kit/screen_width_adapter.h"

#include <algorithm>

#include "engine/core/app.h"

void ScreenWidthAdapter::OnCreate() {
  for (const auto& target : options_.targetRoots)
    if (target) targets_.push_back({target, target->LocalScale()});
  if (targets_.empty()) targets_.push_back({Object(), Object().LocalScale()});
}

void ScreenWidthAdapter::OnUpdate() {
  if (App::ScreenSize() != appliedTo_) Apply();
}

void ScreenWidthAdapter::Apply() {
  appliedTo_ = App::ScreenSize();
  float screen = GetSafeAspect(float(appliedTo_.x), float(appliedTo_.y));
  // Sorted, because std::clamp needs its bounds in order. With the defaults, a 1440 x 1920 screen
  // gives 0.75 / 0.5625 = 1.33, which is limited to 1.2.
  auto [least, most] = std::minmax(options_.scaleClamp.x, options_.scaleClamp.y);
  float factor = std::clamp(screen / GetSafeAspect(options_.reference.x, options_.reference.y), least, most);
  for (const Target& target : targets_)
    if (target.object)
      target.object->SetLocalScale(target.baseScale * Vec2{factor, options_.uniformScale ? factor : 1});
}
