/*
 * Holds two separate lists of characters and their grid cells, one for the player's side and one
 * for the enemy's. The public setters and getters only choose the list; two shared static helpers
 * do the work.
 */
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/data/fields.h"

struct BattleFormationEntry {
  std::string characterId;
  Vec2Int gridPosition;

  FIELDS(characterId, gridPosition)
};

// Which cell of the battle grid each character takes, by side.
class BattleFormationLayout {
 public:
  const std::vector<BattleFormationEntry>& PlayerEntries() const { return playerEntries; }
  const std::vector<BattleFormationEntry>& EnemyEntries() const { return enemyEntries; }
  // Tells about the player's side alone; a layout with just enemies answers false.
  bool HasEntries() const { return !playerEntries.empty(); }
  bool HasEnemyEntries() const { return !enemyEntries.empty(); }
  void Clear() { *this = {}; }

  // One entry per character; a blank id is ignored.
  void SetPlayerPosition(std::string_view characterId, Vec2Int cell) {
    // Cells are not checked against each other, so two characters can be given the same one.
    Set(playerEntries, characterId, cell);
  }
  void SetEnemyPosition(std::string_view characterId, Vec2Int cell) { Set(enemyEntries, characterId, cell); }
  bool TryGetPlayerPosition(std::string_view characterId, Vec2Int& cell) const {
    return TryGet(playerEntries, characterId, cell);
  }
  bool TryGetEnemyPosition(std::string_view characterId, Vec2Int& cell) const {
    return TryGet(enemyEntries, characterId, cell);
  }

  // Both lists are private, so they are named here for the field machinery.
  FIELDS(playerEntries, enemyEntries)

 private:
  static void Set(std::vector<BattleFormationEntry>& entries, std::string_view characterId, Vec2Int cell);
  static bool TryGet(const std::vector<BattleFormationEntry>& entries, std::string_view characterId,
                     Vec2Int& cell);

  std::vector<BattleFormationEntry> playerEntries, enemyEntries;
};
