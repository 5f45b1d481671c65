/*
 * Checks movement, pushes and coordinates on the battle grid. Field turns a drawing into units and
 * a BattleGrid that looks at them, so a test row shows the start position and names the expected
 * cell. Moves and pushes change the units' grid positions directly, without a battle running. The
 * last two tests cover the conversion between cells and world positions, and distances when a unit
 * is missing.
 */
#include "battle/battle_grid.h"

#include <gtest/gtest.h>

#include <map>

#include "battle/arena.h"

namespace {

// A field drawn as it is seen, row 4 at the top. Each letter is a unit; "m" and "t" are the ones in question.
struct Field {
  // Units are added after the grid was built, and it still sees them, since it works on the
  // field's own list.
  explicit Field(const std::vector<std::string>& rows, int moveRange = 9) {
    // Set before the units are created from this template.
    who.baseMoveRange = moveRange;
    for (int y = 0; y < int(rows.size()); ++y)
      for (int x = 0; x < int(rows[0].size()); ++x) {
        // The first string is the highest row: with five strings, y = 4 reads rows[0] and y = 0
        // reads rows[4].
        const char mark = rows[rows.size() - 1 - size_t(y)][size_t(x)];
        if (mark == '.') continue;
        // Letters other than "t" stand on the player's side. Several "o" all join the units, but
        // the map keeps just the last of them, so only "m" and "t" are looked up by letter.
        units.Add(unit[mark] = PlainUnit(who, mark == 't' ? BattleSide::Enemy : BattleSide::Player, {x, y}));
      }
  }
  CharacterStatTemplateSO who = PlainPerson("A");
  BattleSettings settings;
  BattleUnits units;
  // Must stay below settings and units: members are initialized in the order of their declaration,
  // and the grid is given both.
  BattleGrid grid{settings, units};
  std::map<char, BattleUnitPtr> unit;
};

// In the row case both {2, 0} and {3, 1} are two steps away and next to the target, and the one in
// its row wins. The way around the wall costs 2 up or down, 4 across and 2 back, so 8. The start
// cell is no valid goal: at distance 2 with range 2 the unit still takes a step.
TEST(BattleGrid, UnitsWalkTheShortestWayIntoRange) {
  const struct {
    const char* about;
    std::vector<std::string> field;
    int range, moveRange, steps;
    Vec2Int destination;
  } cases[] = {
      {"straight", {"......", "......", "m....t", "......", "......"}, 1, 9, 4, {4, 2}},
      {"as far as it can", {"......", "......", "m....t", "......", "......"}, 1, 2, 2, {2, 2}},
      {"only into range", {"......", "......", "m....t", "......", "......"}, 3, 9, 2, {2, 2}},
      {"into the target's row rather than its column",
       {"......", "......", "......", ".m....", "...t.."},
       1,
       9,
       2,
       {2, 0}},
      {"around the others", {"......", "..o...", "m.o..t", "..o...", "......"}, 1, 9, 8, {4, 2}},
      {"even from a cell in range", {"......", "......", "...m.t", "......", "......"}, 2, 9, 1, {4, 2}},
      {"walled in", {"......", "o.....", "mo...t", "o.....", "......"}, 1, 9, 0, {0, 2}},
      {"no free cell in range", {"......", ".....o", "m...ot", ".....o", "......"}, 1, 9, 0, {0, 2}},
      {"rooted", {"......", "......", "m....t", "......", "......"}, 1, 0, 0, {0, 2}},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.about);
    Field field(c.field, c.moveRange);
    // Remembered before the move, which changes the position.
    const Vec2Int start = field.unit['m']->GridPosition();
    BattleGrid::Movement movement;
    EXPECT_EQ(field.grid.TryMoveUnitTowardsRange(*field.unit['m'], *field.unit['t'], c.range, movement),
              c.steps > 0);
    EXPECT_EQ(movement.steps, c.steps);
    EXPECT_EQ(field.unit['m']->GridPosition(), c.destination);
    if (c.steps == 0) continue;
    // The path includes the start cell, so 4 steps make 5 cells. The assertion also protects
    // front() and back() below from an empty path.
    ASSERT_EQ(int(movement.path.size()), c.steps + 1);
    EXPECT_EQ(movement.path.front(), start);
    EXPECT_EQ(movement.path.back(), c.destination);
    for (size_t i = 1; i < movement.path.size(); ++i) {
      EXPECT_EQ(BattleGrid::GetGridDistance(movement.path[i - 1], movement.path[i]), 1);
      // The mover itself is left out of the check because it already stands on the last cell of
      // the path.
      EXPECT_FALSE(field.grid.IsCellOccupied(movement.path[i], field.unit['m'].get()));
    }
  }
}

