/*
 * Darkens the screen around one control, frames it and puts a tip with a pointer beside it, or
 * shows a message alone. Both ways in go through Show, which sets the mode, clears the grace timer
 * and switches the parts on or off before they are placed. Each late update then places the parts
 * again from the control's current rectangle, or waits out the grace time and hides once the
 * control is gone.
 */
#include "tutorial/tutorial_overlay_panel.h"

#include <algorithm>

#include "engine/core/clock.h"
#include "engine/core/text.h"
#include "engine/ui/layout.h"
#include "shell/modes/battle_mode_controller.h"
#include "tutorial/tutorial_manager.h"

namespace {

constexpr Color DimmerColor{0, 0, 0, 0.62f};
constexpr float FrameLineInset = 8;  // where the frame's picture has its line
constexpr float TipHeight = 110, TipTextMargin = 36;
constexpr float ExitButtonReach = 100;          // below the padding of the upper edge
constexpr float MessageHeightOverBattle = 620;  // from the screen's middle to the message's
constexpr Vec2 TipPointSize{56, 40};
constexpr float TipPointOverlap = 10, TipPointEndMargin = 20;

// Grows each side by `by`, so the size gains twice that: 100 x 50 grown by {20, 14} is 140 x 78.
// Negative values shrink.
Rect Grown(const Rect& area, Vec2 by) { return {area.min - by, area.size + by * 2}; }
// Corners in the wrong order give a zero size, not a negative one, so a dimmer with no room beside
// the hole disappears.
Rect Between(Vec2 min, Vec2 max) {
  return {min, {std::max(max.x - min.x, 0.0f), std::max(max.y - min.y, 0.0f)}};
}
Rect Around(Vec2 center, Vec2 size) { return {center - size * 0.5f, size}; }

// Unlike std::clamp, allows an empty range: the lower end wins.
float KeepWithin(float value, float low, float high) { return std::max(low, std::min(value, high)); }

}  // namespace

void TutorialOverlayPanel::OnBuild() {
  using T = RectTransform;
  // Added first, so that the frame, the boxes and the button are later siblings and lie above the
  // dimming.
  for (Ref<SceneObject>& dimmer : dimmers_)
    dimmer = kit::AddColor(Object(), "Dimmer", {}, DimmerColor).Object();
  highlightFrame_ = kit::AddFrame(Object(), "HighlightFrame", {}, kit::Frame::Highlight).Object();
  backgroundInfoRoot_ = AddGuideBox("BackgroundInfo", T::Centered(1032, 324, {0, 18}), kit::Frame::Popup, 52);
  backgroundInfoText_ =
      kit::AddLabel(*backgroundInfoRoot_, "Text", T::At(308, 52, 660, 220), "",
                    {.size = 36, .align = TextAlign::Left, .bold = false, .wrap = true, .minSize = 26});
  BuildTip();
  BuildMessage();
  // Between the currencies and the corner, which holds the close buttons and the character sheet's arrows.
  exitTutorialButton_ = kit::AddButton(
      Object(), "ExitTutorialButton", T::Anchored({1, 1}, {1, 1}, {-334, -28}, {168, 88}),
      {.text = "退出教程", .size = 32, .frame = kit::Frame::ButtonSteel}, [this] { OnClickExit(); });
  LetTapsPass();
}

void TutorialOverlayPanel::BuildTip() {
  tipRoot_ = kit::AddFrame(Object(), "Tip", {}, kit::Frame::Tip, 1.5f).Object();
  tipText_ = kit::AddLabel(*tipRoot_, "Text", RectTransform::Fill(0, 0, 0, 8), "",
                           {.size = 36, .color = kit::colors::OnChosenTab});
  // A sibling of the tip, not its child, so it has to be placed and switched separately.
  tipPoint_ = kit::AddPicture(Object(), "TipPoint", {}, "ui/tip-point");
}

