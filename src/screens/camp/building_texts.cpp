#include "screens/camp/building_texts.h"

#include <fmt/format.h>

#include "inventory/inventory_manager.h"
#include "kit/kit.h"

namespace {

// The line breaks fit the panel's card.
constexpr std::pair<std::string_view, const char*> BuildingEffects[] = {
    {"B_001", "\n解锁可招募的队员"},
    {"B_002", "\nLv1：仓库增加1页\nLv2：背包增加1级"},
    {"B_003", "\n撤离后恢复队员能量：\nLv0 30% / Lv1 40% /\nLv2 50% / Lv3 70%"},
    {"B_004", "\n解锁更高等级的试剂配方"},
    {"B_005", ""},
    {"B_006", "\n撤离后恢复队员生命：\nLv0 30% / Lv1 40% /\nLv2 50% / Lv3 70%"},
};

std::string RequirementEntry(const std::string& label, int owned, int required) {
  const Color color = owned >= required ? kit::colors::Text : kit::colors::Bad;
  return fmt::format("<color={}>{}: {}/{}</color>", color.ToHex(), label, owned, required);
}

std::vector<std::string> RequirementEntries(const BuildingLevelConfig& level) {
  const InventoryManager& inventory = InventoryManager::Require();
  std::vector<std::string> entries;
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
  for (const auto& [id, effects] : BuildingEffects)
    if (id == buildingId)
      return fmt::format("<color={}>建筑作用：</color>\n提升可收藏的个数{}", kit::colors::Gold.ToHex(),
                         effects);
  return "升级后可提升该建筑的功能效果。";
}

std::string BuildingRequirementText(const BuildingLevelConfig* next) {
  const std::vector<std::string> entries = next ? RequirementEntries(*next) : std::vector<std::string>();
  if (entries.empty()) return "无需额外升级材料";
  std::string text = entries.front();
  for (size_t i = 1; i < entries.size(); ++i) text += (i % 2 ? " <pos=50%>" : "\n") + entries[i];
  return text;
}
