/*
 * Taps where the tutorial points, but only after checking that its frame surrounds the target,
 * within one pixel in centre and size.
 */
#include "driver/tutorial_steps.h"

#include "engine/core/app.h"
#include "engine/ui/rect_transform.h"

bool TutorialSteps::Follow(SceneDriver& driver, const std::string& what, int taps, std::string& reason) {
  if (!driver.Reach(what, reason).object) return false;
  driver.Hold(0.4f);
  const SceneObject* target = driver.Find(what, true, reason).object;
  const SceneObject* frame = driver.Find("#HighlightFrame", false, reason).object;
  if (!target || !frame) return false;
  const Rect wanted = RectOf(*target).ScreenRect(), shown = RectOf(*frame).ScreenRect();
  // The frame is larger than its target by 40 x 28 units; on a screen 540 pixels wide that is 20 x
  // 14 pixels.
  const Vec2 padding = Vec2{40, 28} * (float(App::ScreenSize().x) / 1080);
  if (Distance(wanted.Center(), shown.Center()) > 1 || Distance(wanted.size + padding, shown.size) > 1) {
    reason = "the tutorial's frame doesn't lie on " + what;
    return false;
  }
  taps == 2 ? driver.DoubleTap(shown.Center()) : driver.Tap(shown.Center());
  return true;
}
