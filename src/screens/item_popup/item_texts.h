#pragma once
#include <string>

#include "items/building_material_data.h"
#include "items/item_runtime.h"

// The texts of the item popup.
namespace ItemTexts {

std::string RarityName(Rarity rarity);
std::string TypeLine(const ItemRuntime& item);    // "装备 武器  需要lv5"
std::string WeaponLine(const ItemRuntime& item);  // shot cost and range; empty for other items
// The item's own text followed by its effects. Affixes and free affix slots carry colour tags.
std::string Description(const ItemRuntime& item);
// The effects at the current collection level, at least level 1. Empty without any.
std::string CollectiblePreview(const BuildingMaterialItemData& item);

}  // namespace ItemTexts
