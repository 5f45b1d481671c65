#pragma once
#include <string>

#include "items/inventory_grid_data.h"

class CharacterRuntime;

// Applies finished reagents to characters. A refusal changes nothing; the reason is empty on success.
namespace CharacterReagentService {

// Takes one bottle from this stack and fills the character's next free reagent slot.
bool TryUseReagentFromGrid(const InventoryGridData* sourceGrid, const ItemPtr& item, CharacterRuntime* target,
                           std::string& reason);

}  // namespace CharacterReagentService
