/*
 * Turns pointer events into clicks and into a press effect that scales the object and darkens its
 * image. A press, or coming back while still held, jumps to full pressure; release and exit start
 * a routine that lowers it frame by frame. Pressing needs the button's own flag and the groups
 * around it, while a refused click can raise an event of its own.
 */
#include <algorithm>

#include "engine/core/clock.h"
#include "engine/ui/canvas.h"
#include "engine/ui/widgets.h"

namespace {
constexpr float SpringBackSeconds = 0.12f, PressedShade = 0.2f;
}

bool Button::CanBePressed() const { return interactable_ && InteractableInTree(Object()); }

void Button::SetInteractable(bool interactable) {
  interactable_ = interactable;
  ShowInteractable();
}

void Button::Click() {
  if (Working() && CanBePressed()) OnClick.Raise();
}

// A refusal that is explained is an answer, too.
bool Button::CanBeClicked() const {
  return (interactable_ || !OnRefusedClick.Empty()) && InteractableInTree(Object());
}

void Button::OnPointerClick(const PointerEvent&) {
  if (look.isSwitch) Pointer::RenewClicked();
  if (interactable_) return Click();
  if (Working() && InteractableInTree(Object())) OnRefusedClick.Raise();
}

void Button::OnPointerDown(const PointerEvent&) {
  if (!CanBePressed()) return;
  held_ = true;
  ShowPressed();
}

void Button::OnPointerUp(const PointerEvent&) {
  held_ = false;
  ShowReleased();
}

void Button::OnPointerEnter(const PointerEvent&) {
  if (held_) ShowPressed();
}

// The held flag stays set, so coming back before the release shows the press again.
void Button::OnPointerExit(const PointerEvent&) { ShowReleased(); }

void Button::OnDisable() {
  held_ = false;
  if (pressure_ > 0) ShowPressure(0);
}

void Button::ShowPressed() {
  springBack_.Stop();
  ShowPressure(1);
}

void Button::ShowReleased() {
  // A routine still running is left alone, so an exit followed by a release doesn't start a second
  // one.
  if (pressure_ > 0 && !springBack_) springBack_ = StartRoutine(SpringBack());
}

Routine Button::SpringBack() {
  while (pressure_ > 0) {
    co_await NextFrame();
    // Runs on real time: at full pressure a frame of 0.03 s takes off 0.25, and the lower bound of
    // 0 ends the loop.
    ShowPressure(std::max(0.0f, pressure_ - Clock::RealDelta() / SpringBackSeconds));
  }
}

void Button::ShowPressure(float pressure) {
  // If an animation changed the scale meanwhile, that becomes the rest scale.
  if (pressure_ == 0 || Object().LocalScale() != shownScale_) restScale_ = Object().LocalScale();
  pressure_ = pressure;
  // Computed from the rest scale, not the current one, so repeated calls don't shrink the object
  // further and further.
  shownScale_ = restScale_ * Lerp(1, look.pressedScale, pressure);
  Object().SetLocalScale(shownScale_);
  if (Image* image = Find<Image>()) {
    image->effects.flashColor = Color::Black;
    image->effects.flashStrength = PressedShade * pressure;
  }
}

void Button::ShowInteractable() {
  Image* image = Find<Image>();
  if (image && look.offPicture) {
    bool shownOff = image->look.picture == look.offPicture;
    if (!interactable_ && !shownOff) {
      // Remembered only on the change to off; a repeated call would otherwise store the off
      // picture as the one to return to.
      onPicture_ = image->look.picture;
      image->SetPicture(look.offPicture);
    }
    if (interactable_ && shownOff) image->SetPicture(onPicture_);
  }
  if (look.offAlpha == 1) return;
  for (SceneObject* child : Object().Children()) {
    auto* group = child->Find<CanvasGroup>();
    // A group that isn't interactable is a badge, which sets its own alpha.
    if (group ? group->options.interactable : !interactable_)
      (group ? *group : child->Add<CanvasGroup>()).options.alpha = interactable_ ? 1 : look.offAlpha;
  }
}
