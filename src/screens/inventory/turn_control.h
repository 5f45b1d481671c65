#pragma once
#include "engine/core/event.h"
#include "engine/ui/pointer.h"
#include "engine/ui/rect_transform.h"

// Shown beside the grids during a drag. Moving the pointer across it rotates the item, so one finger
// suffices.
class TurnControl : public Component, public IPointerEnter {
 public:
  static TurnControl& Build(SceneObject& parent, const RectTransform::Options& place);

 private:
  void OnCreate() override;
  void OnPointerEnter(const PointerEvent&) override;
  Subscription dragChanged_;
};
