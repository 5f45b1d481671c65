/*
 * Checks the moving pictures of a battle: shots, projectiles, hooks, impact tints and aiming
 * lines. They are more than decoration, since arrivals and completions are reported through
 * callbacks, so the tests measure when these come and how often. Shots and projectiles run both
 * watched and unwatched and must take the same time either way. Several tests also stop the battle
 * halfway and check what is left and which callbacks still come.
 */
#include <gtest/gtest.h>

#include "battle/onlookers.h"
#include "battle/show/battle_objects.h"
#include "battle/show/battle_shoot_view.h"
#include "battle/show/battle_show.h"
#include "battle/show/battle_temporary_objects.h"
#include "battle/show/hook_pull_skill_view.h"
#include "battle/show/pooled_impact_tint_controller.h"
#include "battle/show/skill_projectile_view.h"
#include "battle/units/battle_unit_motion.h"
#include "engine/draw/line.h"
#include "engine/draw/sprite.h"
#include "skills/modules/aim_line_module.h"

namespace {

void ExpectColor(Color found, Color expected) {
  EXPECT_NEAR(found.r, expected.r, 1e-4f);
  EXPECT_NEAR(found.g, expected.g, 1e-4f);
  EXPECT_NEAR(found.b, expected.b, 1e-4f);
  EXPECT_NEAR(found.a, expected.a, 1e-4f);
}

TEST(BattleShootView, ShotsTakeAsLongAsTheirWayAllows) {
  for (const bool watched : {true, false}) {
    Onlookers field;
    // An optional, so that the unwatched state can begin on a condition and still last until the
    // end of this round.
    std::optional<BattleShow::Unwatched> unseen;
    if (!watched) unseen.emplace();
    BattleShootView& view = *field.Ours().ShootView();
    // The middle case flies at 18 units a second: 1.8 takes 0.1 s. At that speed 0.5 would take
    // 0.028 s and is raised to 0.04, and 9 would take 0.5 s and is cut to 0.18.
    const struct { float distance, seconds; } cases[] = {{0, 0.04f}, {0.5f, 0.04f}, {1.8f, 0.1f}, {9, 0.18f}};
    for (const auto& c : cases) {
      const RoutineHandle shot = view.StartRoutine(view.PlayShot(view.GetShotOrigin() + Vec2{c.distance, 0}));
      // Unwatched, the shot makes no temporary object but keeps its duration.
      EXPECT_EQ(BattleTemporaryObjectRegistry::Count(), watched ? 1 : 0);
      EXPECT_NEAR(field.SecondsUntil([&] { return !shot.Running(); }), c.seconds, 0.011f);
      field.scene.Run(0.2f, 0.01f);
      EXPECT_EQ(BattleTemporaryObjectRegistry::Count(), 0);
    }
  }
}

TEST(SkillProjectile, ArrivesOnceAfterItsDelayAndFlight) {
  for (const bool watched : {true, false}) {
    // The flight time has a lower end of 0.12 s for no distance at all, and the delay is added on
    // top: 0.2 and 0.3 make 0.5.
    const struct {
      float distance, delay, seconds;
    } cases[] = {{20, 0, 0.45f}, {3, 0, 0.3f}, {0, 0, 0.12f}, {3, 0.2f, 0.5f}};
    for (const auto& c : cases) {
      Onlookers field;
      std::optional<BattleShow::Unwatched> unseen;
      if (!watched) unseen.emplace();
      SkillProjectileStyleSO style;
      int arrivals = 0;
      SkillProjectileView::Spawn(
          &style, {}, {c.distance, 0}, [&] { ++arrivals; }, c.delay);
      EXPECT_NEAR(field.SecondsUntil([&] { return arrivals > 0; }), c.seconds, 0.021f);
      // Time enough for a second arrival, if there were one, to be counted.
      field.scene.Run(0.5f, 0.01f);
      EXPECT_EQ(arrivals, 1);
      EXPECT_EQ(BattleTemporaryObjectRegistry::Count(), 0);
    }
  }
}

TEST(SkillProjectile, TheEndOfABattleTakesItAway) {
  Onlookers field;
  SkillProjectileStyleSO style;
  bool arrived = false;
  SkillProjectileView::Spawn(&style, {}, {3, 0}, [&] { arrived = true; });
  SkillProjectileView::SpawnImpactVisual(&style, {});
  EXPECT_EQ(SkillProjectileView::Spawn(nullptr, {}, {}), nullptr);
  // Stopped before the flight of 0.3 s is over, so the arrival must never be reported, not even in
  // the second that follows.
  field.battle.StopBattle();
  field.scene.Run(1);
  EXPECT_FALSE(arrived);
  EXPECT_TRUE(field.Seen<SkillProjectileView>().empty());
}

TEST(HookPull, TheTargetEndsOnTheCellItHoldsThen) {
  Onlookers field;
  CharacterBase& target = field.Theirs();
  int completions = 0;
  HookPullSkillView::Play(&field.Ours(), &target, {}, [&] { ++completions; });
  field.scene.Run(0.4f, 0.01f);  // it is on its way
  // The target gets another cell while it is being pulled. It has to end there and not on the cell
  // it held when the pull began, or picture and grid would disagree.
  field.battle.grid.MoveUnitToGridPosition(*field.Unit(BattleSide::Enemy), {3, 1}, false);
  EXPECT_GT(field.SecondsUntil([&] { return completions > 0; }), 0.1f);
  EXPECT_EQ(target.Object().WorldPosition(), field.battle.GetWorldPositionForGridPosition({3, 1}));

  // Cut off, and without anybody to pull.
  HookPullSkillView::Play(&field.Ours(), &target, {}, [&] { ++completions; });
  // Too short for the pull to finish. Unlike a projectile, a pull that is cut off still reports
  // its completion, and does so once.
  field.scene.Run(0.1f);
  field.battle.StopBattle();
  field.scene.Run(1);
  EXPECT_EQ(completions, 2);
  // Without a caster no view is made, but the callback comes at once, so whoever waits for it is
  // not left waiting.
  EXPECT_EQ(HookPullSkillView::Play(nullptr, &target, {}, [&] { ++completions; }), nullptr);
  EXPECT_EQ(completions, 3);
}

TEST(PooledImpactTint, TintsNeverAddUp) {
  const Color red{1, 0, 0, 1}, blue{0, 0, 1, 1}, grey{0.5f, 0.5f, 0.5f, 0.8f};
  ExpectColor(PooledImpactTintController::RetintColor(grey, red), {0.575f, 0.08625f, 0.08625f, 0.8f});
  // White leaves the colour as it is, and the alphas are multiplied: 0.8 times 0.5 is 0.4. A tint
  // with zero alpha comes back unchanged, as the next check shows.
  ExpectColor(PooledImpactTintController::RetintColor(grey, Color::White.WithAlpha(0.5f)),
              grey.WithAlpha(0.4f));
  ExpectColor(PooledImpactTintController::RetintColor(grey, red.WithAlpha(0)), red.WithAlpha(0));

  Scene scene;
  SceneObject& effect = scene.Root().AddChild("Effect");
  auto& sprite = effect.AddChild("Spark").Add<Sprite>({.tint = grey});
  auto& smoke = effect.AddChild("Smoke").Add<Particles>();
  smoke.look.startColor.color = grey;
  auto& tint = effect.Add<PooledImpactTintController>();
  tint.ApplyTint(red);
  // The second tint has to start from the original grey. If it started from the red result, a
  // pooled effect would drift further from its colour with each use.
  tint.ApplyTint(blue);
  ExpectColor(sprite.Look().tint, PooledImpactTintController::RetintColor(grey, blue));
  ExpectColor(smoke.look.startColor.color, sprite.Look().tint);
}

TEST(AimLine, ShowsDuringTheWindupWhileBothLive) {
  Onlookers field;
  const AimLineModuleSO module;
  // Made by hand without a skill, so the test calls the module's hooks itself in the order a cast
  // would.
  SkillContext context(nullptr, {}, field.Ours().Runtime(), field.Theirs().Runtime());
  auto lines = [&] { return field.Seen<Line>().size(); };
  module.OnWindup(context);
  field.scene.Step();
  EXPECT_EQ(lines(), 1u);
  module.OnCast(context);
  module.OnRecover(context);
  EXPECT_EQ(lines(), 0u);

  module.OnWindup(context);
  // The target dies in the middle of the windup, and the line goes with the next step although no
  // hook has ended it.
  field.Theirs().TakeDamage({.baseDamage = 1000, .type = DamageType::True});
  field.scene.Step();
  EXPECT_EQ(lines(), 0u);
  // The interruption may still come when the line is already gone.
  module.OnInterrupted(context);
}

}  // namespace
