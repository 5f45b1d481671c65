#pragma once
#include <string>

#include "items/item_data.h"

// The minimum rarity that the pickup-all button takes; stored in the save.
namespace PickupRarityFilter {

int GetPersistedPickupRarityFilterIndex();  // 0: no filter; 1 to 4: Uncommon to Legendary
void SetPersistedPickupRarityFilterIndex(int index);
void CyclePickupRarityFilter();
bool Passes(Rarity rarity);
std::string Label();  // "全部", "史诗+"

}  // namespace PickupRarityFilter
