/*
 * Builds a sign that appears while an item is dragged and rotates that item when the pointer
 * enters it. The controller's DragChanged event switches the visible part, and OnPointerEnter
 * passes the turn back to the controller.
 */
#include "screens/inventory/turn_control.h"

#include "kit/kit.h"
#include "kit/sound/ui_audio.h"
#include "screens/inventory/inventory_controller.h"

TurnControl& TurnControl::Build(SceneObject& parent, const RectTransform::Options& place) {
  SceneObject& object = AddRect(parent, "TurnControl", place);
  SceneObject& look = kit::AddFrame(object, "Look", RectTransform::Fill(), kit::Frame::ButtonOlive).Object();
  // A place of 400 by 150 is flat, since 400 > 300; one of 200 by 150 stacks the sign above the
  // text.
  const bool flat = place.size.x > 2 * place.size.y;  // then the text stands beside the sign
  kit::AddPicture(
      look, "Sign",
      flat ? RectTransform::Centered(84, 84, {-130, 4}) : RectTransform::Centered(110, 110, {0, 24}),
      "signs/sign-turn");
  kit::AddLabel(look, "Text",
                flat ? RectTransform::Centered(240, 60, {50, 4})
                     : RectTransform::Anchored({0.5f, 0}, {0.5f, 0}, {0, 18}, {place.size.x, 42}),
                "划过转向", {.size = flat ? 42.0f : 28.0f, .shadow = true});
  return object.Add<TurnControl>();
}

void TurnControl::OnCreate() {
  // Child 0 is the frame that Build adds first; hiding it alone leaves this object active.
  SceneObject& look = Object().Child(0);
  look.SetActive(false);
  dragChanged_ = InventoryController::Require().DragChanged.Subscribe(
      [&look](bool carried) { look.SetActive(carried); });
}

void TurnControl::OnPointerEnter(const PointerEvent&) {
  InventoryController& controller = InventoryController::Require();
  if (!controller.HasActiveDrag()) return;
  UIAudio::PlayClick();
  controller.RotateItem();
}
