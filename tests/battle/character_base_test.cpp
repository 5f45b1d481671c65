/*
 * Checks that a character's model and the scene body showing it stay in step through death,
 * revival, rebinding and ticking. The fixture stands one hero in an arena; the tests then act on
 * the model or on its body and let the scene run, because dissolving and state timers advance with
 * scene time. What the model reports is compared with what its unit and body report.
 */
#include "battle/units/character_base.h"

#include <gtest/gtest.h>

#include "battle/arena.h"
#include "battle/units/enemy_character.h"
#include "engine/draw/sprite.h"

namespace {

const DamageInfo Deadly{.baseDamage = 1e6f, .type = DamageType::True};

struct CharacterBaseTest : testing::Test {
  const Log::Capture quiet;
  Arena arena;
  // Initialised in declaration order: the hero needs the arena, the unit needs the hero, and the
  // body is reached through the unit. With 1000 health, shares of it are easy to read, such as 0.3
  // for 300.
  CharacterPtr hero = arena.Hero("A", [](auto& who) { who.baseMaxHealth = 1000; });
  BattleUnitPtr unit = arena.Stand(hero);
  CharacterBase& body = *unit->body;
};

TEST_F(CharacterBaseTest, ADeadUnitHoldsItsCellUntilItHasDissolved) {
  const struct {
    const char* about;
    std::function<void(const CharacterPtr&)> kill;
  } cases[] = {
      {"a hit", [](const CharacterPtr& who) { who->ReceiveDamage(Deadly); }},
      {"a hit past the body, told at once",
       [](const CharacterPtr& who) {
         who->TakeDamage(Deadly);
         who->ShowDeathIfMissed();
       }},
      {"a hit within a hit",
       [](const CharacterPtr& who) {
         // The one-point hit sets off the deadly one from its own handler, so death comes while
         // the outer hit is still being resolved.
         const Subscription reflection =
             who->DamageResolved.Subscribe([&](auto&&...) { who->ReceiveDamage(Deadly); });
         who->ReceiveDamage({.baseDamage = 1, .type = DamageType::True});
       }},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.about);
    const CharacterPtr victim = arena.Hero("B");
    const BattleUnitPtr fallen = arena.Stand(victim);
    victim->Activate();
    c.kill(victim);
    // Death itself takes effect at once. Only the cell is kept, until the dissolve has run its
    // course within the 0.6 s.
    EXPECT_FALSE(fallen->IsAlive());
    EXPECT_FALSE(victim->IsActive());
    EXPECT_TRUE(fallen->BlocksCell());
    arena.scene.Run(0.6f);
    EXPECT_FALSE(fallen->BlocksCell());
  }
}

TEST_F(CharacterBaseTest, AUnitWaitingForAReviveStaysVisibleAndHoldsItsCell) {
  // Five seconds outlast the one second run below, so the wait is still on when the cell and the
  // sprite are checked.
  hero->AddTimedState(TimedState::PendingRevive, 5);
  hero->ReceiveDamage(Deadly);
  arena.scene.Run(1);
  EXPECT_TRUE(unit->BlocksCell());
  EXPECT_TRUE(body.BodySprite()->Visible());
  const Color grey = body.BodySprite()->Look().tint;
  EXPECT_LT(grey.r, 1);

  // A share of zero is refused and leaves the unit dead. The next call brings back 0.3 of 1000,
  // which is 300 health, and the last one is refused because the unit already lives.
  EXPECT_FALSE(body.TryReviveInBattle(0, {}));
  EXPECT_TRUE(body.TryReviveInBattle(0.3f, {}));
  EXPECT_TRUE(unit->IsAlive());
  EXPECT_FLOAT_EQ(hero->Stats().currentHealth, 300);
  EXPECT_EQ(body.BodySprite()->Look().tint, Color::White);
  EXPECT_NEAR(unit->nextActionReadyTime, Clock::Now() + 0.1, 1e-5);
  EXPECT_FALSE(body.TryReviveInBattle(0.3f, {}));
}

// Pooled bodies show one character after the other.
TEST_F(CharacterBaseTest, AModelKnowsOnlyTheBodyThatShowsItNow) {
  const CharacterPtr next = arena.Hero("B");
  body.BindRuntime(next);
  EXPECT_EQ(hero->OwnerCharacter(), nullptr);
  EXPECT_EQ(next->OwnerCharacter(), &body);

  // The first body still refers to this model when it lets go, but the model has moved on, so that
  // release must not clear its new owner.
  CharacterBase& other = *arena.Stand(next)->body;
  body.ReleaseRuntime();
  EXPECT_EQ(next->OwnerCharacter(), &other);
  // A session and an active body give the release something to end.
  next->BeginBattleSession();
  other.Activate();
  other.ReleaseRuntime();
  EXPECT_FALSE(next->IsInBattleSession());
  EXPECT_FALSE(next->IsActive());
  EXPECT_EQ(next->OwnerCharacter(), nullptr);
  EXPECT_FLOAT_EQ(other.TakeDamage(Deadly).finalDamage, 0);

  other.BindRuntime(next);
  other.Object().Destroy();
  arena.scene.Step();
  EXPECT_EQ(next->OwnerCharacter(), nullptr);
}

TEST_F(CharacterBaseTest, TicksItsCharacterWhileItLives) {
  // After 0.3 s of 0.5 s about 0.2 s remain. Another 0.3 s would use them up if the dead hero were
  // still ticked, so a stun that lasts shows that ticking stopped.
  hero->AddTimedState(TimedState::Stunned, 0.5f);
  arena.scene.Run(0.3f);
  EXPECT_NEAR(hero->GetTimedStateRemaining(TimedState::Stunned), 0.2f, 0.02f);
  hero->ReceiveDamage(Deadly);
  arena.scene.Run(0.3f);
  EXPECT_TRUE(hero->IsStunned());
}

TEST_F(CharacterBaseTest, AnEnemyOffTheGridStaysNearHomeAndStopsAtItsTarget) {
  SceneObject& object = arena.scene.Root().AddChild("Stray", {20, 0});
  auto& stray = object.Add<EnemyCharacter>();
  stray.BindRuntime(arena.Hero("B"));
  arena.scene.Step();
  for (int frame = 0; frame < 200; ++frame) {
    arena.scene.Step();
    stray.Patrol();
    ASSERT_LE(Distance(object.WorldPosition(), {20, 0}), stray.patrolRadius);
  }
  EXPECT_NE(object.WorldPosition(), Vec2(20, 0));

  stray.AggroTo(arena.scene.Root().AddChild("Prey", {24, 1}));
  // Far more calls than the way needs: the surplus would show a unit that overshoots its target or
  // swings about it.
  for (int frame = 0; frame < 600; ++frame) stray.MoveTowardsTarget();
  EXPECT_NEAR(Distance(object.WorldPosition(), {24, 1}), 0, 1e-4);
}

}  // namespace
