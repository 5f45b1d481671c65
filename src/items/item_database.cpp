/*
 * Picks the colour of a rarity and decides whether progress in the game has unlocked an item.
 * ItemCatalogue::CanDrop builds on the second.
 */
#include "items/item_database.h"

#include <algorithm>

#include "basics/game_progress.h"
#include "engine/core/text.h"

Color RarityConfig::GetColor(Rarity rarity) const {
  // If a rarity is listed twice, the first entry wins.
  for (const RarityData& setting : raritySettings)
    if (setting.rarity == rarity) return setting.color;
  return Color::White;
}

bool ItemUnlockUtility::IsUnlocked(const ItemData* item) {
  if (!item || !IGameProgress::IsPhaseOpen(std::max(1, item->requiredGamePhase))) return false;
  // A building requirement without a building id is ignored.
  if (!item->requiresBuildingUnlock || IsBlank(item->unlockBuildingId)) return true;
  const IBuildingLevels* buildings = IBuildingLevels::Current();
  // Without a current IBuildingLevels the item stays locked. A required level below 1 counts as 1.
  return buildings &&
         buildings->GetCurrentLevel(item->unlockBuildingId) >= std::max(1, item->unlockBuildingLevel);
}

Color RarityColor(Rarity rarity) {
  const auto* config = Definitions::Find<RarityConfig>("RarityConfig");
  return config ? config->GetColor(rarity) : Color::White;
}
