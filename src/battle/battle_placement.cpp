/*
 * Chooses the starting cell of each unit. A cell named by the formation comes first, then a
 * default for the side or, for enemies, a lane and row picked by class and rank, and finally the
 * first free cell of the side's area. The caller's occupied set links the calls: each successful
 * choice inserts its cell, so units of one team must be placed one after another with the same
 * set. The outcome depends only on settings, inputs and that set, with no randomness, so a preview
 * given the same values agrees with the battle.
 */
#include "battle/battle_placement.h"

#include <algorithm>
#include <array>
#include <cstdint>
#include <cstdlib>
#include <tuple>

#include "characters/character_runtime.h"
#include "engine/core/text.h"

// Areas.

int BattlePlacement::GetForwardColumnStep(BattleSide side) const {
  // With the player at column 0 and the enemy at 7, the player steps by 1 and the enemy by -1.
  // Equal columns count as the player facing right.
  const int playerStep = settings_.enemyStartColumn >= settings_.playerStartColumn ? 1 : -1;
  return side == BattleSide::Player ? playerStep : -playerStep;
}

BattleBounds BattlePlacement::GetDeploymentBounds(BattleSide side) const {
  // std::minmax returns references here; they stay valid because they refer to members of the
  // settings, not to temporaries.
  const auto [left, right] = std::minmax(settings_.playerStartColumn, settings_.enemyStartColumn);
  const auto [bottom, top] = std::minmax(settings_.battleMinRow, settings_.battleMaxRow);
  // Columns 0 to 7 give 3, so the left side gets 0 to 3 and the right side 4 to 7. With an odd
  // number of columns the left side gets the extra one.
  const int middle = left + (right - left) / 2;
  const bool isLeftSide = GetForwardColumnStep(side) > 0;
  return {isLeftSide ? left : middle + 1, isLeftSide ? middle : right, bottom, top};
}

bool BattlePlacement::IsCellWithinDeploymentArea(BattleSide side, Vec2Int cell) const {
  return GetDeploymentBounds(side).Contains(cell);
}

// Default cells.

Vec2Int BattlePlacement::GetDefaultInitialGridPosition(BattleSide side, int index) const {
  const bool isPlayer = side == BattleSide::Player;
  // Each index is one row further from the start row, and a negative index counts as 0. The result
  // is not held to the deployment area.
  return {isPlayer ? settings_.playerStartColumn : settings_.enemyStartColumn,
          (isPlayer ? settings_.playerStartRow : settings_.enemyStartRow) + std::max(0, index)};
}

Vec2Int BattlePlacement::GetEightUnitInitialGridPosition(BattleSide side, int index) const {
  index = std::max(0, index);
  const Vec2Int back = GetDefaultInitialGridPosition(side, index % 4);
  // Four units fill a column, and the next four stand one step nearer to the opponent: index 5
  // gets the second row of the second column.
  return back + Vec2Int{GetForwardColumnStep(side) * (index / 4), 0};
}

Vec2Int BattlePlacement::GetDefaultEnemyGridPosition(const std::string& unitId, CharacterClass classId,
                                                     EnemyRank rank, int index, Cells& occupied) const {
  Vec2Int cell;
  if (TryResolveEnemyInitialGridPosition(classId, rank, unitId, index, occupied, cell)) return cell;
  return ResolveFallbackInitialGridPosition(
      BattleSide::Enemy, GetDefaultInitialGridPosition(BattleSide::Enemy, index), occupied);
}

// The cell of one unit.

Vec2Int BattlePlacement::ResolveInitialGridPosition(BattleSide side, const CharacterRuntime* character,
                                                    int index, bool eightUnitLayout,
                                                    const BattleFormationLayout* formation,
                                                    Cells& occupied) const {
  Vec2Int cell;
  if (character && formation) {
    const std::string& id = character->CharacterId();
    const bool isNamed = side == BattleSide::Player ? formation->TryGetPlayerPosition(id, cell)
                                                    : formation->TryGetEnemyPosition(id, cell);
    // The insert must come last: it marks the cell, so a cell outside the area must be turned down
    // before it. A cell already taken falls through to the defaults.
    if (isNamed && IsCellWithinDeploymentArea(side, cell) && occupied.insert(cell).second) return cell;
  }
  if (eightUnitLayout)
    return ResolveFallbackInitialGridPosition(side, GetEightUnitInitialGridPosition(side, index), occupied);
  if (side == BattleSide::Player)
    return ResolveFallbackInitialGridPosition(side, GetDefaultInitialGridPosition(side, index), occupied);
  if (!character)
    return GetDefaultEnemyGridPosition({}, CharacterClass::None, EnemyRank::Normal, index, occupied);
  const CharacterStatTemplateSO& enemy = character->Template();
  return GetDefaultEnemyGridPosition(character->CharacterId(), enemy.classId, enemy.enemyRank, index,
                                     occupied);
}

