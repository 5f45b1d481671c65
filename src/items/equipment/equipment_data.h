#pragma once
#include <vector>

#include "basics/trait_definition.h"
#include "items/item_data.h"

// An equipment definition; itemSubType names its slot.
struct EquipmentData : ItemData {
  int requiredLevel = 1;
  float manaCostPerShot = 0;  // of ranged weapons
  std::vector<ItemStatBonus> statBonuses;
  std::vector<const CharacterTraitDefinitionSO*> traitBonuses;

  FIELDS_AFTER(ItemData, requiredLevel, manaCostPerShot, statBonuses, traitBonuses)
};
