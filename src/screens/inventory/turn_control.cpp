#include "screens/inventory/turn_control.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

TurnControl& TurnControl::Build(SceneObject& parent, const RectTransform::Options& place) {
  Unwritten("TurnControl::Build");
}
void TurnControl::OnCreate() { Unwritten("TurnControl::OnCreate"); }
void TurnControl::OnPointerEnter(const PointerEvent&) { Unwritten("TurnControl::OnPointerEnter"); }
