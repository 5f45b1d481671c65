#include "kit/slide_animated_panel.h"

#include "engine/core/app.h"
#include "engine/ui/canvas.h"

namespace {

float SlideWidth(const RectTransform& rectangle) {
  float width = rectangle.Size().x;
  return width > 0 ? width : float(App::ScreenSize().x) * 0.8f;
}

}  // namespace

Vec2 SlideAnimatedPanel::GetEnterStartPos(Vec2 openedPos, const RectTransform& rectangle) const {
  return {openedPos.x - SlideWidth(rectangle) - enterOffset, openedPos.y};
}

Vec2 SlideAnimatedPanel::GetExitEndPos(Vec2 openedPos, const RectTransform& rectangle) const {
  return {openedPos.x - SlideWidth(rectangle) - exitOffset, openedPos.y};
}

Vec2 SlideAnimatedPanel::OpenedPosition() {
  if (!hasOpenedPosition_) {
    hasOpenedPosition_ = true;
    openedPosition_ = Rectangle().Position();
  }
  return openedPosition_;
}

void SlideAnimatedPanel::BlockTouch(bool block) {
  Object().FindOrAdd<CanvasGroup>().options.interactable = !block;
}

void SlideAnimatedPanel::OnOpen(const std::any& context) {
  exit_.Stop();
  if (isClosing_) BlockTouch(false);
  isClosing_ = false;
  UIPanel::OnOpen(context);
  if (SlidesIn())
    PlayEnter();
  else
    Rectangle().SetPosition(OpenedPosition());
}

void SlideAnimatedPanel::PlayEnter() {
  enter_.Stop();
  Vec2 rest = OpenedPosition();
  Rectangle().SetPosition(GetEnterStartPos(rest, Rectangle()));
  enter_ = Motions::MoveAnchored(Rectangle(), rest, enterDuration).With(Ease::OutCubic).Real();
}

void SlideAnimatedPanel::Close() {
  if (!IsOpen() || isClosing_ || IsCompletingClose()) return;
  if (!UseSlideAnimation()) {
    UIPanel::Close();
    return;
  }
  PlayPanelCloseAudio();
  isClosing_ = true;
  BlockTouch(true);
  PlayExit();
}

void SlideAnimatedPanel::PlayExit() {
  enter_.Stop();
  exit_.Stop();
  Vec2 rest = OpenedPosition();
  exit_ = Motions::MoveAnchored(Rectangle(), GetExitEndPos(rest, Rectangle()), exitDuration)
              .With(Ease::InCubic)
              .Real()
              .OnDone([this, rest] {
                isClosing_ = false;
                BlockTouch(false);
                Rectangle().SetPosition(rest);
                CompleteClose();
              });
}

void SlideAnimatedPanel::OnDestroy() {
  enter_.Stop();
  exit_.Stop();
  UIPanel::OnDestroy();
}
