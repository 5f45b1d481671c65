#pragma once
#include <string>

#include "items/item_data.h"

// The least rarity that 全部拾取 takes; kept in the save.
namespace PickupRarityFilter {

int GetPersistedPickupRarityFilterIndex();  // 0: everything; 1 to 4: from uncommon to legendary
void SetPersistedPickupRarityFilterIndex(int index);
void CyclePickupRarityFilter();
bool Passes(Rarity rarity);
std::string Label();  // "全部", "史诗+"

}  // namespace PickupRarityFilter
