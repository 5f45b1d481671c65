#pragma once
#include "engine/core/event.h"
#include "engine/ui/pointer.h"
#include "engine/ui/rect_transform.h"

// The sign that appears beside the grids while something is carried: moving across it turns the item. One
// thumb is enough.
class TurnControl : public Component, public IPointerEnter {
 public:
  static TurnControl& Build(SceneObject& parent, const RectTransform::Options& place);

 private:
  void OnCreate() override;
  void OnPointerEnter(const PointerEvent&) override;
  Subscription dragChanged_;
};
