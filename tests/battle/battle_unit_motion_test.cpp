/*
 * Measures how long a unit's motions last and where they leave its body. Motions are routines that
 * the test starts on the component and carries forward by stepping the scene. A rest place set
 * beforehand is where the body has to end up, whichever motion interrupts another.
 */
#include "battle/units/battle_unit_motion.h"

#include <gtest/gtest.h>

#include "battle/show/battle_show.h"
#include "characters/people.h"
#include "engine/core/clock.h"
#include "engine/core/scene.h"

namespace {

struct MotionTest : testing::Test {
  // Steps by 0.01 s until the routine has ended, so a result can be late by about one step; the
  // tolerance of 0.011 allows for that.
  float Measure(Routine routine) {
    const double start = Clock::Now();
    const RoutineHandle handle = motion.StartRoutine(std::move(routine));
    while (handle.Running()) scene.Step(0.01f);
    return float(Clock::Now() - start);
  }

  Scene scene;
  SceneObject& body = scene.Root().AddChild("Unit", {1, 1});
  BattleUnitMotion& motion = body.Add<BattleUnitMotion>();
};

TEST_F(MotionTest, AWalkLastsByItsSteps) {
  CharacterStatTemplateSO sprinter = PlainPerson("A"), plain = PlainPerson("B");
  sprinter.overrideMoveMotion = true;
  sprinter.moveDurationPerCell = 0;
  sprinter.minMoveDuration = 0.05f;
  // The maximum lies below the minimum on purpose of the case: the minimum of 0.05 s wins.
  sprinter.maxMoveDuration = 0.02f;
  const struct {
    const CharacterStatTemplateSO* who;
    int steps;
    float seconds;
  } cases[] = {
      {&plain, 1, 0.08f}, {&plain, 2, 0.16f}, {&plain, 5, 0.28f}, {&sprinter, 5, 0.05f}, {&plain, 1, 0.08f}};
  // Steps set the duration, not the path, which is the same throughout. At 0.08 s each, five would
  // take 0.4 s but are held to 0.28 s. The plain unit comes again at the end to show that the
  // sprinter's settings do not linger.
  for (const auto& c : cases) {
    motion.ApplyMoveMotionConfig(*c.who);
    EXPECT_NEAR(Measure(motion.PlayMoveMotion({{1, 1}, {2, 1}, {2, 2}}, c.steps)), c.seconds, 0.011f);
  }
}

// A unit struck on its walk recoils, but ends on its cell. Watched or unwatched, it takes
// as long.
TEST_F(MotionTest, EveryMotionEndsAtTheRestPlace) {
  float times[2];
  for (const bool seen : {true, false}) {
    // The guard marks the show as unwatched for as long as it lives, here one pass of the loop.
    std::optional<BattleShow::Unwatched> unseen;
    if (!seen) unseen.emplace();
    motion.SetRestPlace({1, 1});
    motion.SnapToOrigin();
    motion.SetRestPlace({3, 1});
    motion.StartRoutine(motion.PlayMoveMotion({{1, 1}, {3, 1}}, 3));
    // Leaves the walk unfinished, so the hit below interrupts it halfway.
    scene.Step(0.05f);
    times[seen] = Measure(motion.PlayHitMotion({5, 1}));
    scene.Step();
    EXPECT_FLOAT_EQ(body.WorldPosition().x, 3);
    EXPECT_FLOAT_EQ(body.WorldRotation(), 0);
  }
  EXPECT_FLOAT_EQ(times[0], times[1]);
}

TEST_F(MotionTest, LungesReachTowardsTheTargetAndTilt) {
  const struct {
    Vec2 target;
    float x, tilt;
  } cases[] = {{{9, 1}, 1.35f, -8}, {{-9, 1}, 0.65f, 8}, {{1, 1}, 1.35f, -8}};
  // The body reaches 0.35 towards the target and tilts to the same side. A target on the unit's
  // own place gives no direction, and the lunge goes right.
  for (const auto& c : cases) {
    motion.StartRoutine(motion.PlayAttackMotion(c.target));
    scene.Run(0.12f, 0.01f);
    EXPECT_NEAR(body.WorldPosition().x, c.x, 0.02f);
    EXPECT_NEAR(body.WorldRotation(), c.tilt, 0.5f);
    motion.SnapToOrigin();
    EXPECT_EQ(body.WorldPosition(), (Vec2{1, 1}));
  }
}

}  // namespace
