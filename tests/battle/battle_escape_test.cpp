/*
 * Checks the chance to flee and the life of an escape attempt within a running battle. The first
 * test asks BattleEscape for chances directly. The others go through BattleManager in an Arena,
 * where time passes only when the scene runs and scripted random numbers decide the roll. An
 * attempt is turned down before any roll when no battle runs, when escaping is disabled or while
 * the cooldown lasts.
 */
#include "battle/battle_escape.h"

#include <gtest/gtest.h>

#include "battle/arena.h"

namespace {

// Even teams have 0.5, and 2 against 1 gives 0.6. One failure adds 0.2, but three give 0.9 and not
// 1.1, so the chance is capped. A negative number of failures counts as none, and two empty teams
// count as even.
TEST(BattleEscape, IsEasierForTheStrongerAndAfterEachFailure) {
  const CharacterStatTemplateSO who = PlainPerson("A");
  auto team = [&](int size) {
    CharacterList members;
    for (int i = 0; i < size; ++i) members.push_back(CharacterRuntime::Create(&who));
    return members;
  };
  CharacterList hurt = team(1);
  hurt[0]->SetRecoveryState(CharacterRecoveryState::SeriouslyInjured);  // counts for nothing
  const struct {
    CharacterList players, enemies;
    int failedAttempts;
    float chance;
  } cases[] = {
      {team(1), team(1), 0, 0.5f}, {team(2), team(1), 0, 0.6f},
      {team(1), team(2), 0, 0.4f}, {hurt, team(1), 0, 0.3f},
      {{}, {}, 0, 0.5f},           {team(1), team(1), 1, 0.7f},
      {team(1), team(1), 3, 0.9f}, {team(1), team(1), -5, 0.5f},
  };
  const BattleSettings settings;
  const BattleEscape escape(settings);
  for (const auto& c : cases)
    EXPECT_FLOAT_EQ(escape.GetPreBattleEscapeChance(c.players, c.enemies, c.failedAttempts), c.chance)
        << c.players.size() << " against " << c.enemies.size() << " after " << c.failedAttempts;
}

// The steps build on each other: the opening cooldown, a failed roll, a disabled escape and at
// last a success, all in one battle.
TEST(BattleEscape, IsTriedAgainAndAgainUntilItSucceeds) {
  Arena arena;
  BattleManager& battle = arena.battle;
  bool escaped = false;
  const Subscription listening = battle.OnBattleEscaped.Subscribe([&] { escaped = true; });
  EXPECT_EQ(battle.TryEscapeBattle().status, BattleEscapeAttemptStatus::BattleNotRunning);
  ASSERT_TRUE(arena.Start({arena.Hero("A")}, {arena.Hero("B")}));

  BattleEscapeAttemptResult attempt = battle.TryEscapeBattle();
  EXPECT_EQ(attempt.status, BattleEscapeAttemptStatus::Cooldown);
  EXPECT_FLOAT_EQ(attempt.cooldownRemaining, 2);
  // Slightly more than the 2 seconds of cooldown, so that the next attempt gets as far as the
  // roll.
  arena.scene.Run(2.1f);
  {
    // A roll of 1 fails against a chance of 0.5, while the 0 further down succeeds. Each script
    // lives in its own block so that it covers a single attempt.
    Random::Script unlucky({1});
    attempt = battle.TryEscapeBattle();
  }
  EXPECT_EQ(attempt.status, BattleEscapeAttemptStatus::Failed);
  EXPECT_FLOAT_EQ(attempt.escapeChance, 0.7f) << "that of the next attempt";
  EXPECT_FALSE(battle.CanAttemptEscape());

  battle.SetRuntimeEscapeCooldownRefreshRateMultiplier(0.05f);  // no slower than a tenth
  // 2 seconds at a tenth of the speed make 20; a rate of 0.05 taken as it is would make 40.
  EXPECT_FLOAT_EQ(battle.escape.GetEffectiveEscapeFailCooldownSeconds(), 20);
  // The slower rate doesn't stretch the cooldown that already runs: after these 2.1 seconds the
  // attempt below succeeds.
  arena.scene.Run(2.1f);
  battle.SetEscapeAllowedForCurrentBattle(false);
  EXPECT_EQ(battle.TryEscapeBattle().status, BattleEscapeAttemptStatus::Disabled);
  battle.SetEscapeAllowedForCurrentBattle(true);
  {
    Random::Script lucky({0});
    EXPECT_EQ(battle.TryEscapeBattle().status, BattleEscapeAttemptStatus::Success);
  }
  // After a success the battle counts as over for further attempts at once, but the scene must
  // still run a little before the event is checked.
  EXPECT_EQ(battle.TryEscapeBattle().status, BattleEscapeAttemptStatus::BattleNotRunning);
  arena.scene.Run(0.1f);
  EXPECT_TRUE(escaped);
  EXPECT_TRUE(battle.LastBattleEnemyResourceSnapshots().empty());
  EXPECT_EQ(battle.LastBattleDamageStatistics().characterStatistics.size(), 2u);
}

// The cooldown has passed and the roll would succeed, so only the enemy's death can be what turns
// the attempt down. No frame runs between the two.
TEST(BattleEscape, ComesTooLateWhenTheLastEnemyHasFallen) {
  Arena arena;
  ASSERT_TRUE(arena.Start({arena.Hero("A")}, {arena.Hero("B")}));
  arena.scene.Run(2.1f);
  arena.Unit(BattleSide::Enemy)->character->ReceiveDamage({.baseDamage = 1e6f, .type = DamageType::True});
  Random::Script lucky({0});
  EXPECT_EQ(arena.battle.TryEscapeBattle().status, BattleEscapeAttemptStatus::BattleNotRunning);
  EXPECT_EQ(arena.RunToTheEnd(), BattleOutcome::PlayerWin);
}

}  // namespace
