/*
 * Checks where summoned units appear, how they are counted and when a map's starting damage
 * reaches them. The fixture starts a battle with one hero at (2, 2) and one enemy at (5, 4), and
 * the tests add summons until the cells they expect are taken. A summon that cannot be placed
 * comes back as null, which the tests also use to end a loop.
 */
#include "battle/battle_summons.h"

#include <gtest/gtest.h>

#include "battle/arena.h"

namespace {

// A hero in the middle of its half; no unit moves.
struct BattleSummonsTest : testing::Test {
  BattleSummonsTest() { EXPECT_TRUE(arena.Start({arena.Hero("A")}, {arena.Hero("B")}, {{2, 2}}, {{5, 4}})); }
  BattleUnitPtr Summon(BattleSide side = BattleSide::Player) {
    return arena.battle.TryAddSummonUnit(arena.Hero("S"), side, "A", arena.Unit(side));
  }
  Arena arena;
};

TEST_F(BattleSummonsTest, StandBeforeTheirOwner) {
  std::vector<Vec2Int> cells;
  while (const BattleUnitPtr unit = Summon()) cells.push_back(unit->GridPosition());
  ASSERT_EQ(cells.size(), 14u) << "all that is free ahead: three columns of five but for the enemy's cell";
  cells.resize(9);
  // Steps from the owner at (2, 2) run 1, 2, 2, 2, 3, 3, 3, 3, 4. Among equals the smaller row
  // offset goes first, then the higher row.
  const std::vector<Vec2Int> expected{{3, 2}, {4, 2}, {3, 3}, {3, 1}, {4, 3}, {4, 1}, {3, 4}, {3, 0}, {4, 4}};
  EXPECT_EQ(cells, expected);
  EXPECT_EQ(arena.battle.CountLivingSummons(BattleSide::Player, "A"), 14);
  // The newest summon is at the end of the list. Dead ones leave the count, which needs both the
  // side and the owner's id to match.
  arena.battle.units.player.back()->character->TakeDamage(1e6f);
  EXPECT_EQ(arena.battle.CountLivingSummons(BattleSide::Player, "A"), 13);
  EXPECT_EQ(arena.battle.CountLivingSummons(BattleSide::Player, ""), 0);
  EXPECT_EQ(arena.battle.CountLivingSummons(BattleSide::Enemy, "A"), 0);
}

TEST_F(BattleSummonsTest, SpawnAroundADeadUnit) {
  auto crawl = [&] {
    return arena.battle.TryAddSummonUnitNearGridPosition(arena.Hero("S"), BattleSide::Enemy, "B", {5, 1}, {},
                                                         1, arena.Unit(BattleSide::Enemy), 2);
  };
  // The cells directly beside (5, 1) fill up in this order; the fourth call finds them taken.
  for (Vec2Int cell : {Vec2Int{4, 1}, {5, 2}, {5, 0}}) {
    const BattleUnitPtr unit = crawl();
    ASSERT_NE(unit, nullptr);
    EXPECT_EQ(unit->GridPosition(), cell);
    EXPECT_GE(unit->nextActionReadyTime, Clock::Now() + 0.43) << "it must land first";
  }
  const BattleUnitPtr fallback = crawl();
  ASSERT_NE(fallback, nullptr);
  EXPECT_EQ(fallback->GridPosition(), (Vec2Int{4, 4})) << "beside the enemy that is left";
}

TEST_F(BattleSummonsTest, TakeTheMapsDamageOnlyWhenItIsMeantForThem) {
  BattleStartDamage hazard{.maxHealthPercent = 0.25f, .type = DamageType::True};
  arena.battle.SetActiveMapActionRule(hazard);
  EXPECT_EQ(Summon()->character->Stats().currentHealth, 100);
  hazard.hitsSummons = true;
  arena.battle.SetActiveMapActionRule(hazard);
  // The rule takes a quarter of the maximum of 100. Even with the flag set, the enemy's summon
  // below keeps its full health.
  EXPECT_EQ(Summon()->character->Stats().currentHealth, 75);
  EXPECT_EQ(Summon(BattleSide::Enemy)->character->Stats().currentHealth, 100);
}

TEST(BattleSummons, NeedABattle) {
  Arena arena;
  EXPECT_EQ(arena.battle.TryAddSummonUnit(arena.Hero("S"), BattleSide::Player, "A"), nullptr);
}

}  // namespace