void TutorialOverlayPanel::BuildMessage() {
  using T = RectTransform;
  messageRoot_ = kit::AddFrame(Object(), "Message", T::Centered(840, 180), kit::Frame::Tip, 1.5f).Object();
  messageText_ = kit::AddLabel(*messageRoot_, "Text", T::Fill(36, 0, 36, 8), "",
                               {.size = 36, .color = kit::colors::OnChosenTab, .wrap = true});
  kit::AddPicture(*messageRoot_, "Party", T::At(292, -232, 256, 256), "nodes/party-token");
}

void TutorialOverlayPanel::ShowTarget(RectTransform& target, const std::string& message,
                                      const std::string& backgroundInfoMessage) {
  // Must run before Show stores the new target. A new control may sit in a layout that isn't
  // settled yet, and its rectangle is read at once below.
  if (targetRect_.Get() != &target) SettleLayouts(GetScene());
  Show(&target, backgroundInfoMessage);
  // The text goes in before the placing, because the tip's width is measured from it.
  tipText_->SetText(message);
  FollowTarget();
}

void TutorialOverlayPanel::ShowMessageOnly(const std::string& message,
                                           const std::string& backgroundInfoMessage) {
  // Read before Show overwrites both flags. A repeated call changes the text but keeps the place,
  // even if a battle has begun or ended since.
  const bool alreadyShown = overlayVisible_ && messageOnlyMode_;
  Show(nullptr, backgroundInfoMessage);
  messageText_->SetText(message);
  if (!alreadyShown) PlaceMessage();
  BringToFront(*messageRoot_);
}

// The message outlasts a short fight, so it must not hide one: it stands above the field and dims nothing.
void TutorialOverlayPanel::PlaceMessage() {
  messageOverBattle_ = BattleModeController::Require().IsInBattleMode();
  RectOf(*messageRoot_).SetPosition({0, messageOverBattle_ ? MessageHeightOverBattle : 0});
  DimBehindMessage();
}

void TutorialOverlayPanel::DimBehindMessage() {
  // A hole as large as the panel leaves no dimmer any area. An empty hole makes the lower and
  // upper dimmers meet at the origin and cover everything, while the side ones have no height.
  DimAround(messageOverBattle_ ? Rectangle().LocalRect() : Rect{});
}

void TutorialOverlayPanel::Show(RectTransform* target, const std::string& backgroundInfoMessage) {
  overlayVisible_ = true;
  messageOnlyMode_ = !target;
  targetRect_ = target;
  targetMissingHideAt_.reset();
  if (!IsOpen()) Open();
  // The exit button goes with the pointing parts, so it is absent while a message stands alone.
  for (SceneObject* part :
       {highlightFrame_.Get(), tipRoot_.Get(), &tipPoint_->Object(), &exitTutorialButton_->Object()})
    part->SetActive(!messageOnlyMode_);
  messageRoot_->SetActive(messageOnlyMode_);
  backgroundInfoText_->SetText(backgroundInfoMessage);
  backgroundInfoRoot_->SetActive(!IsBlank(backgroundInfoMessage));
}

void TutorialOverlayPanel::HideOverlay() {
  overlayVisible_ = false;
  // Forgetting the target makes the same control count as new next time, so its layout is settled
  // again.
  targetRect_ = nullptr;
  Close();
}

void TutorialOverlayPanel::OnClickExit() {
  TutorialManager::Require().ExitTutorialEarly();
  HideOverlay();
}

// After the animations, so that the frame doesn't trail a sliding panel.
void TutorialOverlayPanel::OnLateUpdate() {
  if (!overlayVisible_) return;
  if (messageOnlyMode_) return DimBehindMessage();
  if (targetRect_ && targetRect_->Object().ActiveInTree()) {
    // A control that returns in time gets the full grace period again at its next loss.
    targetMissingHideAt_.reset();
    return FollowTarget();
  }
  // The deadline is set once, on the first update without the control. Lost at 10.0 with a grace
  // of 0.2, the overlay hides at the first update from 10.2 on.
  if (!targetMissingHideAt_) targetMissingHideAt_ = Clock::RealNow() + lostTargetGraceDuration;
  if (Clock::RealNow() >= *targetMissingHideAt_) HideOverlay();
}

