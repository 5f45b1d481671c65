/*
 * Scrolls an endless column of floors through a window by changing one number, offset_, the
 * distance from the top of the route to the top of the window. RefreshVisibleRoute turns it into
 * the range of floors to show, binds the slots to them and shifts the tiled shaft behind. Whatever
 * changes offset_ or the current floor must call it afterwards. Jumps and new moves stop a running
 * move first, so that two never write offset_ together.
 */
#include "map_screens/endless/endless_route.h"

#include <algorithm>
#include <climits>
#include <cmath>

#include "engine/core/clock.h"
#include "engine/ui/canvas.h"
#include "kit/kit.h"

namespace {

constexpr float FloorSpacing = 240, AlternatingHorizontalOffset = 200, FirstFloorViewportPosition = 0.32f;
constexpr float RouteLineWidth = 22;  // with the picture's margin
constexpr int VisibleBufferFloorCount = 2;
constexpr Vec2 ShaftTile{1080, 960};

}  // namespace

EndlessRoute& EndlessRoute::AddTo(SceneObject& parent, const RectTransform::Options& place) {
  SceneObject& window = AddRect(parent, "Route", place);
  window.Add<RectMask>();
  auto& route = window.Add<EndlessRoute>();
  route.shaft_ = AddRect(window, "Shaft", RectTransform::Anchored({0.5f, 1}, {0.5f, 1}, {}, ShaftTile));
  route.shaft_->Add<Image>(
      Image::Options{.picture = "scenes/scene-shaft", .mode = Image::Mode::Tiled, .tile = ShaftTile});
  route.lines_ = AddRect(window, "Lines", RectTransform::Fill());
  route.floors_ = AddRect(window, "Floors", RectTransform::Fill());
  return route;
}

void EndlessRoute::SetCurrentFloor(int floor, int bossFloorInterval) {
  currentFloor_ = std::max(floor, 1);
  bossFloorInterval_ = bossFloorInterval;
  RefreshVisibleRoute();
}

void EndlessRoute::SetRoutePositionForFloor(int floor) {
  move_.Stop();
  offset_ = OffsetCentering(floor);
  RefreshVisibleRoute();
}

void EndlessRoute::StartMoveToFloorIfNeeded(int floor) {
  move_.Stop();
  // A floor above the present position leaves the route where it is, though a running move has
  // already been stopped.
  if (OffsetCentering(floor) <= offset_) return;
  // Besides serving hidden routes, the jump keeps MoveTo from dividing by a duration of 0.
  if (floorMoveDuration <= 0 || !Object().ActiveInTree()) return SetRoutePositionForFloor(floor);
  move_ = StartRoutine(MoveTo(OffsetCentering(floor)));
}

Routine EndlessRoute::MoveTo(double target) {
  const double start = offset_;
  for (float progress = 0; progress < 1;) {
    co_await NextFrame{};
    progress = std::min(progress + Clock::RealDelta() / floorMoveDuration, 1.0f);
    // Eases in and out: a progress of 0.25 covers about 0.16 of the way, 0.5 exactly half.
    // Progress is capped at 1, so the last step lands on the target.
    offset_ = std::lerp(start, target, double(progress * progress * (3 - 2 * progress)));
    RefreshVisibleRoute();
  }
}

void EndlessRoute::OnRectChanged() {
  // The rect can change before AddTo has finished. floors_ is set last, so testing it covers
  // shaft_ and lines_ too. Distances depend on the height, hence the route is centred anew and a
  // running move ends.
  if (floors_) SetRoutePositionForFloor(currentFloor_);
}

double EndlessRoute::CenterDistance(int64_t floor) const {
  // Half a ledge is the minimum, so that the first ledge isn't cut off in a very low window.
  const float first =
      std::max(EndlessFloorNodeView::Size.y / 2, RectOf(Object()).Size().y * FirstFloorViewportPosition);
  return first + FloorSpacing * double(std::max<int64_t>(floor, 1) - 1);
}

double EndlessRoute::OffsetCentering(int floor) const {
  // In a window 1500 high, floor 1 lies at 480 and floor 3 at 960, which gives 960 - 750 = 210 for
  // floor 3. Floors 1 and 2 would give less than 0 and are held at 0, so nothing shows above the
  // route's top.
  return std::max(CenterDistance(floor) - RectOf(Object()).Size().y / 2, 0.0);
}

Vec2 EndlessRoute::PositionOf(int64_t floor) const {
  return {floor % 2 == 1 ? -AlternatingHorizontalOffset : AlternatingHorizontalOffset,
          float(offset_ - CenterDistance(floor))};
}

void EndlessRoute::RefreshVisibleRoute() {
  const float height = RectOf(Object()).Size().y;
  // One tile more than the height needs, because the shaft is shifted up by as much as a tile. The
  // shift wraps at a tile's height, where the picture repeats.
  RectOf(*shaft_).SetSize({ShaftTile.x, (std::ceil(height / ShaftTile.y) + 1) * ShaftTile.y});
  RectOf(*shaft_).SetPosition({0, float(std::fmod(offset_, ShaftTile.y))});

  const double above =
      (offset_ - CenterDistance(1)) / FloorSpacing;  // floors between the first and the window
  // At offset 2400 in a window 1500 high, above is 8, so floor 9 is at the upper edge and floors 7
  // to 18 get views. The buffer matters below: a halo reaches 370 above its floor's middle, more
  // than one FloorSpacing.
  const int64_t first = std::max<int64_t>(int64_t(std::floor(above)) + 1 - VisibleBufferFloorCount, 1);
  const int64_t last = std::clamp<int64_t>(
      int64_t(std::ceil(above + height / FloorSpacing)) + 1 + VisibleBufferFloorCount, first, INT_MAX);
  // Slots are added until the range fits and are kept when it shrinks; the loop below hides the
  // spare ones.
  while (std::ssize(slots_) <= last - first)
    slots_.push_back({EndlessFloorNodeView::AddTo(*floors_),
                      kit::AddPicture(*lines_, "EndlessFloorLine", {}, "nodes/floor-line", false).Object()});
  int64_t floor = first;
  for (const Slot& slot : slots_) {
    slot.view->Object().SetActive(floor <= last);
    slot.line->SetActive(floor <= last);
    if (floor <= last) Place(slot, int(floor));
    ++floor;
  }
}

void EndlessRoute::Place(const Slot& slot, int floor) const {
  // The next floor is computed in 64 bits, since floor may be INT_MAX.
  const Vec2 position = PositionOf(floor), toNext = PositionOf(int64_t(floor) + 1) - position;
  slot.view->Bind(floor, currentFloor_, bossFloorInterval_);
  RectOf(slot.view->Object()).SetPosition(position);
  // The line's left end is its pivot and sits on this floor's middle, so turning it aims it at the
  // next floor. From floor 1 to 2 that is 400 across and 240 down: about 466 long, at -31 degrees.
  RectOf(*slot.line)
      .SetPlace(RectTransform::Anchored({0.5f, 1}, {0, 0.5f}, position,
                                        {std::hypot(toNext.x, toNext.y), RouteLineWidth}));
  slot.line->SetLocalRotation(toNext.AngleInDegrees());
}
