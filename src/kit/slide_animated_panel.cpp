/*
 * Moves a panel between its resting position and a point to the left of it, and blocks taps while
 * it moves. OnOpen cancels a running exit and starts the entrance; Close starts the exit, and only
 * the end of that motion completes the close. Both slides share the remembered resting position
 * and the tap catcher, which SetSliding builds at the first slide and then only switches on and
 * off.
 */
#include "kit/slide_animated_panel.h"

#include "engine/core/app.h"
#include "engine/ui/canvas.h"
#include "kit/kit.h"

namespace {

constexpr int TapCatcherOrder = 50;  // above all panel layers, below the login page
constexpr float TapCatcherOverhang =
    10'000;  // covers the display from any point of a slide, in any direction

// A width of zero or less is replaced by 80% of the screen's: 864 on a screen 1080 wide.
float SlideWidth(const RectTransform& rectangle) {
  float width = rectangle.Size().x;
  return width > 0 ? width : float(App::ScreenSize().x) * 0.8f;
}

}  // namespace

// With the panel resting at x = 0, a width of 900 and an offset of 120, the slide starts at -1020.
Vec2 SlideAnimatedPanel::GetEnterStartPos(Vec2 openedPos, const RectTransform& rectangle) const {
  return {openedPos.x - SlideWidth(rectangle) - enterOffset, openedPos.y};
}

Vec2 SlideAnimatedPanel::GetExitEndPos(Vec2 openedPos, const RectTransform& rectangle) const {
  return {openedPos.x - SlideWidth(rectangle) - exitOffset, openedPos.y};
}

// Read once, before the first slide moves the panel. Reading it later could take a point in the
// middle of a slide for the resting position.
Vec2 SlideAnimatedPanel::OpenedPosition() {
  if (!hasOpenedPosition_) {
    hasOpenedPosition_ = true;
    openedPosition_ = Rectangle().Position();
  }
  return openedPosition_;
}

// The catcher has a canvas of its own, so it also lies above later children and above other panels.
void SlideAnimatedPanel::SetSliding(bool sliding) {
  if (sliding && !tapCatcher_) {
    tapCatcher_ = AddOverlayCanvas(Object(), "SlideTapCatcher", TapCatcherOrder);
    const auto everywhere = RectTransform::Centered(2 * TapCatcherOverhang, 2 * TapCatcherOverhang);
    kit::AddColor(*tapCatcher_, "Area", everywhere, Color::Clear).look.catchesHits = true;
  }
  if (tapCatcher_) tapCatcher_->SetActive(sliding);
}

void SlideAnimatedPanel::OnOpen(const std::any& context) {
  Pointer::RenewClicked();  // a dialog may open again with another question
  // Otherwise the end of the old exit would close the panel that has just been opened again.
  exit_.Stop();
  SetSliding(SlidesIn());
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
  enter_ = Motions::MoveAnchored(Rectangle(), rest, enterDuration).With(Ease::OutCubic).Real().OnDone([this] {
    SetSliding(false);
  });
}

void SlideAnimatedPanel::Close() {
  if (!IsOpen() || isClosing_ || IsCompletingClose()) return;
  if (!UseSlideAnimation()) {
    UIPanel::Close();
    return;
  }
  PlayPanelCloseAudio();
  isClosing_ = true;
  SetSliding(true);
  PlayExit();
}

// Sets no starting position, so a close during the entrance slides out from wherever the panel is
// by then.
void SlideAnimatedPanel::PlayExit() {
  enter_.Stop();
  exit_.Stop();
  Vec2 rest = OpenedPosition();
  exit_ = Motions::MoveAnchored(Rectangle(), GetExitEndPos(rest, Rectangle()), exitDuration)
              .With(Ease::InCubic)
              .Real()
              .OnDone([this, rest] {
                isClosing_ = false;
                SetSliding(false);
                // Back at rest before the close completes, so the panel isn't left off to the side
                // for its next opening.
                Rectangle().SetPosition(rest);
                CompleteClose();
              });
}

void SlideAnimatedPanel::OnDestroy() {
  // The callbacks of both motions use this panel, so they must not outlive it.
  enter_.Stop();
  exit_.Stop();
  UIPanel::OnDestroy();
}
