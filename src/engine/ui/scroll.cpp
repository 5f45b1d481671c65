/*
 * Scrolls a content rectangle inside its parent, the view, and keeps a scroll bar in step. Drags,
 * the wheel, the bar, Reveal and coasting all end in ScrollTo, which clamps the target and moves
 * the content; the scrolled distance is not stored but read back from where the content lies.
 * During a drag Coast measures the finger's speed, and afterwards it spends that speed. The late
 * update coasts, clamps again and then shows the result on the bar, without notifying, so that the
 * bar does not scroll the list in return.
 */
#include "engine/ui/scroll.h"

#include <algorithm>
#include <cmath>

#include "engine/core/clock.h"
#include "engine/ui/canvas.h"
#include "engine/ui/graphic.h"
#include "engine/ui/layout.h"

namespace {

constexpr float WheelStep = 80;               // units
// With 0.135 a list let go at 1000 units per second coasts about 500 units and stops after some
// 2.3 seconds.
constexpr float SpeedKeptPerSecond = 0.135f;  // fraction of the coasting speed left after a second
constexpr float StopSpeed = 10;               // units per second; below it the list stops
constexpr float CoastingSpeed = 250;          // above it a touch only stops the list
constexpr float SpeedSmoothing = 25;          // smoothing rate: a finger resting for 0.1 s leaves no speed

}  // namespace

const RectTransform& ScrollView::View() const { return RectOf(*content_->Parent()); }

Vec2 ScrollView::Scrolled() const {
  if (!content_) return {};
  Rect view = View().LocalRect(), content = RectOf(*content_).LocalRect();
  // Moves the rectangle from around the content's pivot into the view's coordinates. Scrolled x
  // then counts from the left edge and y from the top: a content top at 420 over a view top at 300
  // means 120.
  content.min += content_->LocalPosition();
  return {view.min.x - content.min.x, content.Max().y - view.Max().y};
}

Vec2 ScrollView::Farthest() const {
  if (!content_) return {};
  Vec2 hidden = RectOf(*content_).Size() - View().Size();
  return {options.horizontal ? std::max(0.0f, hidden.x) : 0, options.vertical ? std::max(0.0f, hidden.y) : 0};
}

void ScrollView::ScrollTo(Vec2 place) {
  if (!content_) return;
  Vec2 farthest = Farthest(),
       way = Vec2{std::clamp(place.x, 0.0f, farthest.x), std::clamp(place.y, 0.0f, farthest.y)} - Scrolled();
  // On a locked axis Farthest is 0, so the clamp would pull content that is deliberately offset
  // there back to the edge.
  if (!options.horizontal) way.x = 0;
  if (!options.vertical) way.y = 0;
  if (way == Vec2{}) return;
  RectTransform& content = RectOf(*content_);
  // The signs differ because scrolling right moves the content left, while scrolling down moves it
  // up.
  content.SetPosition(content.Position() + Vec2{-way.x, way.y});
}

float ScrollView::Offset() const { return options.vertical ? Scrolled().y : Scrolled().x; }
float ScrollView::MaxOffset() const { return options.vertical ? Farthest().y : Farthest().x; }

void ScrollView::SetOffset(float offset) {
  Vec2 place = Scrolled();
  (options.vertical ? place.y : place.x) = offset;
  ScrollTo(place);
}

void ScrollView::Reveal(const RectTransform& child) {
  if (!content_) return;
  Rect view = View().LocalRect();
  std::array<Vec2, 4> corners = child.WorldCorners();
  Vec2 low = View().Object().ToLocal(corners[0]), high = View().Object().ToLocal(corners[2]);
  Vec2 place = Scrolled();
  // A child that sticks out at both ends is aligned by its top, and below by its left side.
  if (high.y > view.Max().y)
    place.y -= high.y - view.Max().y;
  else if (low.y < view.min.y)
    place.y += view.min.y - low.y;
  if (low.x < view.min.x)
    place.x -= view.min.x - low.x;
  else if (high.x > view.Max().x)
    place.x += high.x - view.Max().x;
  ScrollTo(place);
}

bool ScrollView::CatchesPress(const PointerEvent&) {
  // Read before Stop. A slower list stops as well, but the press still reaches the entry.
  bool rolling = speed_.Length() > CoastingSpeed;
  Stop();
  return rolling;
}

// Thumbs move in arcs, so roughly along a scrollable axis is enough.
bool ScrollView::WantsDrag(const PointerEvent& event) {
  Vec2 way = event.position - event.pressPosition, farthest = Farthest();
  // A vertical list takes a way of (30, 20), since 40 >= 30, but leaves (50, 20) to an ancestor.
  // An axis with nothing hidden never accepts.
  return (farthest.y > 0 && std::abs(way.y) * 2 >= std::abs(way.x)) ||
         (farthest.x > 0 && std::abs(way.x) * 2 >= std::abs(way.y));
}

void ScrollView::OnBeginDrag(const PointerEvent&) {
  dragging_ = true;
  lastScrolled_ = Scrolled();
}

void ScrollView::OnDrag(const PointerEvent& event) {
  if (!content_) return;
  // Converting both points and subtracting gives the movement in the view's units, whatever the
  // canvas scale.
  Vec2 way = View().ScreenToLocal(event.position) - View().ScreenToLocal(event.position - event.delta);
  ScrollTo(Scrolled() + Vec2{-way.x, way.y});
}

void ScrollView::OnEndDrag(const PointerEvent&) {
  // A quick flick may end in the same frame as its last movement.
  if (float seconds = Clock::RealDelta(); seconds > 0 && Scrolled() != lastScrolled_) Coast(seconds);
  dragging_ = false;
}

