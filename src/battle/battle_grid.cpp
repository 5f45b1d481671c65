/*
 * Keeps units on a grid of cells and maps those cells to world positions. Walks, pushes and pulls
 * first choose a free cell within the movement bounds, then all go through MoveUnitToGridPosition,
 * which changes the unit's cell and, if it has a body, the body's place. Occupancy is read from
 * the units themselves and stored nowhere else, so a move counts for the next query at once. World
 * positions need origin; without it the conversions return a default value and bodies aren't
 * placed.
 */
#include "battle/battle_grid.h"

#include <algorithm>
#include <cstdlib>
#include <limits>
#include <tuple>
#include <utility>

#include "battle/show/battle_order.h"
#include "battle/units/battle_unit_runtime.h"
#include "battle/units/character_base.h"
#include "engine/core/text.h"
#include "engine/draw/sprite.h"

// Distances.

int BattleGrid::GetGridDistance(Vec2Int a, Vec2Int b) { return std::abs(a.x - b.x) + std::abs(a.y - b.y); }
int BattleGrid::GetGridDistance(const BattleUnitRuntime* a, const BattleUnitRuntime* b) {
  // A missing unit is as far away as an int can tell, so it loses any comparison for the nearest.
  if (!a || !b) return std::numeric_limits<int>::max();
  return GetGridDistance(a->GridPosition(), b->GridPosition());
}
bool BattleGrid::IsTargetInRange(const BattleUnitRuntime* actor, const BattleUnitRuntime* target, int range) {
  // A negative range counts as 0, which only reaches a target in the same cell.
  return actor && target && GetGridDistance(actor, target) <= std::max(0, range);
}
bool BattleGrid::IsTargetInAttackRange(const BattleUnitRuntime* actor, const BattleUnitRuntime* target) {
  return actor && IsTargetInRange(actor, target, actor->AttackRange());
}

// Cells.

BattleBounds BattleGrid::GetMovementBounds() const {
  // The two start columns may come in either order. minmax returns references, which stay valid
  // here because they refer to members of settings_; temporaries would leave them dangling.
  const auto [left, right] = std::minmax(settings_.playerStartColumn, settings_.enemyStartColumn);
  const auto [bottom, top] = std::minmax(settings_.battleMinRow, settings_.battleMaxRow);
  return {left, right, bottom, top};
}

BattleBounds BattleGrid::GetVisualBounds() const {
  BattleBounds bounds = GetMovementBounds();
  auto lastRow = [&](int startRow, int teamSize) {
    // A team of 3 starting in row 0 ends in row 2. An empty team still takes up its start row.
    return usesEightUnitLayout ? settings_.battleMaxRow : startRow + std::max(0, teamSize - 1);
  };
  bounds.minRow = std::min(settings_.playerStartRow, settings_.enemyStartRow);
  bounds.maxRow = std::max(lastRow(settings_.playerStartRow, settings_.playerTeamSize),
                           lastRow(settings_.enemyStartRow, settings_.enemyTeamSize));
  return bounds;
}

BattleBounds BattleGrid::GetSearchBounds() const {
  const BattleBounds seen = GetVisualBounds();
  const int margin = std::max(0, settings_.gridSearchPadding);
  return {seen.minColumn - margin, seen.maxColumn + margin, seen.minRow - margin, seen.maxRow + margin};
}

bool BattleGrid::IsCellOccupied(Vec2Int cell, const BattleUnitRuntime* ignored) const {
  return std::ranges::any_of(units_.all, [&](const BattleUnitPtr& unit) {
    // The ignored unit is normally the mover, whose own cell must not block it.
    return unit.get() != ignored && unit->GridPosition() == cell && unit->BlocksCell();
  });
}
bool BattleGrid::IsCellEnterable(Vec2Int cell, const BattleUnitRuntime* mover) const {
  return IsCellWithinBounds(cell) && !IsCellOccupied(cell, mover);
}

// World positions.

Vec2 BattleGrid::CenterCell() const {
  // The centre may lie between cells: columns 0 to 5 give 2.5.
  const BattleBounds seen = GetVisualBounds();
  return Vec2{float(seen.minColumn + seen.maxColumn), float(seen.minRow + seen.maxRow)} * 0.5f;
}

