/*
 * Moves the map's content so that the wanted part lies under a camera that itself stays put.
 * Dragging, focusing and following compute a desired content position and hand it to
 * MoveContentTo, which clamps it to the bounds from RebuildMapLocalBounds. HandleMapDragInput runs
 * a press through threshold, drag and release, and leaves a short period in which HasJustDragged
 * tells the tap handler to ignore the release. The bounds have to be rebuilt when the nodes
 * change, because clamping uses the stored rectangle.
 */
#include "map/view/map_pan.h"

#include <algorithm>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/ui/pointer.h"
#include "kit/ui_manager.h"

static constexpr double NoTapAfterDrag = 0.05;

void MapPan::RebuildMapLocalBounds() {
  const std::vector<const MapNodeData*>& nodes = run_.graph.Nodes();
  // Without nodes there is nothing to clamp to, and MoveContentTo accepts every position.
  hasBounds_ = !nodes.empty();
  if (!hasBounds_) return;
  Vec2 low = nodes.front()->position, high = low;
  for (const MapNodeData* node : nodes) {
    low = {std::min(low.x, node->position.x), std::min(low.y, node->position.y)};
    high = {std::max(high.x, node->position.x), std::max(high.y, node->position.y)};
  }
  const Vec2 padding{mapBoundsPadding, mapBoundsPadding};
  // The rectangle holds a corner and a size, so the size grows by the padding of both sides: nodes
  // from 0 to 10 with padding 2 give a corner at -2 and a size of 14.
  bounds_ = {low - padding, high - low + padding * 2};
}

const Camera* MapPan::ResolveMapCamera() const { return mapCamera ? mapCamera.Get() : Camera::Main(); }

void MapPan::FocusMapOnWorldPosition(Vec2 worldPosition) {
  const Camera* camera = ResolveMapCamera();
  if (!camera || !mapContentRoot) return;
  // The content moves opposite to the target's offset: with the camera at 0, the target at 5 and
  // the content at 1, the content goes to -4 and the target lands at 0.
  MoveContentTo(*camera, mapContentRoot->WorldPosition() + camera->Object().WorldPosition() - worldPosition);
}

// Moves the map only while the position is outside the middle of the view, so that short walks don't pan it.
void MapPan::KeepInView(Vec2 worldPosition) {
  constexpr Vec2 Lowest{-0.3f, -0.15f}, Highest{0.3f, 0.2f};  // of the view's size, from its centre
  constexpr float CatchUp = 4;                                // of the distance, in a second
  const Camera* camera = ResolveMapCamera();
  if (!camera || !mapContentRoot) return;
  const Vec2 view = camera->Seen().size, place = worldPosition - camera->Object().WorldPosition();
  // The nearest point of the middle zone. In a view 10 wide it spans -3 to 3, so a place at 4 is
  // drawn towards 3.
  const Vec2 allowed{std::clamp(place.x, view.x * Lowest.x, view.x * Highest.x),
                     std::clamp(place.y, view.y * Lowest.y, view.y * Highest.y)};
  if (allowed == place) return;
  // A frame of 0.02 s covers 8% of the remaining distance, so the motion slows as it gets closer.
  // The cap at 1 keeps frames longer than 0.25 s from overshooting.
  MoveContentTo(*camera, mapContentRoot->WorldPosition() +
                             (allowed - place) * std::min(CatchUp * Clock::Delta(), 1.0f));
}

void MapPan::MoveContentTo(const Camera& camera, Vec2 desired) {
  if (hasBounds_) {
    const View view{
        .camera = camera.Object().WorldPosition(),
        .halfSize = camera.Seen().size / 2 * Vec2{1, testHigh},
        .margin = {std::max(mapEdgeOutsideViewport.x, 0.0f), std::max(mapEdgeOutsideViewport.y, 0.0f)}};
    desired = ClampContentPosition(view, bounds_, desired);
  }
  mapContentRoot->SetWorldPosition(desired);
}

Vec2 MapPan::ClampContentPosition(const View& view, const Rect& mapBounds, Vec2 desired) {
  const Vec2 reach = view.halfSize + view.margin;
  // Content at c spans c + min to c + max, and both ends must lie at least reach away from the
  // camera. With the camera at 0, a half size of 5, a margin of 2.5 and a map from -10 to 10, c
  // may run from -2.5 to 2.5.
  const Vec2 lowest = view.camera + reach - mapBounds.Max(), highest = view.camera - reach - mapBounds.min;
  const Vec2 middle = view.camera - mapBounds.Center();
  const auto clamp = [](float value, float low, float high, float otherwise) {
    // A map smaller than twice the reach turns the limits around, for which std::clamp is
    // undefined; such an axis is centred instead.
    return low > high ? otherwise : std::clamp(value, low, high);
  };
  return {clamp(desired.x, lowest.x, highest.x, middle.x), clamp(desired.y, lowest.y, highest.y, middle.y)};
}

bool MapPan::MayDrag() const {
  return allowMapDrag && run_.isBuilt && !run_.isMoving && !run_.isResolvingResult &&
         !run_.nodeInputBlocked && !IsWorldBlockedByPanel();
}

void MapPan::HandleMapDragInput() {
  const Camera* camera = ResolveMapCamera();
  // Losing permission in the middle of a drag ends it, and panning resumes with a new press.
  if (!camera || !mapContentRoot || !MayDrag()) return CancelDrag();

  const Vec2 pointer = Pointer::Position();
  if (Pointer::PressedThisFrame()) {
    isPressed_ = !Pointer::OverInterface();
    isDragging_ = false;
    pressedAt_ = pointer;
    // Stays at the press point until the threshold is crossed, so the first drag step also makes
    // up for the distance travelled until then.
    lastWorldPoint_ = camera->ToWorld(pointer);
  }
  if (!isPressed_) return;
  const float threshold = Pointer::ToPixels(mapDragThresholdPixels);
  if (!isDragging_ && Pointer::Held() && Distance(pointer, pressedAt_) >= threshold) {
    isDragging_ = true;
    ClickArea::SwallowCurrentTap();
    LogDrag("started", *camera);
  }
  if (isDragging_) {
    const Vec2 worldPoint = camera->ToWorld(pointer);
    MoveContentTo(*camera, mapContentRoot->WorldPosition() + worldPoint - lastWorldPoint_);
    // Updated even when the bounds held the map back, so reversing the pointer moves the map at
    // once.
    lastWorldPoint_ = worldPoint;
  }
  if (Pointer::ReleasedThisFrame()) {
    // A press released below the threshold skips this and still counts as a tap.
    if (isDragging_) {
      suppressNodeClickUntil_ = Clock::RealNow() + NoTapAfterDrag;
      LogDrag("released", *camera);
    }
    CancelDrag();
  }
}

void MapPan::LogDrag(const char* phase, const Camera& camera) const {
  if (settings_.verboseLog) Log::Info("MapController", "Drag {}. {}", phase, BuildDragDebugInfo(camera));
}

std::string MapPan::BuildDragDebugInfo(const Camera& camera) const {
  const auto text = [](Vec2 value) { return fmt::format("({:.2f}, {:.2f})", value.x, value.y); };
  return fmt::format("pointer={}, content={}, camera={}, viewport={}, bounds={}..{}",
                     text(Pointer::Position()), text(mapContentRoot->WorldPosition()),
                     text(camera.Object().WorldPosition()), text(camera.Seen().size), text(bounds_.min),
                     text(bounds_.Max()));
}

bool MapPan::HasJustDragged() const { return Clock::RealNow() < suppressNodeClickUntil_; }
