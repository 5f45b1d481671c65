#pragma once
#include <optional>
#include <vector>

#include "engine/anim/motion.h"
#include "engine/core/object.h"

struct CharacterStatTemplateSO;

// Walks, lunges and recoils. A unit's rest place is always that of its cell, whatever moves its body: every
// motion ends there, and a new one interrupts the last from where the body is. The routines last as long
// in an unwatched battle.
class BattleUnitMotion : public Component {
 public:
  struct MoveTiming {
    float durationPerCell = 0.08f, minDuration = 0.08f, maxDuration = 0.28f;
  } moveTiming;  // used unless the character has its own
  float attackForwardDistance = 0.35f, attackLift = 0.06f, attackTiltAngle = 8;
  float attackOutDuration = 0.12f, attackBackDuration = 0.14f;
  float hitBackDistance = 0.25f, hitTiltAngle = 12;
  float hitOutDuration = 0.08f, hitBackDuration = 0.12f;

  void ApplyMoveMotionConfig(const CharacterStatTemplateSO& characterTemplate);
  void ConfigureMoveMotion(float durationPerCell, float minDuration, float maxDuration);
  void RestoreDefaultMoveMotion() { ownTiming_.reset(); }

  Vec2 RestPlace() const { return restPlace_; }
  void SetRestPlace(Vec2 world) { restPlace_ = world; }
  void SetOriginFromCurrent() { SetRestPlace(Object().WorldPosition()); }
  void SnapToOrigin();     // stops the running motion
  void KillActiveTween();  // leaves the body where it is

  Routine PlayMoveMotion(std::vector<Vec2> path, int movedSteps);
  Routine PlayAttackMotion(Vec2 target);
  Routine PlayHitMotion(Vec2 attacker);

 private:
  void OnCreate() override { SetOriginFromCurrent(); }
  void OnDisable() override { KillActiveTween(); }
  void Walk(const std::vector<Vec2>& path, float seconds);
  // Out to the peak and back to the rest place.
  void Swing(Vec2 peak, float tilt, float outDuration, float backDuration);
  Routine Hold(float seconds);  // until then, or until another motion begins

  Vec2 restPlace_;
  std::optional<MoveTiming> ownTiming_;
  Motion motion_;
  int number_ = 0;  // of the present motion
};
