/*
 * Builds a battle straight from two lists of characters and starts it through the BattleManager.
 * StartDebugBattle empties the manager's old state, registers the players and then the enemies,
 * and lets the manager prepare and start the battle. One set of occupied cells passes through both
 * registrations, so a cell claimed by a configured position isn't given out twice. The other
 * methods add a unit to a battle or end a running one.
 */
#include "battle/battle_debug.h"

#include "battle/battle_manager.h"
#include "engine/core/log.h"

bool BattleDebug::StartDebugBattle(const CharacterList& players, const CharacterList& enemies,
                                   const CellList& playerCells, const CellList& enemyCells) {
  // A running battle is left as it is and reported as a success; the lists passed in are then
  // ignored.
  if (manager_.IsBattleRunning()) return true;
  manager_.teams.ClearPending();
  manager_.BecomeIdle();
  manager_.ForgetLastBattle();
  manager_.units.Clear();

  BattlePlacement::Cells occupied;
  RegisterAll(BattleSide::Player, players, playerCells, occupied);
  RegisterAll(BattleSide::Enemy, enemies, enemyCells, occupied);
  // The counts are taken before the failure path below clears the units, so the warning still
  // shows how many were registered. Null characters count as requested but are never registered.
  const size_t playerUnits = manager_.units.player.size(), enemyUnits = manager_.units.enemy.size();
  const int spawned = manager_.teams.SpawnedCount();
  const std::string counts =
      fmt::format("RequestedPlayers={}, RequestedEnemies={}, RegisteredPlayers={}, RegisteredEnemies={}",
                  players.size(), enemies.size(), playerUnits, enemyUnits);
  if (!manager_.BecomePrepared()) {
    Log::Warning(
        "BattleManager",
        "StartDebugBattle failed before start. {}, SpawnedUnits={}, PlayerPoolTag={}, EnemyPoolTag={}",
        counts, spawned, manager_.settings.playerPoolTag, manager_.settings.enemyPoolTag);
    manager_.units.Clear();
    manager_.ClearNextBattleMaxDurationOverride();
    return false;
  }
  Log::Info("BattleManager", "StartDebugBattle registered all units. Players={}, Enemies={}, Controllers={}",
            playerUnits, enemyUnits, spawned);
  manager_.StartPreparedBattle();
  if (manager_.IsBattleRunning()) return true;
  Log::Warning("BattleManager",
               "StartDebugBattle prepared units but did not enter running state. {}, Controllers={}", counts,
               spawned);
  return false;
}

void BattleDebug::RegisterAll(BattleSide side, const CharacterList& characters, const CellList& cells,
                              BattlePlacement::Cells& occupied) {
  const BattleUnitList& units = manager_.units.Of(side);
  const char* label = side == BattleSide::Player ? "player" : "enemy";
  for (size_t i = 0; i < characters.size(); ++i) {
    if (!characters[i]) continue;
    const std::string& id = characters[i]->CharacterId();
    // The index i counts null entries too, because configured cells match the characters by their
    // place in the list. The fallback index is the size of the side's unit list instead.
    const Vec2Int cell = ResolveDebugInitialGridPosition(side, cells, int(i), int(units.size()), occupied);
    Log::Info("BattleManager", "Register debug {} begin. Index={}, Id={}, Position=({}, {})", label, i, id,
              cell.x, cell.y);
    const bool success = manager_.teams.RegisterUnit(characters[i], side, cell) != nullptr;
    Log::Info("BattleManager", "Register debug {} end. Index={}, Id={}, Success={}, {}Units={}", label, i, id,
              success, NameOf(side), units.size());
  }
}

Vec2Int BattleDebug::ResolveDebugInitialGridPosition(BattleSide side, const CellList& configured,
                                                     int sourceIndex, int fallbackIndex,
                                                     BattlePlacement::Cells& occupied) const {
  const BattlePlacement& placement = manager_.placement;
  if (sourceIndex >= 0 && sourceIndex < int(configured.size())) {
    const Vec2Int cell = configured[size_t(sourceIndex)];
    // The area is tested first, so a cell outside it is never marked as occupied. insert reports
    // false for a cell already taken: of two characters configured for the same cell, the first
    // keeps it and the second gets a fallback.
    if (placement.IsCellWithinDeploymentArea(side, cell) && occupied.insert(cell).second) return cell;
  }
  return placement.ResolveFallbackInitialGridPosition(
      side, placement.GetDefaultInitialGridPosition(side, fallbackIndex), occupied);
}

// A unit without an owner is placed behind its side and doesn't keep the player's side alive.
BattleUnitPtr BattleDebug::TryAddDebugUnit(const CharacterPtr& character, BattleSide side) {
  return manager_.summons.TryAddSummonUnit(character, side, BattleSource::DebugSummonOwner, nullptr);
}

bool BattleDebug::ForceEndBattle(BattleOutcome outcome) {
  if (!manager_.IsBattleRunning()) return false;
  // None is no result to end a battle with, so it is turned into a defeat of the player.
  manager_.EndBattle(outcome == BattleOutcome::None ? BattleOutcome::EnemyWin : outcome);
  return true;
}