Vec2Int BattlePlacement::ResolveFallbackInitialGridPosition(BattleSide side, Vec2Int preferred,
                                                            Cells& occupied) const {
  // The insert both tests and claims the cell. The preferred cell is not checked against the area;
  // only the search below is bound to it.
  if (occupied.insert(preferred).second) return preferred;
  const BattleBounds area = GetDeploymentBounds(side);
  const int forward = GetForwardColumnStep(side);
  // Starts at the column farthest from the opponent and moves forward, trying the rows of each
  // column from the lowest up.
  for (Vec2Int cell{forward > 0 ? area.minColumn : area.maxColumn, 0};
       cell.x >= area.minColumn && cell.x <= area.maxColumn; cell.x += forward)
    for (cell.y = area.minRow; cell.y <= area.maxRow; ++cell.y)
      if (occupied.insert(cell).second) return cell;
  return preferred;  // two units then share the cell
}

// Lanes.

bool BattlePlacement::TryResolveEnemyInitialGridPosition(CharacterClass classId, EnemyRank rank,
                                                         const std::string& unitId, int index,
                                                         Cells& occupied, Vec2Int& cell) const {
  // A lane's rows are all tried before the next lane. In a narrow area lanes can share a column,
  // and the later lane then finds its cells taken.
  for (EnemyFormationLane lane : GetEnemyLanePriority(classId, rank))
    for (int row : BuildDispersedEnemyRowOrder(unitId, index, int(lane))) {
      cell = {LaneColumn(lane), row};
      if (occupied.insert(cell).second) return true;
    }
  return false;
}

std::array<BattlePlacement::EnemyFormationLane, 3> BattlePlacement::GetEnemyLanePriority(
    CharacterClass classId, EnemyRank rank) {
  using enum EnemyFormationLane;
  // Rank goes before class, so a boss starts in the middle lane whatever its class.
  if (rank == EnemyRank::Boss) return {Middle, Front, Back};
  switch (classId) {
    case CharacterClass::Doctor:
    case CharacterClass::Sniper:
      return {Back, Middle, Front};
    case CharacterClass::Scavenger:
    case CharacterClass::Heavy:
    case CharacterClass::Guard:
      return {Front, Middle, Back};
    case CharacterClass::Assault:
    case CharacterClass::MagneticTrooper:
      return {Middle, Front, Back};
    default:
      return {Middle, Back, Front};
  }
}

int BattlePlacement::LaneColumn(EnemyFormationLane lane) const {
  const BattleBounds area = GetDeploymentBounds(BattleSide::Enemy);
  const int columns = area.maxColumn - area.minColumn + 1;
  // Happens when both start columns are equal: with 5 and 5 the enemy's area runs from 6 to 5 and
  // has no columns.
  if (columns <= 0) return settings_.enemyStartColumn;
  // Counted from the column nearest the player. An enemy area of columns 4 to 7 facing left puts
  // the front at 4, the middle at 6 and the back at 7.
  const int behindFront = lane == EnemyFormationLane::Front    ? 0
                          : lane == EnemyFormationLane::Middle ? columns / 2
                                                               : columns - 1;
  return GetForwardColumnStep(BattleSide::Enemy) < 0 ? area.minColumn + behindFront
                                                     : area.maxColumn - behindFront;
}

// The middle row, then from the outermost rows inwards.
std::vector<int> BattlePlacement::BuildDispersedEnemyRowOrder(std::string_view unitId, int index,
                                                              int lane) const {
  const BattleBounds area = GetDeploymentBounds(BattleSide::Enemy);
  const int middle = area.minRow + (area.maxRow - area.minRow) / 2;
  // Tuples compare field by field: false puts the middle row first, the negated distance puts
  // outer rows before inner ones, then the score and at last the row decide. Rows 0 to 4 give 2,
  // then 0 and 4, then 1 and 3, with the score ordering each pair.
  std::vector<std::tuple<bool, int, int, int>> ranked;
  for (int row = area.minRow; row <= area.maxRow; ++row)
    ranked.emplace_back(row != middle, -std::abs(row - middle),
                        ComputeEnemyRowOrderScore(unitId, index, lane, row), row);
  std::ranges::sort(ranked);
  std::vector<int> rows;
  for (const auto& [isOuter, closeness, score, row] : ranked) rows.push_back(row);
  return rows;
}

int BattlePlacement::ComputeStableStringHash(std::string_view text) {
  if (IsBlank(text)) return 0;
  // Unsigned, so that overflow wraps in a defined way. For the text A this gives 23 * 31 + 65 =
  // 778. A fixed formula is used since std::hash may differ between library implementations.
  uint32_t hash = 23;
  for (char16_t unit : ToUtf16(text)) hash = hash * 31 + unit;
  return int(hash);
}

int BattlePlacement::ComputeEnemyRowOrderScore(std::string_view unitId, int index, int lane, int row) {
  uint32_t score = 17;
  // The order of the parts matters, as each step multiplies what came before. The row goes in
  // last, so with the other parts equal, the scores of rows 0 and 4 differ by 4 before any wrap.
  for (int part : {ComputeStableStringHash(unitId), index, lane, row}) score = score * 31 + uint32_t(part);
  return int(score);
}
