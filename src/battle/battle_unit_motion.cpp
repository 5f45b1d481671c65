/*
 * Holds the method bodies of the unit motion, each passing its own qualified name to Unwritten.
 * Paths, targets and durations are not read, and no method calls another.
 */
#include "battle/battle_unit_motion.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

void BattleUnitMotion::ApplyMoveMotionConfig(const CharacterStatTemplateSO& characterTemplate) {
  Unwritten("BattleUnitMotion::ApplyMoveMotionConfig");
}
void BattleUnitMotion::SnapToRestPlace() { Unwritten("BattleUnitMotion::SnapToRestPlace"); }
void BattleUnitMotion::StopMotion() { Unwritten("BattleUnitMotion::StopMotion"); }
// An ordinary function that returns a Routine, not a coroutine: Unwritten runs as soon as it is
// called, before anything could wait on the result.
Routine BattleUnitMotion::PlayMoveMotion(std::vector<Vec2> path, int movedSteps) {
  Unwritten("BattleUnitMotion::PlayMoveMotion");
}
Routine BattleUnitMotion::PlayAttackMotion(Vec2 target) { Unwritten("BattleUnitMotion::PlayAttackMotion"); }
Routine BattleUnitMotion::PlayHitMotion(Vec2 attacker) { Unwritten("BattleUnitMotion::PlayHitMotion"); }
Routine BattleUnitMotion::Swing(Vec2 peak, float tilt, float outDuration, float backDuration) {
  Unwritten("BattleUnitMotion::Swing");
}
Routine BattleUnitMotion::Hold(float seconds) { Unwritten("BattleUnitMotion::Hold"); }
