/*
 * Moves a body for walks, lunges and recoils, and keeps the awaiting caller waiting for as long as
 * the motion lasts. A play routine starts the motion through Walk or Swing, both of which first
 * call KillActiveTween, and then waits in Hold. The counter number_ ties the two together: a newer
 * motion raises it, which releases the older Hold before its time.
 */
#include "battle/units/battle_unit_motion.h"

#include <algorithm>

#include "battle/show/battle_show.h"
#include "characters/character_template.h"
#include "engine/core/clock.h"

void BattleUnitMotion::ApplyMoveMotionConfig(const CharacterStatTemplateSO& characterTemplate) {
  if (!characterTemplate.overrideMoveMotion) return RestoreDefaultMoveMotion();
  ConfigureMoveMotion(characterTemplate.moveDurationPerCell, characterTemplate.minMoveDuration,
                      characterTemplate.maxMoveDuration);
}

void BattleUnitMotion::ConfigureMoveMotion(float durationPerCell, float minDuration, float maxDuration) {
  // The floors keep the range usable by clamp, which needs a minimum no greater than the maximum:
  // 0.2 and 0.1 become 0.2 and 0.2.
  const float shortest = std::max(minDuration, 0.01f);
  ownTiming_ = {.durationPerCell = std::max(durationPerCell, 0.01f),
                .minDuration = shortest,
                .maxDuration = std::max(maxDuration, shortest)};
}

void BattleUnitMotion::SnapToOrigin() {
  KillActiveTween();
  Object().SetWorldPosition(restPlace_);
  Object().SetLocalRotation(0);
}

void BattleUnitMotion::KillActiveTween() {
  ++number_;
  motion_.Stop();
}

Routine BattleUnitMotion::PlayMoveMotion(std::vector<Vec2> path, int movedSteps) {
  if (path.size() < 2) co_return;
  const MoveTiming& timing = ownTiming_ ? *ownTiming_ : moveTiming;
  // With the default timing 2 cells take 0.16 s, while 5 would take 0.4 s and are held to 0.28 s.
  // No steps count as one.
  const float seconds = std::clamp(float(std::max(movedSteps, 1)) * std::max(timing.durationPerCell, 0.01f),
                                   timing.minDuration, std::max(timing.maxDuration, timing.minDuration));
  Walk(path, seconds);
  co_await Hold(seconds);
}

void BattleUnitMotion::Walk(const std::vector<Vec2>& path, float seconds) {
  KillActiveTween();
  if (!BattleShow::Watched()) return SnapToOrigin();
  std::vector<Motion> steps;
  for (size_t i = 1; i < path.size(); ++i)
    steps.push_back(Motions::Move(Object(), path[i], seconds / float(path.size() - 1)));
  // An interrupted blow may have left it tilted.
  motion_ = Motions::Together({Motions::Sequence(std::move(steps)), Motions::Rotate(Object(), 0, seconds)});
}

// Tilts into the direction of the blow.
static float Tilt(Vec2 direction, float angle) { return direction.x >= 0 ? -angle : angle; }

// A point at the unit's own position has no direction.
static Vec2 Direction(Vec2 offset, Vec2 otherwise) {
  return offset.Length() < 0.01f ? otherwise : offset.Normalized();
}

Routine BattleUnitMotion::PlayAttackMotion(Vec2 target) {
  const Vec2 direction = Direction(target - restPlace_, {1, 0});
  Swing(restPlace_ + direction * attackForwardDistance + Vec2{0, attackLift},
        Tilt(direction, attackTiltAngle), attackOutDuration, attackBackDuration);
  co_await Hold(attackOutDuration + attackBackDuration);
}

Routine BattleUnitMotion::PlayHitMotion(Vec2 attacker) {
  const Vec2 direction = Direction(restPlace_ - attacker, {-1, 0});
  Swing(restPlace_ + direction * hitBackDistance, Tilt(direction, hitTiltAngle), hitOutDuration,
        hitBackDuration);
  co_await Hold(hitOutDuration + hitBackDuration);
}

void BattleUnitMotion::Swing(Vec2 peak, float tilt, float outDuration, float backDuration) {
  KillActiveTween();
  // Unwatched, the body stays where it is, but the caller's Hold still takes the full time, so the
  // battle keeps the same timing.
  if (!BattleShow::Watched()) return;
  using namespace Motions;
  SceneObject& body = Object();
  const Motion out = Together({Move(body, peak, outDuration), Rotate(body, tilt, outDuration)});
  const Motion back = Together({Move(body, restPlace_, backDuration), Rotate(body, 0, backDuration)});
  motion_ = Sequence({out.With(Ease::OutQuad), back.With(Ease::InQuad)});
}

Routine BattleUnitMotion::Hold(float seconds) {
  // Read after the new motion has raised the counter. If it has changed by the end, motion_
  // belongs to a later motion, which must not be completed from here.
  const int number = number_;
  const double end = Clock::Now() + seconds - Clock::RoundingTolerance;
  while (number == number_ && Clock::Now() < end) co_await NextFrame();
  if (number == number_) motion_.Complete();
}
