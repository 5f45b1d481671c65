#pragma once
#include <string>

#include "characters/character_runtime.h"
#include "items/equipment/charm.h"

class InventoryManager;

// Move a charm from the inventory to a character, and back to the bag or warehouse. A refusal changes
// nothing.
namespace CharacterCharmService {

bool TryEquip(InventoryManager& inventory, const ItemPtr& source, CharacterRuntime& character,
              std::string& reason);
bool TryUnequip(InventoryManager& inventory, CharacterRuntime& character, CharacterCharmSlot slot,
                std::string& reason);

}  // namespace CharacterCharmService
