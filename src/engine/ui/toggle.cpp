/*
 * A tap flips the state only while the toggle and its tree are interactable, and each change of
 * state redraws the picture and the checkmark.
 */
#include "engine/ui/canvas.h"
#include "engine/ui/widgets.h"

void Toggle::OnPointerClick(const PointerEvent&) {
  if (interactable && InteractableInTree(Object())) SetIsOn(!on_);
}

void Toggle::SetIsOn(bool on) {
  if (on_ == on) return;
  // State and look are already new when listeners run, so one that sets the same value again
  // returns above.
  SetIsOnWithoutNotify(on);
  Changed.Raise(on);
}

void Toggle::SetIsOnWithoutNotify(bool on) {
  on_ = on;
  Show();
}

void Toggle::Show() {
  const Picture& picture = on_ ? look.onPicture : look.offPicture;
  if (Image* image = Find<Image>(); image && picture) image->SetPicture(picture);
  if (look.checkmark.empty()) return;
  if (SceneObject* mark = Object().FindDescendant(look.checkmark)) mark->SetActive(on_);
}