Vec2 BattleGrid::GetWorldPositionForGridPosition(Vec2Int cell) const {
  if (!origin) return {};
  // The middle of the visible grid falls on the origin. With columns 0 to 5 and a cell width of 2,
  // column 1 lies at (1 - 2.5) * 2 = -3.
  return origin->ToWorld((Vec2{float(cell.x), float(cell.y)} - CenterCell()) * settings_.gridCellSize);
}

Vec2Int BattleGrid::GetNearestGridPositionForWorldPosition(Vec2 world) const {
  if (!origin) return {};
  const Vec2 place = origin->ToLocal(world), center = CenterCell(), size = settings_.gridCellSize;
  const BattleBounds bounds = GetMovementBounds();
  auto nearest = [](float offset, float cellSize, float middle, int least, int most) {
    // Reverses the conversion above, -3 / 2 + 2.5 = 1, then clamps, so a point outside the grid
    // gives a cell on its edge. The 0.001 prevents a division by zero.
    return std::clamp(RoundToInt(offset / std::max(std::abs(cellSize), 0.001f) + middle), least, most);
  };
  return {nearest(place.x, size.x, center.x, bounds.minColumn, bounds.maxColumn),
          nearest(place.y, size.y, center.y, bounds.minRow, bounds.maxRow)};
}

void BattleGrid::PlaceCharacterAtGrid(CharacterBase& body, Vec2Int cell, bool snapVisualPosition) const {
  if (!origin) return;
  body.SetRestPlace(GetWorldPositionForGridPosition(cell), snapVisualPosition);
  if (Sprite* picture = body.BodySprite())
    picture->SetOrder(BattleOrder::Units + (GetMovementBounds().maxRow - cell.y) * BattleOrder::UnitsPerRow);
}

// Walks.

bool BattleGrid::TryMoveUnitTowardsRange(BattleUnitRuntime& mover, const BattleUnitRuntime& target,
                                         int desiredRange, Movement& movement) {
  movement = {};
  const int range = mover.MoveRange();
  if (range <= 0 || !mover.IsAlive() || !target.IsAlive()) return false;
  std::vector<Vec2Int> path = FindBestAttackApproachPath(mover, target, desiredRange);
  if (path.empty()) return false;

  // The path includes the starting cell, so 5 cells are 4 steps. With a range of 3, the first 4
  // cells are kept. The search never returns a path of one cell, so there is at least one step.
  movement.steps = std::min(range, int(path.size()) - 1);
  path.resize(size_t(movement.steps) + 1);
  movement.path = std::move(path);
  movement.destination = GetWorldPositionForGridPosition(movement.path.back());
  // The unit takes its final cell now, without snapping the body, so other units already see that
  // cell as occupied. It must be read from movement.path, since path has been moved from.
  MoveUnitToGridPosition(mover, movement.path.back(), false);
  return true;
}

