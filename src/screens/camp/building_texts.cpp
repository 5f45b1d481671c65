/*
 * Builds the two rich texts of a building's panel: what the building does, and what its next level
 * needs. The effect text is looked up by building id, with its numbers read from the map and
 * warehouse settings. The requirement text sets the level's demands against current warehouse
 * stock, so it must be rebuilt when that stock changes. Nothing is kept between calls.
 */
#include "screens/camp/building_texts.h"

#include <fmt/format.h>

#include "engine/core/text.h"
#include "engine/data/settings.h"
#include "inventory/inventory_manager.h"
#include "kit/kit.h"
#include "map/map_settings.h"

namespace {

// The levels come in as fractions and are printed as rounded whole percents, so 0.25 reads 25%.
std::string RecoveryText(const char* stat, float level0, float level1, float level2, float level3) {
  const auto percent = [](float share) { return RoundToInt(share * 100); };
  return fmt::format("\n撤离后恢复队员{}：\nLv0 {}% / Lv1 {}% /\nLv2 {}% / Lv3 {}%", stat, percent(level0),
                     percent(level1), percent(level2), percent(level3));
}

std::string WarehouseText() {
  const InventoryCapacitySettings& capacity = InventoryManager::Require().capacity.settings;
  return fmt::format("\nLv{}：仓库增加{}页\nLv{}：背包增加{}级", capacity.warehousePageBonusUnlockLevel,
                     capacity.warehousePageBonusPerType, capacity.warehouseBagLevelBonusUnlockLevel,
                     capacity.warehouseBagLevelBonus);
}

// Owning exactly the required amount counts as enough: 3/3 keeps the text colour, 2/3 turns to the
// bad one.
std::string RequirementEntry(const std::string& label, int owned, int required) {
  return kit::Colored(fmt::format("{}: {}/{}", label, owned, required),
                      owned >= required ? kit::colors::Text : kit::colors::Bad);
}

std::vector<std::string> RequirementEntries(const BuildingLevelConfig& level) {
  const InventoryManager& inventory = InventoryManager::Require();
  std::vector<std::string> entries;
  // Demands for a kind of material come first, then those for specific items. Entries that do not
  // count are left out and take no column.
  for (const BuildingMaterialRequirement& need : level.materialRequirements)
    if (need.Counts())
      entries.push_back(RequirementEntry(MaterialKindDisplayName(need.materialKind),
                                         inventory.GetWarehouseMaterialAmount(need.materialKind),
                                         need.requiredAmount));
  for (const BuildingUpgradeMaterialCost& cost : level.materialCosts)
    if (cost.Counts())
      entries.push_back(RequirementEntry(cost.item->DisplayName(),
                                         inventory.GetMaterialWarehouseItemCount(*cost.item), cost.count));
  return entries;
}

}  // namespace

std::string BuildingEffectDescription(std::string_view buildingId) {
  // The whole table is built before the lookup, so the map settings and InventoryManager are
  // needed whatever id is passed.
  const BaseReturnRatios& share = Settings<MapSettings>("MapSettings").baseReturn;
  // The line breaks fit the panel's card.
  const std::pair<std::string_view, std::string> buildingEffects[] = {
      {"B_001", "\n解锁可招募的队员"},
      {"B_002", WarehouseText()},
      {"B_003",
       RecoveryText("能量", share.energyRoomLevel0ReturnManaRatio, share.energyRoomLevel1ReturnManaRatio,
                    share.energyRoomLevel2ReturnManaRatio, share.energyRoomLevel3ReturnManaRatio)},
      {"B_004", "\n解锁更高等级的试剂配方"},
      {"B_005", ""},
      {"B_006",
       RecoveryText("生命", share.medicalRoomLevel0ReturnHealRatio, share.medicalRoomLevel1ReturnHealRatio,
                    share.medicalRoomLevel2ReturnHealRatio, share.medicalRoomLevel3ReturnHealRatio)},
  };
  // An empty effect still gives the heading and the shared line about collectibles; an id outside
  // the table gets the general sentence.
  for (const auto& [id, effects] : buildingEffects)
    if (id == buildingId)
      return kit::Colored("建筑作用：", kit::colors::Gold) + "\n提升可收藏的个数" + effects;
  return "升级后可提升该建筑的功能效果。";
}

std::string BuildingRequirementText(const BuildingLevelConfig* next) {
  const std::vector<std::string> entries = next ? RequirementEntries(*next) : std::vector<std::string>();
  // The last level (null) and a level without counted demands read the same.
  if (entries.empty()) return "无需额外升级材料";
  std::string text = entries.front();
  // Odd entries go to the right half of the line, even ones start a new line: three entries give
  // the first and second side by side and the third below.
  for (size_t i = 1; i < entries.size(); ++i) text += (i % 2 ? " <pos=50%>" : "\n") + entries[i];
  return text;
}
