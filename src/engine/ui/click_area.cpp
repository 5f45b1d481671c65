/*
 * Turns the pointer's presses on the world into press, release and click events of areas. A single
 * tap record, shared by the functions here, holds the pressed area until the pointer lifts or the
 * tap is swallowed. A click follows only when the pointer is still over that area on release.
 */
#include "engine/core/scene.h"
#include "engine/draw/camera.h"
#include "engine/ui/pointer_steps.h"

namespace {
struct Tap {
  Ref<ClickArea> area;
  bool swallowed = false;
};
Tap tap;

ClickArea* AreaUnderPointer(Scene& scene) {
  Camera* camera = Camera::Main();
  if (!camera || Pointer::OverInterface()) return nullptr;
  Vec2 world = camera->ToWorld(Pointer::Position());
  ClickArea* highest = nullptr;
  // Between equal orders the area found later wins.
  for (ClickArea* area : scene.FindAll<ClickArea>())
    if (area->Working() && area->ContainsWorldPoint(world))
      if (!highest || area->options.order >= highest->options.order) highest = area;
  return highest;
}

void ReleaseArea() {
  // Emptied before the event is raised, so a repeated call can't release the area twice.
  Ref<ClickArea> area = std::exchange(tap.area, {});
  if (area) area->OnRelease.Raise();
}
}  // namespace

bool ClickArea::ContainsWorldPoint(Vec2 world) const {
  Vec2 scale = Object().WorldScale();
  if (scale.x == 0 || scale.y == 0) return false;
  return Rect{options.offset - options.size / 2, options.size}.Contains(Object().ToLocal(world));
}

void ClickArea::SwallowCurrentTap() { tap.swallowed = true; }

void StepWorldTaps(Scene& scene) {
  if (Pointer::PressedThisFrame() && !tap.swallowed && !Pointer::SecondTapInProgress()) {
    tap.area = AreaUnderPointer(scene);
    if (tap.area) tap.area->OnPress.Raise();
  }
  // This empties the record, so the later release finds no area to click.
  if (tap.swallowed) ReleaseArea();
  if (Pointer::ReleasedThisFrame()) {
    Ref<ClickArea> pressed = tap.area;
    ReleaseArea();
    if (pressed && AreaUnderPointer(scene) == pressed.Get()) {
      Pointer::RememberClick(pressed->Object());
      pressed->OnClick.Raise();
    }
  }
  if (!Pointer::Held()) tap.swallowed = false;
}

void WorldTaps::Reset() { tap = {}; }
