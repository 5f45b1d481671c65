#include "items/collection_bonuses.h"

#include <algorithm>

int GetEffectiveRequiredLevel(const ItemRuntime& item) {
  const ICollectionBonuses* bonuses = ICollectionBonuses::Current();
  int offset = bonuses ? bonuses->EquipmentRequiredLevelOffset() : 0;
  if (auto* piece = dynamic_cast<const EquipItemRuntime*>(&item))
    return piece->GetEffectiveRequiredLevel(offset);
  auto* equipment = dynamic_cast<const EquipmentData*>(item.Data());
  return equipment ? std::max(1, std::max(1, equipment->requiredLevel) + offset) : 0;
}
