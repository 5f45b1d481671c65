/*
 * Puts a summoned unit on the field: it finds a cell, has BattleTeams register the unit there,
 * then plays the arrival animation and sound. Both public ways of adding a unit meet in Enter, and
 * the search around a cell falls back to the search by owner when no ring has room. The searches
 * go through TryUse, which writes the cell only on success, so a failed search leaves the caller's
 * cell as it was. Only the placement without an owner skips that test.
 */
#include "battle/battle_summons.h"

#include <algorithm>
#include <cstdlib>

#include "battle/battle_manager.h"
#include "battle/show/battle_show.h"
#include "battle/show/battle_unit_summon_spawn_view.h"
#include "battle/units/battle_unit_controller.h"
#include "battle/units/character_base.h"
#include "engine/core/text.h"
#include "kit/sound/audio_manager.h"

// Null both for a unit without a body and for a body without this view. Callers then skip the
// animation, and the unit still enters.
static BattleUnitSummonSpawnView* SpawnViewOf(const BattleUnitRuntime& unit) {
  return unit.body ? unit.body->SpawnView() : nullptr;
}

// Entering.

BattleUnitPtr BattleSummons::TryAddSummonUnit(const CharacterPtr& character, BattleSide side,
                                              const std::string& ownerId, BattleUnitPtr owner) {
  Vec2Int cell;
  // The search comes last, so the grid is asked only for a real character in a prepared battle.
  // The cell is read only after the search has returned true.
  if (!character || !manager_.IsBattlePrepared() || !TryGetSummonGridPosition(side, owner.get(), cell))
    return nullptr;
  const BattleUnitPtr unit = Enter(character, side, cell, ownerId, owner);
  if (!unit) return nullptr;
  if (auto* view = SpawnViewOf(*unit)) view->PlaySpawnAnimation();
  PlaySummonSpawnAudio(side);
  return unit;
}

BattleUnitPtr BattleSummons::TryAddSummonUnitNearGridPosition(const CharacterPtr& character, BattleSide side,
                                                              const std::string& ownerId, Vec2Int origin,
                                                              Vec2 sourceWorldPosition, int maxSearchRadius,
                                                              BattleUnitPtr fallbackOwner,
                                                              float spawnAnimationDurationMultiplier) {
  if (!character || !manager_.IsBattlePrepared()) return nullptr;
  Vec2Int cell;
  // The fallback plays its own animation and sound, so its result is returned directly; going on
  // from here would play the sound twice. A unit that enters this way gets no action delay.
  if (!TryFindOpenSummonCellNearPosition(origin, maxSearchRadius, cell))
    return TryAddSummonUnit(character, side, ownerId, fallbackOwner);
  const BattleUnitPtr unit = Enter(character, side, cell, ownerId, fallbackOwner);
  if (!unit) return nullptr;
  if (auto* view = SpawnViewOf(*unit))  // acts once it has landed
    unit->DelayNextAction(
        view->PlaySpawnAnimationFrom(sourceWorldPosition, spawnAnimationDurationMultiplier));
  PlaySummonSpawnAudio(side);
  return unit;
}

// Before the battle starts the unit waits with the others; once the end is decided, it never acts.
BattleUnitPtr BattleSummons::Enter(const CharacterPtr& character, BattleSide side, Vec2Int cell,
                                   const std::string& ownerId, const BattleUnitPtr& owner) {
  // The true marks the unit as a summon. That switches its spawn view on and makes the map's start
  // damage depend on hitsSummons.
  const BattleUnitPtr unit = manager_.teams.RegisterUnit(character, side, cell, true, ownerId, owner);
  if (!unit) return nullptr;
  manager_.teams.ApplyBattleEnvironmentDamageToUnit(*unit);
  // In an earlier phase the controller only waits in the list of BattleTeams, and BeginActing
  // starts it with the others. In a running battle that call has already been made, so the unit is
  // started here.
  if (manager_.Phase() == BattleManager::BattlePhase::Running && unit->body)
    unit->body->Object().Get<BattleUnitController>().BeginBattle();
  return unit;
}

void BattleSummons::PlaySummonSpawnAudio(BattleSide side) {
  AudioManager* audio = BattleShow::Audio();
  if (!audio) return;
  if (side == BattleSide::Enemy)
    audio->PlayEnemySummonSpawnSfx();
  else
    audio->PlayPlayerSummonSpawnSfx();
}

// A blank owner id gives 0, so that summons without an owner are not counted as one group. The
// unit lists keep the dead, hence the test for life.
int BattleSummons::CountLivingSummons(BattleSide side, std::string_view ownerId) const {
  if (IsBlank(ownerId)) return 0;
  return int(std::ranges::count_if(manager_.units.Of(side), [&](const BattleUnitPtr& unit) {
    return unit->isSummon && unit->summonOwnerId == ownerId && unit->IsAlive();
  }));
}

