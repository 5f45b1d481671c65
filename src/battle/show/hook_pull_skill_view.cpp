/*
 * Plays a hook on a rope as phases that Run awaits in turn: out to the target, a hold, a drag if
 * the options ask for it, and the way back. Every phase calls Draw once a frame, which records the
 * hook's place and moves the rope and hook if BuildLook made them. An unwatched battle has no
 * picture but the same timing. While heldPlace_ is set it stands in for the target's own position,
 * and Pull clears it at the end of the drag. Run and OnDestroy both end in Complete.
 */
#include "battle/show/hook_pull_skill_view.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "battle/show/battle_order.h"
#include "battle/show/battle_show.h"
#include "battle/show/battle_temporary_objects.h"
#include "battle/units/battle_unit_motion.h"
#include "battle/units/character_base.h"
#include "engine/core/clock.h"
#include "engine/draw/line.h"
#include "engine/draw/sprite.h"

HookPullSkillView* HookPullSkillView::Play(CharacterBase* caster, CharacterBase* target,
                                           const Options& options, std::function<void()> onComplete) {
  if (!caster || !target) {
    if (onComplete) onComplete();
    return nullptr;
  }
  SceneObject& object = AddTemporaryBattleObject("HookPullSkillView");
  auto& view = object.Add<HookPullSkillView>();
  view.caster_ = caster;
  view.target_ = target;
  view.options_ = options;
  view.onComplete_ = std::move(onComplete);
  // Held from the start, so the target stays where it was during flight and hold even if it gets a
  // new cell meanwhile.
  if (options.moveTarget) view.heldPlace_ = target->Object().WorldPosition();
  if (BattleShow::Watched()) view.BuildLook();
  view.StartRoutine(view.Run());
  return &view;
}

void HookPullSkillView::OnLateUpdate() {
  if (heldPlace_ && target_ && BattleShow::Watched()) target_->Object().SetWorldPosition(*heldPlace_);
}

void HookPullSkillView::BuildLook() {
  const float width = std::max(options_.ropeWidth, 0.005f), size = std::max(options_.hookSize, 0.03f);
  rope_ = Object().Add<Line>({.startWidth = width,
                              .endWidth = width,
                              .startColor = options_.ropeColor,
                              .endColor = options_.ropeColor,
                              .order = BattleOrder::Effects + 30});
  hook_ = Object().AddChild("Hook");
  if (options_.hookPicture) {
    hook_->Add<Sprite>({.picture = options_.hookPicture,
                        .order = BattleOrder::Effects + 31,
                        .size = {size, size},
                        .pivot = {0.08f, 0.5f}});
    return;
  }
  auto& barbs = hook_->Add<Line>({.startWidth = width * 1.8f,
                                  .endWidth = width * 1.8f,
                                  .startColor = options_.hookColor,
                                  .endColor = options_.hookColor,
                                  .worldSpace = false,
                                  .order = BattleOrder::Effects + 30});
  // One stroke through the eye at the origin: barb, eye, barb, eye, point. With size 0.3 the barbs
  // end at x -0.144 and the point at 0.174.
  barbs.points = {{-0.48f * size, 0.28f * size}, {}, {-0.48f * size, -0.28f * size}, {}, {0.58f * size, 0}};
}

Vec2 HookPullSkillView::RopeStart() const {
  return caster_ ? caster_->Object().WorldPosition() + options_.originOffset : Object().WorldPosition();
}
Vec2 HookPullSkillView::TargetPoint() const {
  return target_ ? heldPlace_.value_or(target_->Object().WorldPosition()) + options_.targetOffset
                 : hookPlace_;
}

Routine HookPullSkillView::Run() {
  const Vec2 start = RopeStart(), end = TargetPoint();
  // Slows down towards the target: at t 0.5 the hook has covered 1 - 0.25 = 0.75 of the way.
  co_await Phase(options_.flightDuration,
                 [this, start, end](float t) { Draw(Lerp(start, end, 1 - (1 - t) * (1 - t)), end - start); });
  if (options_.hitHoldDuration > 0)
    co_await Phase(options_.hitHoldDuration, [this](float) { Draw(TargetPoint(), {}); });
  if (options_.moveTarget && target_) co_await Pull();
  // A copy, because Draw overwrites hookPlace_ each frame and the way back must be measured from
  // one fixed point.
  const Vec2 caught = hookPlace_;
  co_await Phase(options_.retractDuration,
                 [this, caught](float t) { Draw(Lerp(caught, RopeStart(), t), RopeStart() - caught); });
  Object().Destroy();
  Complete();
}

// The target may change its cell while it is dragged: it ends on the one that it holds then.
Routine HookPullSkillView::Pull() {
  if (BattleUnitMotion* motion = target_->Motion()) motion->KillActiveTween();
  const Vec2 start = *heldPlace_;
  co_await Phase(options_.pullDuration, [this, start](float t) {
    if (!target_) return;
    const float left = 1 - t;
    // The goal is read anew each frame, so a changed cell bends the drag. At t 0.5 it is 1 - 0.125
    // = 0.875 of the way there.
    heldPlace_ = Lerp(start, target_->WorldPosition(), 1 - left * left * left);
    Draw(TargetPoint(), RopeStart() - TargetPoint());
  });
  // Cleared before the rest place is set, else OnLateUpdate would go on putting the target back at
  // the held place.
  heldPlace_.reset();
  if (target_) target_->SetRestPlace(target_->WorldPosition(), true);
}

// Calls with the progress from 0 to 1 each frame, the last time with 1.
Routine HookPullSkillView::Phase(float seconds, std::function<void(float)> show) {
  // The minimum prevents a division by zero and makes even a phase of no length show its end state
  // once.
  seconds = std::max(seconds, 0.01f);
  for (float elapsed = 0; elapsed < seconds;) {
    elapsed += Clock::Delta();
    show(Clamp01(elapsed / seconds));
    co_await NextFrame();
  }
}

void HookPullSkillView::Draw(Vec2 hook, Vec2 direction) {
  // Recorded before the return below: without a picture, Run and TargetPoint still need the last
  // place.
  hookPlace_ = hook;
  if (!hook_) return;
  rope_->points = {RopeStart(), hook};
  hook_->SetWorldPosition(hook);
  if (options_.hookPicture) direction = hook - RopeStart();  // the rope ends at its eye
  if (direction.Length() > 0.01f) hook_->SetLocalRotation(direction.AngleInDegrees());
}

void HookPullSkillView::Complete() {
  // Emptied before the call, so a second Complete, from OnDestroy after Run, finds nothing to
  // call.
  if (const auto onComplete = std::exchange(onComplete_, {})) onComplete();
}