void ScrollView::OnPointerScroll(const PointerEvent& event) {
  Stop();
  Vec2 step = event.wheel * WheelStep;
  // A list that only scrolls sideways also follows the ordinary wheel: a wheel y of -1 scrolls 80
  // units to the right.
  ScrollTo(Scrolled() + (options.vertical ? Vec2{step.x, -step.y} : Vec2{step.x - step.y, 0}));
}

void ScrollView::OnDisable() {
  dragging_ = false;
  Stop();
}

void ScrollView::OnLateUpdate() {
  if (float seconds = Clock::RealDelta(); seconds > 0) Coast(seconds);
  ScrollTo(Scrolled());  // the content may have become shorter
  ShowOnBar();
}

void ScrollView::Coast(float seconds) {
  if (dragging_) {
    Vec2 fingerSpeed = (Scrolled() - lastScrolled_) / seconds;
    // The exponential makes smoothing independent of the frame rate: at 60 frames per second each
    // frame takes over about 34 percent of the finger's speed, and 0.1 s of rest leaves 8 percent.
    speed_ = Lerp(speed_, fingerSpeed, 1 - std::exp(-SpeedSmoothing * seconds));
    lastScrolled_ = Scrolled();
    return;
  }
  if (speed_ == Vec2{}) return;
  Vec2 before = Scrolled();
  ScrollTo(before + speed_ * seconds);
  // ScrollTo clamps, so an unchanged place means the end is reached.
  bool atEnd = Scrolled() == before;
  speed_ = speed_ * std::pow(SpeedKeptPerSecond, seconds);
  if (atEnd || speed_.Length() < StopSpeed) Stop();
}

void ScrollView::SetBar(ScrollBar& bar) {
  bar_ = &bar;
  barMoved_ = bar.Changed.Subscribe([this](float value) {
    Stop();
    // The bar's value is 1 at the start of the list and 0 at its end: with a MaxOffset of 600,
    // 0.25 scrolls to 450.
    SetOffset((1 - value) * MaxOffset());
  });
  ShowOnBar();
}

void ScrollView::ShowOnBar() {
  if (!bar_ || !content_) return;
  Vec2 view = View().Size(), all = RectOf(*content_).Size();
  float seen = options.vertical ? view.y / std::max(all.y, 1.0f) : view.x / std::max(all.x, 1.0f);
  bar_->SetSize(std::min(seen, 1.0f));
  // Content that fits has a MaxOffset of 0; the bar then rests at 1 instead of dividing by it.
  bar_->SetValueWithoutNotify(MaxOffset() > 0 ? 1 - Offset() / MaxOffset() : 1);
}

ScrollView& AddScrollView(SceneObject& parent, std::string name, const RectTransform::Options& place,
                          ScrollView::Options options) {
  SceneObject& object = AddRect(parent, std::move(name), place);
  object.Add<Image>({.color = Color::Clear});  // lets a drag start between the entries
  object.Add<RectMask>();
  // The content hangs on the edge where the list starts and grows away from it. The empty size
  // matters: the default of 100 would be added to what the anchors span.
  bool sideways = options.horizontal && !options.vertical;
  SceneObject& content = AddRect(
      object, "Content",
      sideways
          ? RectTransform::Options{.anchorMin = {0, 0}, .anchorMax = {0, 1}, .pivot = {0, 0.5f}, .size = {}}
          : RectTransform::Options{.anchorMin = {0, 1}, .anchorMax = {1, 1}, .pivot = {0.5f, 1}, .size = {}});
  content.Add<SizeFitter>({.width = options.horizontal, .height = options.vertical});
  ScrollView& view = object.Add<ScrollView>(options);
  view.SetContent(content);
  return view;
}

void ScrollBar::SetValue(float value) {
  float before = value_;
  SetValueWithoutNotify(value);
  // Compares clamped values, so pushing on past an end raises nothing.
  if (value_ != before) Changed.Raise(value_);
}

void ScrollBar::SetValueWithoutNotify(float value) {
  value_ = Clamp01(value);
  Show();
}

void ScrollBar::SetSize(float share) {
  size_ = Clamp01(share);
  Show();
}

float ScrollBar::ShareAt(Vec2 screen) const {
  const auto& rect = Get<RectTransform>();
  return (rect.ScreenToLocal(screen).y - rect.LocalRect().min.y) / std::max(rect.Size().y, 1.0f);
}

void ScrollBar::Grab(Vec2 screen) {
  // Keeps the handle from jumping to the finger's centre: with size 0.4 and value 0.5 it spans 0.3
  // to 0.7, a press at 0.6 gives a grip of 0.1, and OnDrag computes (0.6 - 0.1 - 0.2) / 0.6 = 0.5
  // again.
  grip_ = ShareAt(screen) - HandleCenter();
  if (std::abs(grip_) > size_ / 2) grip_ = 0;  // beside the handle: it jumps under the finger
}

void ScrollBar::OnPointerDown(const PointerEvent& event) {
  Grab(event.position);
  OnDrag(event);
}

void ScrollBar::OnDrag(const PointerEvent& event) {
  // A handle that fills the bar has no way to go, and the divisor would be 0.
  if (size_ < 1) SetValue((ShareAt(event.position) - grip_ - size_ / 2) / (1 - size_));
}

void ScrollBar::Show() {
  if (!handle_) return;
  float low = value_ * (1 - size_);
  RectTransform::Options place{.anchorMin = {0, low}, .anchorMax = {1, low + size_}, .size = {}};
  RectTransform& rect = RectOf(*handle_);
  const RectTransform::Options now = rect.Place();
  // ShowOnBar comes here on each late update, so an unchanged handle is left alone to spare the
  // work of settling it.
  if (now.anchorMin != place.anchorMin || now.anchorMax != place.anchorMax) rect.SetPlace(place);
}
