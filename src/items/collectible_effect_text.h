#pragma once
#include <string>
#include <vector>

#include "items/building_material_data.h"

// "玩家攻击力 +15%"; empty for an effect without a value.
std::string CollectibleEffectText(const CollectibleEffectEntry& effect);
// One line for each effect of that collection level.
std::vector<std::string> CollectibleEffectLines(const BuildingMaterialItemData& item, int level);
