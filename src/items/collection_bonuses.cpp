/*
 * Works out the level needed to equip an item, shifted by the offset from the player's collection.
 * An owned piece also counts its own affixes, bare data has only its listed level, and
 * non-equipment gives 0.
 */
#include "items/collection_bonuses.h"

#include <algorithm>

static int RequiredLevelOffset() {
  const ICollectionBonuses* bonuses = ICollectionBonuses::Current();
  // Without a current bonuses service the offset is 0, so levels stay as listed.
  return bonuses ? bonuses->EquipmentRequiredLevelOffset() : 0;
}

int GetEffectiveRequiredLevel(const ItemRuntime& item) {
  auto* piece = dynamic_cast<const EquipItemRuntime*>(&item);
  if (piece) return piece->GetEffectiveRequiredLevel(RequiredLevelOffset());
  return item.Data() ? GetEffectiveRequiredLevel(*item.Data()) : 0;
}

int GetEffectiveRequiredLevel(const ItemData& item) {
  auto* equipment = dynamic_cast<const EquipmentData*>(&item);
  // The inner max lifts an unset level to 1 before the offset, the outer one keeps the result at 1
  // or more: level 0 with offset -3 gives max(1, 1 - 3) = 1.
  return equipment ? std::max(1, std::max(1, equipment->requiredLevel) + RequiredLevelOffset()) : 0;
}