// Layout, in the panel's local units.

void TutorialOverlayPanel::FollowTarget() {
  const Rect onScreen = targetRect_->ScreenRect();
  const Rect target =
      Between(Rectangle().ScreenToLocal(onScreen.min), Rectangle().ScreenToLocal(onScreen.Max()));
  const Rect frame = Grown(target, highlightPadding);
  PlacePart(*highlightFrame_, frame);
  // The hole is smaller than the frame by the inset, so the dimming reaches the drawn line and
  // leaves no bright gap. With a padding of {20, 14} the hole exceeds the target by {12, 6}.
  DimAround(Grown(frame, {-FrameLineInset, -FrameLineInset}));
  PlaceTip(target);
}

void TutorialOverlayPanel::DimAround(const Rect& hole) {
  // The first two strips span the full width below and above the hole, and the others fill its
  // left and right at the hole's height. They don't overlap, as the translucent colour would look
  // darker there.
  const Vec2 min = Rectangle().LocalRect().min, max = Rectangle().LocalRect().Max();
  PlacePart(*dimmers_[0], Between(min, {max.x, hole.min.y}));
  PlacePart(*dimmers_[1], Between({min.x, hole.Max().y}, max));
  PlacePart(*dimmers_[2], Between({min.x, hole.min.y}, {hole.min.x, hole.Max().y}));
  PlacePart(*dimmers_[3], Between({hole.Max().x, hole.min.y}, {max.x, hole.Max().y}));
}

// Above the target, or below it where the screen or the exit button leaves no space.
void TutorialOverlayPanel::PlaceTip(const Rect& target) {
  const Vec2 size{tipText_->PreferredSize().x + 2 * TipTextMargin, TipHeight};
  // Limits for the tip's middle, not its edges. In a panel 1080 wide around 0, a tip of 400 with a
  // padding of 24 gives -316 to 316.
  const Rect limits = Grown(Rectangle().LocalRect(), size * -0.5f - Vec2{viewportPadding, viewportPadding});
  // In a panel 1920 high around 0, the highest middle is 881, or 781 below the exit button. With
  // an offset of 92, a target's top at 680 gives 772 and the tip goes above; 700 gives 792 and it
  // goes below.
  const bool above = target.Max().y + tipOffset <= limits.Max().y - ExitButtonReach;
  const float y = above ? target.Max().y + tipOffset : target.min.y - tipOffset;
  const Vec2 center{KeepWithin(target.Center().x, limits.min.x, limits.Max().x),
                    KeepWithin(y, limits.min.y, limits.Max().y)};
  PlacePart(*tipRoot_, Around(center, size));
  BringToFront(*tipRoot_);

  // Keeps the pointer off the tip's ends: for a width of 400 it may move 152 either way from the
  // middle.
  const float reach = (size.x - TipPointSize.x) / 2 - TipPointEndMargin;
  // From the tip's middle to the pointer's: (110 + 40) / 2 - 10 = 65, which tucks 10 units of the
  // pointer into the tip.
  const float drop = (size.y + TipPointSize.y) / 2 - TipPointOverlap;
  const Vec2 point{KeepWithin(target.Center().x, center.x - reach, center.x + reach),
                   above ? center.y - drop : center.y + drop};
  tipPoint_->SetPicture(above ? "ui/tip-point" : "ui/tip-point-up");
  PlacePart(tipPoint_->Object(), Around(point, TipPointSize));
}

void TutorialOverlayPanel::PlacePart(const SceneObject& part, const Rect& area) const {
  // The area is in local units, whose origin needn't be the panel's middle, while the centred
  // place counts from the middle.
  RectOf(part).SetPlace(
      RectTransform::Centered(area.size.x, area.size.y, area.Center() - Rectangle().LocalRect().Center()));
}
