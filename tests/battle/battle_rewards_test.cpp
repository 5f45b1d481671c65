/*
 * Checks what a won battle gives: experience for the player's team and recovery from the
 * collection. Fighters builds the two sides without a battle, and the tests kill units by hand
 * before asking BattleRewards. Collection replaces the game's collection with values that a test
 * can change at any time. It takes effect simply by existing, so the experience test asks once
 * before creating it.
 */
#include "battle/battle_rewards.h"

#include <gtest/gtest.h>

#include "battle/arena.h"
#include "support/fake_collection.h"

namespace {

struct Collection : FakeCollection {
  float BattleExpPercent() const override { return exp; }
  float BattleVictoryHealthRestorePercent() const override { return health; }
  float BattleVictoryManaRestorePercent() const override { return mana; }
  float exp = 0, health = 0, mana = 0;
};

struct Fighters {
  // The level is part of the name, so results can be told apart by name. The returned reference
  // points into the list; copy the pointer to keep it beyond another call.
  const BattleUnitPtr& Add(BattleSide side, int level, bool isSummon = false) {
    units.Add(BattleUnitRuntime::Create(CharacterRuntime::Create(&who, "L" + std::to_string(level), level),
                                        side, {}, nullptr, isSummon));
    return units.all.back();
  }
  static void Kill(const BattleUnitPtr& unit) {
    unit->character->TakeDamage({.baseDamage = 1e6f, .type = DamageType::True});
  }
  // Shared by all the fighters, which hold its address, so it is declared before the units and
  // outlives them.
  CharacterStatTemplateSO who = PlainPerson("A");
  BattleUnits units;
};

// Only the fallen level 7 enemy pays, 120 in all. Levels 4, 6 and 9 share it 9 : 7 : 4, which is
// 54, 42 and 24, so lower levels get more. The dead member's part is worked out but not handed on
// to the others.
TEST(BattleRewards, ShareExperienceByLevelAndNeed) {
  Fighters fighters;
  fighters.who.enemyRewardExp = 120;
  fighters.Add(BattleSide::Player, 4);
  fighters.Add(BattleSide::Player, 6);
  Fighters::Kill(fighters.Add(BattleSide::Player, 9));
  fighters.Add(BattleSide::Player, 50, true);
  Fighters::Kill(fighters.Add(BattleSide::Enemy, 7));
  Fighters::Kill(fighters.Add(BattleSide::Enemy, 50, true));

  const BattleSettings settings;
  std::string told;
  for (const BattleExpRewardInfo& reward :
       BattleRewards(settings).TryGrantBattleExpToPlayerTeam(fighters.units))
    told += fmt::format("{}+{} ", reward.characterName, reward.grantedExp);
  EXPECT_EQ(told, "L4+54 L6+42 ") << "summons neither give nor take; the fallen one's 24 are lost";
  EXPECT_EQ(fighters.units.player[0]->character->CurrentExperience(), 54);
  EXPECT_EQ(fighters.units.player[2]->character->CurrentExperience(), 0);
}

TEST(BattleRewards, AMemberAtTheLevelCapIsNotListed) {
  Fighters fighters;
  fighters.Add(BattleSide::Player, 1);
  // Level 999 is beyond the cap and must come out as the highest level; otherwise the test would
  // show nothing about capped members.
  ASSERT_TRUE(fighters.Add(BattleSide::Player, 999)->character->IsMaxLevel());
  const BattleSettings settings;
  const auto rewards = BattleRewards(settings).DistributeExpByLevelWeight(100, fighters.units);
  ASSERT_EQ(rewards.size(), 1u);
  EXPECT_EQ(rewards[0].characterName, "L1");
  EXPECT_LT(rewards[0].grantedExp, 100) << "the capped member's share is lost";
}

TEST(BattleRewards, TheCollectionAddsToExperience) {
  EXPECT_EQ(BattleRewards::ApplyCollectionBattleExpBonus(50), 50);
  Collection collection;
  collection.exp = 0.25f;
  // 62.5 becomes 62 and 37.5 becomes 38: halves are rounded to the even number.
  EXPECT_EQ(BattleRewards::ApplyCollectionBattleExpBonus(50), 62);
  EXPECT_EQ(BattleRewards::ApplyCollectionBattleExpBonus(30), 38);
  // A factor of 1 - 2 would turn the reward negative, so the result stops at 0.
  collection.exp = -2;
  EXPECT_EQ(BattleRewards::ApplyCollectionBattleExpBonus(30), 0);
}

// A fifth of the maximum of 100 is added to 50, not a fifth of what is left. Mana stays at 0
// because its percentage is 0.
TEST(BattleRewards, TheCollectionRestoresTheLiving) {
  Fighters fighters;
  const CharacterPtr hurt = fighters.Add(BattleSide::Player, 1)->character;
  const BattleUnitPtr fallen = fighters.Add(BattleSide::Player, 1);
  hurt->Stats().currentHealth = 50;
  hurt->Stats().currentMana = 0;
  Fighters::Kill(fallen);
  Collection collection;
  collection.health = 0.2f;
  // Null entries are skipped, and the dead get nothing: recovery mustn't bring anybody back to
  // life.
  BattleRewards::ApplyCollectionRecovery({hurt, nullptr, fallen->character});
  EXPECT_FLOAT_EQ(hurt->Stats().currentHealth, 70);
  EXPECT_EQ(hurt->Stats().currentMana, 0);
  EXPECT_FALSE(fallen->character->IsAlive());
  EXPECT_EQ(fallen->character->Stats().currentHealth, 0);
}

}  // namespace