// Finding a cell.

bool BattleSummons::TryGetSummonGridPosition(BattleSide side, const BattleUnitRuntime* owner,
                                             Vec2Int& cell) const {
  // With an owner the search can fail. Without one it always succeeds, as the next row is taken
  // unchecked.
  if (owner)
    return TryFindSummonGridPositionNearOwner(side, *owner, cell) ||
           TryFindSummonGridPositionInForwardArea(side, *owner, cell);
  cell = GetNextSummonGridPosition(side);
  return true;
}

bool BattleSummons::TryFindSummonGridPositionNearOwner(BattleSide side, const BattleUnitRuntime& owner,
                                                       Vec2Int& cell) const {
  const int forward = manager_.placement.GetForwardColumnStep(side);
  const auto [x, y] = owner.GridPosition();
  // Straight ahead comes before the diagonals. For an owner at (3,2) with a forward step of 1 the
  // order is (4,2), (5,2), (4,3), (4,1), (5,3), (5,1).
  for (Vec2Int candidate : {Vec2Int{x + forward, y},
                            {x + 2 * forward, y},
                            {x + forward, y + 1},
                            {x + forward, y - 1},
                            {x + 2 * forward, y + 1},
                            {x + 2 * forward, y - 1}})
    if (TryUse(candidate, manager_.grid.GetMovementBounds(), cell)) return true;
  return false;
}

bool BattleSummons::TryFindSummonGridPositionInForwardArea(BattleSide side, const BattleUnitRuntime& owner,
                                                           Vec2Int& cell) const {
  const BattleBounds bounds = manager_.grid.GetSearchBounds();
  const int forward = manager_.placement.GetForwardColumnStep(side);
  const auto [ownColumn, ownRow] = owner.GridPosition();
  // The distance to the farther edge row, so that every row is reached from the owner's. With rows
  // 0 to 4 and the owner in row 1 it is max(1, 3) = 3: row 4 is tried, and row -2 is turned down
  // by TryUse.
  const int furthest = std::max(std::abs(ownRow - bounds.minRow), std::abs(ownRow - bounds.maxRow));
  // Starts one column ahead, so the owner's own column and those behind it are never tried. Within
  // a column, the rows nearest to the owner come first.
  for (int column = ownColumn + forward; column >= bounds.minColumn && column <= bounds.maxColumn;
       column += forward)
    for (int distance = 0; distance <= furthest; ++distance)
      if (TryUse({column, ownRow + distance}, bounds, cell) ||
          TryUse({column, ownRow - distance}, bounds, cell))
        return true;
  return false;
}

// Behind its whole side, even if that cell is occupied.
Vec2Int BattleSummons::GetNextSummonGridPosition(BattleSide side) const {
  const BattleSettings& settings = manager_.settings;
  const bool isPlayer = side == BattleSide::Player;
  int row = isPlayer ? settings.playerStartRow : settings.enemyStartRow;
  // Dead units count too, as they stay in the list. With start row 0 and units in rows 0 and 2,
  // the result is row 3.
  for (const BattleUnitPtr& unit : manager_.units.Of(side)) row = std::max(row, unit->GridPosition().y + 1);
  return {isPlayer ? settings.playerStartColumn : settings.enemyStartColumn, row};
}

// Ring after ring, each from its lowest column to its highest.
bool BattleSummons::TryFindOpenSummonCellNearPosition(Vec2Int origin, int maxSearchRadius,
                                                      Vec2Int& cell) const {
  const BattleBounds bounds = manager_.grid.GetMovementBounds();
  // The origin itself is never tried, and a radius of 0 or less still searches the first ring.
  for (int radius = 1; radius <= std::max(1, maxSearchRadius); ++radius)
    for (int dx = -radius; dx <= radius; ++dx) {
      // The column and row offsets add up to the radius, so a ring is a diamond. For radius 2, dx
      // = -1 gives dy = 1 and two cells; dx = -2 gives dy = 0 and the same cell is tested twice.
      const int dy = radius - std::abs(dx);
      if (TryUse({origin.x + dx, origin.y + dy}, bounds, cell) ||
          TryUse({origin.x + dx, origin.y - dy}, bounds, cell))
        return true;
    }
  return false;
}

bool BattleSummons::TryUse(Vec2Int candidate, const BattleBounds& bounds, Vec2Int& cell) const {
  // Bounds are tested first, so the grid is asked only about cells inside them.
  if (!bounds.Contains(candidate) || manager_.grid.IsCellOccupied(candidate)) return false;
  cell = candidate;
  return true;
}