// Pushes go along one axis, cell by cell, and end before an occupied cell or the edge. With equal
// distances on both axes, as from {0, 1} to {2, 3}, the row wins. A pull moves the target only
// along its row: from {4, 1} it slides past the source's column to {0, 1}, and in the source's own
// column it stays where it is.
TEST(BattleGrid, PushesEndAtOthersAndAtTheEdge) {
  enum Push { Knockback, Pull };
  const struct {
    const char* about;
    std::vector<std::string> field;
    Push push;
    int distance;
    Vec2Int destination;
  } cases[] = {
      {"back", {"......", "......", ".mt...", "......", "......"}, Knockback, 2, {4, 2}},
      {"on a diagonal along the row",
       {"......", "..t...", "......", "m.....", "......"},
       Knockback,
       1,
       {3, 3}},
      {"upwards", {"......", "..t...", "......", "..m...", "......"}, Knockback, 5, {2, 4}},
      {"against somebody", {"......", "......", ".mt.o.", "......", "......"}, Knockback, 3, {3, 2}},
      {"at the edge", {"......", "......", "....mt", "......", "......"}, Knockback, 2, {5, 2}},
      {"not at all", {"......", "......", ".mt...", "......", "......"}, Knockback, 0, {2, 2}},
      {"up to the source", {"......", "......", "m....t", "......", "......"}, Pull, 9, {1, 2}},
      {"past a source in another row", {"......", "......", "..m...", "....t.", "......"}, Pull, 9, {0, 1}},
      {"in one column", {"......", "......", "..m...", "......", "..t..."}, Pull, 2, {2, 0}},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.about);
    Field field(c.field);
    BattleUnitRuntime *source = field.unit['m'].get(), *target = field.unit['t'].get();
    // Read before the push, while the target is still on its first cell.
    const bool moves = target->GridPosition() != c.destination;
    Vec2 place;
    EXPECT_EQ(c.push == Pull ? field.grid.TryPullUnitToward(source, target, c.distance, true, place)
                             : field.grid.TryKnockbackUnitAwayFrom(source, target, c.distance, place),
              moves);
    EXPECT_EQ(target->GridPosition(), c.destination);
    // Only a knockback delays the unit.
    EXPECT_EQ(target->nextActionReadyTime > Clock::Now(), moves && c.push == Knockback);
  }
}

// The field's size comes from the settings and not from the drawing, which has a single row here.
TEST(BattleGrid, CellsLieAroundTheOrigin) {
  Scene scene;
  Field field({"......"});
  field.settings.enemyStartRow = 0;  // four rows are seen
  // Without an origin the result is zero. {3, 3} isn't the middle of the field, so a real
  // conversion would give something else.
  EXPECT_EQ(field.grid.GetWorldPositionForGridPosition({3, 3}), Vec2());
  field.grid.origin = scene.Root().AddChild("Field", {100, 50});
  // Six columns and four rows have their middle at 2.5 and 1.5, and a cell is 1.8 wide. The corner
  // is therefore at 95.5 and 47.3.
  const Vec2 corner = field.grid.GetWorldPositionForGridPosition({0, 0});
  EXPECT_FLOAT_EQ(corner.x, 100 - 2.5f * 1.8f);
  EXPECT_FLOAT_EQ(corner.y, 50 - 1.5f * 1.8f);
  // Half a cell is 0.9: 0.8 to the side stays in column 0, while 1 upwards reaches row 1.
  // Positions far outside are clamped to the nearest edge cell.
  EXPECT_EQ(field.grid.GetNearestGridPositionForWorldPosition(corner + Vec2{0.8f, 1}), (Vec2Int{0, 1}));
  EXPECT_EQ(field.grid.GetNearestGridPositionForWorldPosition({1e9f, -1e9f}), (Vec2Int{5, 0}));
}

TEST(BattleGrid, DistancesToAMissingUnitAreBeyondAllRanges) {
  Field field({"m.t..."});
  const BattleUnitRuntime *m = field.unit['m'].get(), *t = field.unit['t'].get();
  EXPECT_EQ(BattleGrid::GetGridDistance(nullptr, t), std::numeric_limits<int>::max());
  // The missing unit's distance equals this range, so comparing the numbers alone would say yes.
  // The null check has to come on top.
  EXPECT_FALSE(BattleGrid::IsTargetInRange(m, nullptr, std::numeric_limits<int>::max()));
  EXPECT_TRUE(BattleGrid::IsTargetInRange(m, t, 2));
  EXPECT_FALSE(BattleGrid::IsTargetInAttackRange(m, t));
  // A negative range acts like 0, which still reaches the unit's own cell.
  EXPECT_TRUE(BattleGrid::IsTargetInRange(m, m, -1));
}

}  // namespace
