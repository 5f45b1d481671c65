/*
 * Treats each list as a small map searched from the front by exact character id.
 */
#include "characters/formation_layout.h"

#include "engine/core/text.h"

void BattleFormationLayout::Set(std::vector<BattleFormationEntry>& entries, std::string_view characterId,
                                Vec2Int cell) {
  if (IsBlank(characterId)) return;
  for (BattleFormationEntry& entry : entries)
    if (entry.characterId == characterId) {
      // Overwriting in place keeps the entry's position in the list.
      entry.gridPosition = cell;
      return;
    }
  entries.push_back({std::string(characterId), cell});
}

bool BattleFormationLayout::TryGet(const std::vector<BattleFormationEntry>& entries,
                                   std::string_view characterId, Vec2Int& cell) {
  // Reset first, so a miss never leaves the caller's old cell behind.
  cell = {};
  for (const BattleFormationEntry& entry : entries) {
    if (entry.characterId != characterId) continue;
    cell = entry.gridPosition;
    return true;
  }
  return false;
}
