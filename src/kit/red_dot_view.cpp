/*
 * Shows or hides a badge by one game-wide condition, or by a manual state that takes precedence
 * over it. Configure, the manual setters and the change event all end in Refresh, which works out
 * the state anew.
 */
#include "kit/red_dot_view.h"

#include "engine/ui/canvas.h"
#include "kit/kit.h"

void RedDotView::Configure(RedDotType type, SceneObject* target) {
  redDotType_ = type;
  targetObject_ = target;
  ClearManualOverride();
}

void RedDotView::SetManualActive(bool active) {
  manualActive_ = active;
  Refresh();
}

void RedDotView::ClearManualOverride() {
  manualActive_.reset();
  Refresh();
}

void RedDotView::Refresh() {
  IRedDots* dots = IRedDots::Current();
  // A manual false also wins over an active condition. Without a red dot service the badge is off.
  const bool active = manualActive_ ? *manualActive_ : dots && dots->IsActive(redDotType_);
  if (targetObject_ && targetObject_ != &Object()) return targetObject_->SetActive(active);
  Object().FindOrAdd<CanvasGroup>().options = {
      .alpha = active ? 1.0f : 0.0f, .interactable = false, .blocksHits = false};
}

void RedDotView::OnEnable() {
  if (IRedDots* dots = IRedDots::Current())
    Listen(dots->OnRedDotChanged, [this](RedDotType type, bool) {
      if (type == redDotType_) Refresh();
    });
  // The event reports only changes, so the present state is read here.
  Refresh();
}

RedDotView& AddRedDot(SceneObject& parent, std::string name, Vec2 topLeft, RedDotType type) {
  Image& picture =
      kit::AddPicture(parent, std::move(name), RectTransform::At(topLeft.x, topLeft.y, 44, 44), "ui/red-dot");
  RedDotView& view = picture.Object().Add<RedDotView>();
  view.Configure(type);
  return view;
}