// A breadth-first search from the mover finds the shortest path to every reachable cell.
std::vector<Vec2Int> BattleGrid::FindBestAttackApproachPath(const BattleUnitRuntime& mover,
                                                            const BattleUnitRuntime& target,
                                                            int desiredRange) const {
  const BattleBounds bounds = GetMovementBounds();
  const int width = bounds.maxColumn - bounds.minColumn + 1, height = bounds.maxRow - bounds.minRow + 1;
  // One flag per cell, row by row, for cells that are blocked or already reached. With 6 columns
  // and bounds starting at 0, cell (2, 1) has index 1 * 6 + 2 = 8.
  std::vector<char> closed(size_t(width * height));
  auto close = [&](Vec2Int cell) {  // false when it was closed before
    if (!bounds.Contains(cell)) return false;
    return !std::exchange(closed[size_t((cell.y - bounds.minRow) * width + cell.x - bounds.minColumn)], 1);
  };
  for (const BattleUnitPtr& unit : units_.all)
    if (unit.get() != &mover && unit->BlocksCell()) close(unit->GridPosition());
  close(mover.GridPosition());

  struct Reached {
    Vec2Int cell;
    int from, steps;
  };
  std::vector<Reached> reached{{mover.GridPosition(), -1, 0}};
  // The extra place is for a mover standing outside the bounds, whose cell has no flag.
  reached.reserve(closed.size() + 1);
  const Vec2Int goal = target.GridPosition();
  int best = -1;
  std::tuple<int, int, int, Vec2Int> least;
  for (int i = 0; i < int(reached.size()); ++i) {
    const auto [cell, from, steps] = reached[size_t(i)];
    const int rows = std::abs(cell.y - goal.y), columns = std::abs(cell.x - goal.x);
    // Cells are reached in order of their steps, so once one lies farther than the best, no later
    // cell can beat it.
    if (best >= 0 && steps > std::get<0>(least)) break;
    // Among cells with equally few steps, the one nearest the target's row wins, then the nearest
    // column, then the smaller cell, which makes the choice repeatable. At range 2, a cell two
    // columns away in the target's row beats a diagonal one. The starting cell never qualifies, so
    // a mover already in range may still be sent elsewhere.
    if (const std::tuple rank(steps, rows, columns, cell);
        steps > 0 && rows + columns <= std::max(0, desiredRange) && (best < 0 || rank < least)) {
      best = i;
      least = rank;
    }
    for (Vec2Int step : {Vec2Int{1, 0}, {-1, 0}, {0, 1}, {0, -1}})
      if (close(cell + step)) reached.push_back({cell + step, i, steps + 1});
  }

  std::vector<Vec2Int> path;
  // Follows the from links back to the start, whose link is -1. If no cell qualified, best is -1
  // too and the path stays empty.
  for (int i = best; i >= 0; i = reached[size_t(i)].from) path.push_back(reached[size_t(i)].cell);
  std::ranges::reverse(path);
  return path;
}

void BattleGrid::MoveUnitToGridPosition(BattleUnitRuntime& unit, Vec2Int destination,
                                        bool snapVisualPosition) {
  unit.SetGridPosition(destination);
  if (unit.body) PlaceCharacterAtGrid(*unit.body, destination, snapVisualPosition);
}

// Pushes.

bool BattleGrid::TryKnockbackUnitAwayFrom(const BattleUnitRuntime* source, BattleUnitRuntime* target,
                                          int distance, Vec2& destination) {
  destination = {};
  if (!source || !target || !source->IsAlive() || !target->IsAlive()) return false;
  const Vec2Int away = target->GridPosition() - source->GridPosition();
  auto sign = [](int value) { return (value > 0) - (value < 0); };
  // The push follows the longer axis, and a tie goes to the columns: from (2, 2) against (4, 3)
  // the target moves right. Units sharing a cell give no direction, which TryPush refuses.
  const Vec2Int direction =
      std::abs(away.x) >= std::abs(away.y) ? Vec2Int{sign(away.x), 0} : Vec2Int{0, sign(away.y)};
  if (!TryPush(*target, direction, distance, true, destination)) return false;
  // Only a target that really moved is delayed.
  target->DelayNextAction(settings_.knockbackReturnDelay);
  return true;
}

// A source in another row doesn't stop the target: it may be pulled past it.
bool BattleGrid::TryPullUnitToward(const BattleUnitRuntime* source, BattleUnitRuntime* target, int columns,
                                   bool snapVisualPosition, Vec2& destination) {
  destination = {};
  if (!source || !target || !source->IsAlive() || !target->IsAlive()) return false;
  const int columnsAway = source->GridPosition().x - target->GridPosition().x;
  if (columnsAway == 0) return false;
  return TryPush(*target, {columnsAway > 0 ? 1 : -1, 0}, columns, snapVisualPosition, destination);
}

bool BattleGrid::TryPush(BattleUnitRuntime& target, Vec2Int direction, int steps, bool snapVisualPosition,
                         Vec2& destination) {
  if (direction == Vec2Int{}) return false;
  Vec2Int cell = target.GridPosition();
  // Stops before the first blocked cell or the edge, and keeps the steps made so far: a push of 3
  // with a unit in the third cell moves the target 2. Not moving at all counts as a failure.
  for (; steps > 0 && IsCellEnterable(cell + direction, &target); --steps) cell = cell + direction;
  if (cell == target.GridPosition()) return false;
  MoveUnitToGridPosition(target, cell, snapVisualPosition);
  destination = GetWorldPositionForGridPosition(cell);
  return true;
}
