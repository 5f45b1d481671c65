/*
 * Derives container sizes from the player's progress. Bags go through a level, summed from several
 * sources and clamped, and then through the layout for that level; the warehouse gets a page count
 * for each item type. Nothing is cached, so each call reflects the current characters, buildings
 * and collection, and a missing manager simply adds nothing. The starting character count must be
 * captured before new characters join, or they won't count as gained.
 */
#include "inventory/inventory_capacity.h"

#include <algorithm>

#include "basics/game_progress.h"
#include "characters/player_manager.h"
#include "engine/core/text.h"
#include "items/collection_bonuses.h"

namespace {

constexpr int MostGainedLevels = 4;

int OwnedCharacterCount() {
  const PlayerManager* players = PlayerManager::Instance();
  return players ? int(players->PlayerCharacterList().size()) : 0;
}

// All or nothing: with unlock level 2 and bonus 1, building level 1 gives 0, and levels 2 and 5
// both give 1. An unlock level below 1 counts as 1, so level 0 earns nothing.
int BuildingBonus(const std::string& buildingId, int unlockLevel, int bonus) {
  const IBuildingLevels* buildings = IBuildingLevels::Current();
  if (!buildings || IsBlank(buildingId)) return 0;
  return buildings->GetCurrentLevel(buildingId) >= std::max(1, unlockLevel) ? std::max(0, bonus) : 0;
}

}  // namespace

int InventoryCapacity::ResolveCurrentBagLevel() const {
  const int fromBuilding =
      BuildingBonus(settings.warehouseBuildingId, settings.warehouseBagLevelBonusUnlockLevel,
                    settings.warehouseBagLevelBonus);
  return ResolveContainerLevel(settings.baseBagLevel, settings.maxBagLevel, fromBuilding);
}

int InventoryCapacity::ResolveCurrentPortableMedicalBagLevel() const {
  return ResolveContainerLevel(settings.basePortableMedicalBagLevel, settings.maxPortableMedicalBagLevel, 0);
}

Vec2Int InventoryCapacity::GetCurrentBagSize() const {
  return ResolveContainerSize(settings.bagLevelLayouts, ResolveCurrentBagLevel());
}

Vec2Int InventoryCapacity::GetCurrentPortableMedicalBagSize() const {
  return ResolveContainerSize(settings.portableMedicalBagLevelLayouts,
                              ResolveCurrentPortableMedicalBagLevel());
}

int InventoryCapacity::GetEffectiveWarehousePageCount(ItemType type) const {
  const ICollectionBonuses* collection = ICollectionBonuses::Current();
  const int fromBuilding = BuildingBonus(settings.warehouseBuildingId, settings.warehousePageBonusUnlockLevel,
                                         settings.warehousePageBonusPerType);
  const int fromCollection = collection ? std::max(0, collection->WarehousePageBonus(type)) : 0;
  // With a base of 3, 1 from the building and 2 purchased, a type has 6 pages.
  return std::max(1, settings.basePageCount + fromBuilding + fromCollection +
                         purchases.GetPurchasedWarehousePageCount(type));
}

bool InventoryCapacity::IsWarehouseBuilding(std::string_view buildingId) const {
  return !IsBlank(buildingId) && buildingId == settings.warehouseBuildingId;
}

void InventoryCapacity::CaptureInitialOwnedCharacterCountIfNeeded() {
  // Negative means not captured yet, so later calls keep the first count.
  if (initialOwnedCharacterCount_ < 0) initialOwnedCharacterCount_ = OwnedCharacterCount();
}

int InventoryCapacity::ResolveContainerLevel(int baseLevel, int maxLevel, int extraLevels) const {
  // Starting with 2 characters, 5 now give 3 levels and 9 give 4, the limit. Owning fewer than at
  // the start costs nothing. Before the capture, all owned characters count.
  const int gained =
      std::clamp(OwnedCharacterCount() - std::max(0, initialOwnedCharacterCount_), 0, MostGainedLevels);
  const ICollectionBonuses* collection = ICollectionBonuses::Current();
  const int fromCollection = collection ? std::max(0, collection->BagLevelBonus()) : 0;
  return std::clamp(std::max(1, baseLevel) + gained + fromCollection + extraLevels, 1, std::max(1, maxLevel));
}

// A level without a layout uses the highest level's.
Vec2Int InventoryCapacity::ResolveContainerSize(const std::vector<BagLevelLayout>& layouts, int level) {
  BagLevelLayout chosen;
  for (const BagLevelLayout& layout : layouts) {
    // An exact match may come after a higher level in an unsorted list, hence the first test, and
    // it ends the search. Otherwise the highest level wins, and the later of two equal ones. An
    // empty list leaves the 4 by 4 default.
    if (layout.level == level || layout.level >= chosen.level) chosen = layout;
    if (layout.level == level) break;
  }
  return {std::max(1, chosen.width), std::max(1, chosen.height)};
}
