/*
 * Checks which cells units get at the start of a battle. Enemies are placed in a column by class
 * and rank and in a row by a hash of their id. A side may use only its own half, and saved
 * formations are followed only within it. The set of occupied cells is handed from call to call,
 * so the order in which units are placed decides who gets a contested cell.
 */
#include "battle/battle_placement.h"

#include <gtest/gtest.h>

#include "battle/arena.h"

namespace {

using Cells = std::vector<Vec2Int>;

// Places a wave of enemies with the same id, one index after the other. They share one set of
// occupied cells, which starts empty for each wave.
Cells Enemies(const BattleSettings& settings, CharacterClass classId, EnemyRank rank, int count) {
  const BattlePlacement placement(settings);
  BattlePlacement::Cells occupied;
  Cells cells;
  for (int i = 0; i < count; ++i)
    cells.push_back(placement.GetDefaultEnemyGridPosition("E703", classId, rank, i, occupied));
  return cells;
}

// With enemies starting in column 5, snipers stand at the back, guards in front in column 3.
// Assault and None share column 4 but spill in opposite directions: the sixth goes to 3 or to 5.
TEST(BattlePlacement, ClassAndRankChooseTheLane) {
  using enum CharacterClass;
  using enum EnemyRank;
  const struct {
    CharacterClass classId;
    EnemyRank rank;
    Cells cells;
  } cases[] = {
      {Sniper, Normal, {{5, 2}, {5, 0}, {5, 4}, {5, 1}, {5, 3}, {4, 2}}},  // a full lane spills into the next
      {Sniper, Boss, {{4, 2}}},
      {Doctor, Elite, {{5, 2}}},
      {Guard, Normal, {{3, 2}}},
      {Assault, Normal, {{4, 2}, {4, 0}, {4, 4}, {4, 1}, {4, 3}, {3, 2}}},
      {None, Normal, {{4, 2}, {4, 0}, {4, 4}, {4, 1}, {4, 3}, {5, 2}}},
  };
  // The length of the expected list also sets how many enemies are placed.
  for (const auto& c : cases)
    EXPECT_EQ(Enemies({}, c.classId, c.rank, int(c.cells.size())), c.cells)
        << NameOf(c.classId) << " " << NameOf(c.rank);

  // With the sides swapped the lanes are mirrored: column 5 becomes 0 and column 3 becomes 2.
  BattleSettings mirrored;
  mirrored.playerStartColumn = 5;
  mirrored.enemyStartColumn = 0;
  EXPECT_EQ(Enemies(mirrored, Sniper, Normal, 1), (Cells{{0, 2}}));
  EXPECT_EQ(Enemies(mirrored, Guard, Normal, 1), (Cells{{2, 2}}));
}

// The scores wrap in 32 bits: old encounters keep their look.
TEST(BattlePlacement, RowsFollowAStableHash) {
  // Starting at 23, each character gives hash * 31 + code: 782, 24297, 753255, 23350956. A blank
  // id is a special case, as the same sum would give 745 for it. Any change to these numbers moves
  // enemies to other rows.
  EXPECT_EQ(BattlePlacement::ComputeStableStringHash("E703"), 23350956);
  EXPECT_EQ(BattlePlacement::ComputeStableStringHash(" "), 0);
  EXPECT_EQ(BattlePlacement::ComputeEnemyRowOrderScore("E703", 0, 0, 0), -120671899);
}

// Eight units fill columns of four rows, from the side's own start column towards the middle.
// Index 5 is therefore the second cell of the second column: {1, 1} from column 0, {4, 1} from
// column 5.
TEST(BattlePlacement, BothSidesMeetInTheMiddle) {
  const struct {
    int playerColumn, enemyColumn;
    BattleSide side;
    int firstColumn, lastColumn;
    Vec2Int sixthOfEight;
  } cases[] = {
      {0, 5, BattleSide::Player, 0, 2, {1, 1}},
      {0, 5, BattleSide::Enemy, 3, 5, {4, 1}},
      {5, 0, BattleSide::Player, 3, 5, {4, 1}},
      {5, 0, BattleSide::Enemy, 0, 2, {1, 1}},
  };
  for (const auto& c : cases) {
    BattleSettings settings;
    settings.playerStartColumn = c.playerColumn;
    settings.enemyStartColumn = c.enemyColumn;
    settings.enemyStartRow = 0;
    const BattlePlacement placement(settings);
    const BattleBounds area = placement.GetDeploymentBounds(c.side);
    EXPECT_EQ(area.minColumn, c.firstColumn);
    EXPECT_EQ(area.maxColumn, c.lastColumn);
    // The column is allowed, so it is the row that lies outside.
    EXPECT_FALSE(placement.IsCellWithinDeploymentArea(c.side, {c.firstColumn, 5}));
    EXPECT_EQ(placement.GetEightUnitInitialGridPosition(c.side, 5), c.sixthOfEight);
  }
}

TEST(BattlePlacement, FormationsHoldWithinTheirOwnArea) {
  const BattleSettings settings;
  const BattlePlacement placement(settings);
  const CharacterStatTemplateSO who = PlainPerson("A"), other = PlainPerson("B");
  const CharacterPtr a = CharacterRuntime::Create(&who), b = CharacterRuntime::Create(&other);
  BattleFormationLayout formation;
  formation.SetPlayerPosition("A", {2, 3});
  formation.SetPlayerPosition("B", {4, 3});  // on the enemy's half
  // Kept over all the calls below; each placement adds its cell, and the later expectations depend
  // on the earlier ones.
  BattlePlacement::Cells occupied;
  auto place = [&](const CharacterPtr& character, int index) {
    return placement.ResolveInitialGridPosition(BattleSide::Player, character.get(), index, false, &formation,
                                                occupied);
  };
  EXPECT_EQ(place(a, 0), (Vec2Int{2, 3}));
  // The saved cell is outside the player's columns 0 to 2, so B gets the default for index 1.
  EXPECT_EQ(place(b, 1), (Vec2Int{0, 1}));
  EXPECT_EQ(place(a, 1), (Vec2Int{0, 0}));  // its cell and the default one are taken: the first free one
  // Three cells are taken, and twelve more fill the area of 3 columns by 5 rows. A thirteenth
  // would find no free cell.
  for (int i = 0; i < 12; ++i) place(b, 0);
  EXPECT_EQ(occupied.size(), 15u);
  EXPECT_EQ(place(a, 1), (Vec2Int{0, 1}));  // no cell left: two share one
}

}  // namespace
