#pragma once
#include <string>
#include <string_view>

#include "items/inventory_grid_data.h"

class CharacterRuntime;

// Applies finished reagents to characters. A refusal changes nothing; the reason is empty on success.
namespace CharacterReagentService {

// Takes one bottle from this stack and fills the character's next free reagent slot.
bool TryUseReagentFromGrid(const InventoryGridData* sourceGrid, const ItemPtr& item, CharacterRuntime* target,
                           std::string& reason);

// Null for an unknown id and for any other item.
const ReagentItemData* FindFinishedReagent(std::string_view itemId);

// Upgrading an applied reagent keeps its slot. It costs no gold, only more bottles from the warehouse.
inline constexpr int AppliedReagentUpgradeExtraBottleCount = 2;
// The stronger form of a reagent; null when it has no upgrade recipe or that is still locked.
const ReagentItemData* FindUnlockedUpgrade(const ReagentItemData& reagent, std::string& reason);
bool CanUpgradeAppliedReagent(const CharacterRuntime* target, int slotIndex, std::string& reason);
bool TryUpgradeAppliedReagent(CharacterRuntime* target, int slotIndex, std::string& reason);

}  // namespace CharacterReagentService
