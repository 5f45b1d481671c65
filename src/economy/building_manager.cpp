/*
 * Keeps the current level of the camp's buildings and raises it, either for gold and materials or
 * by advertisement. Definitions come in at construction; the runtime states are matched to them by
 * buildingId and completed at creation and after a load. Both ways of upgrading meet in Upgrade,
 * which checks, pays if required, sets the level, unlocks items and raises the event, in that
 * order. The unlocked items are not kept here: they are derived again from the levels.
 */
#include "economy/building_manager.h"

#include <fmt/format.h>

#include <algorithm>
#include <limits>
#include <map>

#include "basics/refusal.h"
#include "basics/resources.h"
#include "economy/building_unlock_service.h"
#include "engine/core/log.h"
#include "engine/core/text.h"
#include "inventory/inventory_manager.h"
#include "inventory/warehouse_receipt.h"

namespace {

// Taking the container as auto& lets const queries and the writing code share this search. An
// unknown id gives the end iterator.
auto FindState(auto& states, std::string_view buildingId) {
  return std::ranges::find(states, buildingId, &BuildingRuntimeData::buildingId);
}

// The panel counts a material of two kinds for both. Taken for the one, it has therefore paid for the other
// too.
bool PayMaterialValues(InventoryManager& inventory, const std::vector<BuildingMaterialRequirement>& costs) {
  const auto owned = [&](MaterialKind kind) { return inventory.GetWarehouseMaterialAmount(kind); };
  std::map<MaterialKind, int> before;
  // The stock of all kinds is noted before anything is taken. Say 5 of A and 3 of B are due, with
  // 4 of B owned, and paying A uses up items worth 2 of B. Then paid is 4 - 2 = 2 for B, and only
  // 1 more is taken.
  for (const BuildingMaterialRequirement& cost : costs) before[cost.materialKind] = owned(cost.materialKind);
  for (const BuildingMaterialRequirement& cost : costs) {
    if (!cost.Counts()) continue;
    const int paid = before[cost.materialKind] - owned(cost.materialKind);
    if (!inventory.TryConsumeWarehouseMaterial(cost.materialKind, cost.requiredAmount - paid)) return false;
    // Noted afresh so that a second requirement of the same kind doesn't take this payment for its
    // own: two requirements of 5 take 10 in all.
    before[cost.materialKind] = owned(cost.materialKind);
  }
  return true;
}

// Costs can be affordable separately but not together; a failed payment is refunded in full.
bool Pay(const std::string& buildingId, const BuildingLevelConfig& target, std::string& reason) {
  const auto refuse = [&](const char* text, const char* step) {
    reason = text;
    Log::Warning("BuildingManager", "TryUpgradeInternal {} failed: buildingId={}, targetLevel={}", step,
                 buildingId, target.level);
    return false;
  };
  ResourceService& wallet = ResourceService::Require();
  InventoryManager& inventory = InventoryManager::Require();
  // Gold goes first: if it fails, nothing has been taken yet and there is nothing to refund.
  if (!wallet.TrySpend(ResourceType::Gold, target.goldCost,
                       fmt::format("BuildingUpgrade:{}:{}", buildingId, target.level)))
    return refuse("扣除金币失败。", "gold spend");
  // Made before the first item is taken, so that it covers both the material values and the items.
  WarehouseReceipt receipt(inventory);
  if (!PayMaterialValues(inventory, target.materialRequirements))
    refuse("扣除材料值失败。", "material value consume");
  // A reason set by an earlier step skips all the remaining items.
  for (const BuildingUpgradeMaterialCost& cost : target.materialCosts)
    if (reason.empty() && cost.Counts() && !inventory.TryConsumeMaterialWarehouseItem(*cost.item, cost.count))
      refuse("扣除材料失败。", "material consume");
  // From the material steps on, an empty reason is the sign of success. This needs reason to be
  // empty on entry, which Upgrade ensures by calling FindNextLevel just before.
  if (reason.empty()) return true;
  // The receipt was made for the inventory alone, so the gold is returned separately.
  receipt.GiveBack();
  wallet.Add(ResourceType::Gold, target.goldCost,
             fmt::format("BuildingUpgradeRollback:{}:{}", buildingId, target.level));
  return false;
}

}  // namespace

BuildingManager::BuildingManager(std::vector<const BuildingDefinitionSO*> definitions)
    : buildingDefinitions_(std::move(definitions)) {}

void BuildingManager::OnCreated() {
  Provide();
  // States must exist before the unlocks are recorded, since a building may start above level 0
  // and bring unlocked items with it.
  AddMissingStates();
  RecordUnlocks();
}

// Queries.

int BuildingManager::GetCurrentLevel(std::string_view buildingId) const {
  const BuildingRuntimeData* state = TryGetRuntime(buildingId);
  // An unknown building looks like an empty plot here; TryGetRuntime tells the two apart.
  return state ? state->currentLevel : 0;
}

const BuildingRuntimeData* BuildingManager::TryGetRuntime(std::string_view buildingId) const {
  const auto found = FindState(runtimeStates_, buildingId);
  // Points into runtimeStates_, which LoadRuntimeStates clears, so don't keep it across a load.
  return found == runtimeStates_.end() ? nullptr : &*found;
}

const BuildingDefinitionSO* BuildingManager::TryGetDefinition(std::string_view buildingId) const {
  // The projection reads through the stored pointers, so the list must not contain null.
  const auto found = std::ranges::find(buildingDefinitions_, buildingId, &BuildingDefinitionSO::buildingId);
  return found == buildingDefinitions_.end() ? nullptr : *found;
}

const BuildingLevelConfig* BuildingManager::TryGetNextLevelConfig(std::string_view buildingId) const {
  const BuildingDefinitionSO* building = TryGetDefinition(buildingId);
  return building ? building->GetNextLevelConfig(GetCurrentLevel(buildingId)) : nullptr;
}

// Upgrading.

const BuildingLevelConfig* BuildingManager::FindNextLevel(const std::string& buildingId,
                                                          std::string& reason) const {
  const BuildingRuntimeData* state = TryGetRuntime(buildingId);
  const BuildingLevelConfig* target = TryGetNextLevelConfig(buildingId);
  // The checks below report the first obstacle only, and their order matters: target is also null
  // for an unknown building, so a null target means the highest level only after the other cases
  // are ruled out.
  reason.clear();
  if (IsBlank(buildingId))
    reason = "建筑 ID 为空。";
  else if (!TryGetDefinition(buildingId))
    reason = "未找到建筑配置：" + buildingId + "。";
  else if (!state)
    reason = "未找到建筑运行时数据：" + buildingId + "。";
  else if (!state->isUnlocked)
    reason = "该建筑尚未解锁。";
  else if (!target)
    reason = "已经达到最高等级。";
  return reason.empty() ? target : nullptr;
}

bool BuildingManager::CanUpgrade(const std::string& buildingId, std::string& reason) const {
  const BuildingLevelConfig* target = FindNextLevel(buildingId, reason);
  if (!target) return false;
  // Instance rather than Require, so that a missing service becomes a reason for refusal.
  const ResourceService* wallet = ResourceService::Instance();
  const InventoryManager* inventory = InventoryManager::Instance();
  if (!wallet) return Refuse(reason, "资源系统未初始化。");
  if (!wallet->CanAfford(ResourceType::Gold, target->goldCost)) return Refuse(reason, "金币不足。");
  if (!inventory) return Refuse(reason, "InventoryManager is missing.");

  for (const BuildingMaterialRequirement& wanted : target->materialRequirements) {
    const int owned = inventory->GetWarehouseMaterialAmount(wanted.materialKind);
    if (!wanted.Counts() || owned >= wanted.requiredAmount) continue;
    // Names only what is lacking: with 10 required and 7 owned, the message says x3.
    return Refuse(reason, fmt::format("材料值不足：{} x{}。", MaterialKindDisplayName(wanted.materialKind),
                                      wanted.requiredAmount - owned));
  }
  for (const BuildingUpgradeMaterialCost& cost : target->materialCosts) {
    if (!cost.Counts()) continue;
    const int owned = inventory->GetMaterialWarehouseItemCount(*cost.item);
    if (owned >= cost.count) continue;
    return Refuse(reason, fmt::format("材料不足：{} x{}。", cost.item->DisplayName(), cost.count - owned));
  }
  return true;
}

bool BuildingManager::CanUpgradeByAd(const std::string& buildingId, std::string& reason) const {
  if (!FindNextLevel(buildingId, reason)) return false;
  if (!IsLowestLevelBuilding(buildingId)) reason = "只有当前最低级建筑可以使用广告升级";
  // FindNextLevel has left reason empty, so it is filled only if the building isn't among the
  // lowest. Costs play no part in this check.
  return reason.empty();
}

bool BuildingManager::TryUpgrade(const std::string& buildingId, std::string& reason) {
  return Upgrade(buildingId, true, reason);
}

bool BuildingManager::TryUpgradeByAd(const std::string& buildingId, std::string& reason) {
  return Upgrade(buildingId, false, reason);
}

bool BuildingManager::Upgrade(const std::string& buildingId, bool paid, std::string& reason) {
  const char* attempt = paid ? "TryUpgrade" : "TryUpgradeByAd";
  const int level = GetCurrentLevel(buildingId);
  Log::Info("BuildingManager", "{} start: buildingId={}, currentLevel={}", attempt, buildingId, level);
  const bool allowed = paid ? CanUpgrade(buildingId, reason) : CanUpgradeByAd(buildingId, reason);
  // The second FindNextLevel fetches the target and leaves reason empty for Pay. After a refusal
  // it is not called, which preserves the reason for the log and the caller.
  const BuildingLevelConfig* target = allowed ? FindNextLevel(buildingId, reason) : nullptr;
  if (!target) {
    Log::Warning("BuildingManager", "{} blocked: buildingId={}, currentLevel={}, reason={}", attempt,
                 buildingId, level, reason);
    return false;
  }
  const char* spendResources = paid ? "True" : "False";
  Log::Info("BuildingManager",
            "TryUpgradeInternal next level resolved: buildingId={}, from={}, to={}, spendResources={}",
            buildingId, level, target->level, spendResources);
  // The last step that can refuse; until here the level is unchanged.
  if (paid && !Pay(buildingId, *target, reason)) return false;
  // A target exists only if FindNextLevel found a state, so the result is not compared with the
  // end.
  FindState(runtimeStates_, buildingId)->currentLevel = target->level;
  Log::Info("BuildingManager",
            "TryUpgradeInternal success: buildingId={}, newCurrentLevel={}, spendResources={}", buildingId,
            target->level, spendResources);
  BuildingUnlockService::Require().UnlockItems(target->unlockItems);
  // Raised last, so that listeners already find the new level and the unlocked items.
  OnBuildingUpgraded.Raise(buildingId, target->level);
  return true;
}

bool BuildingManager::IsLowestLevelBuilding(std::string_view buildingId) const {
  const BuildingRuntimeData* own = TryGetRuntime(buildingId);
  // Ties count as lowest: with unlocked buildings at 2, 2 and 3, both at level 2 qualify. Locked
  // buildings are ignored, and negative levels compare as 0.
  return own && own->isUnlocked && std::ranges::none_of(runtimeStates_, [&](const auto& other) {
           return other.isUnlocked && std::max(0, other.currentLevel) < std::max(0, own->currentLevel);
         });
}

// Collectibles.

bool BuildingManager::TryGetCollectibleCapacity(std::string_view buildingId, int& capacity) const {
  capacity = 0;
  const BuildingDefinitionSO* building = TryGetDefinition(buildingId);
  const BuildingRuntimeData* state = TryGetRuntime(buildingId);
  if (!building || !state || !state->isUnlocked) return false;
  // Level 0 has no config, so an unlocked empty plot gives true with capacity 0; false means
  // unknown or locked. Unlimited becomes the largest int, which callers can compare like any other
  // capacity.
  if (const BuildingLevelConfig* config = building->GetLevelConfig(state->currentLevel))
    capacity =
        config->collectibleCapacity < 0 ? std::numeric_limits<int>::max() : config->collectibleCapacity;
  return true;
}

bool BuildingManager::TryGetCollectibleCapacity(ItemSubType subType, std::string& buildingId,
                                                int& capacity) const {
  capacity = 0;
  // The first call fills in the buildingId that the second one reads, so the order is fixed.
  return TryGetCollectibleBuildingId(subType, buildingId) && TryGetCollectibleCapacity(buildingId, capacity);
}

bool BuildingManager::TryGetCollectibleCapacity(const BuildingMaterialItemData* item, std::string& buildingId,
                                                int& capacity) const {
  capacity = 0;
  buildingId.clear();
  if (!item) return false;
  // A building named by the item takes precedence over its subtype. If that building is unknown or
  // locked, the result is false, with no second try by subtype.
  if (IsBlank(item->unlockBuildingId))
    return TryGetCollectibleCapacity(item->itemSubType, buildingId, capacity);
  buildingId = item->unlockBuildingId;
  return TryGetCollectibleCapacity(buildingId, capacity);
}

bool BuildingManager::TryGetCollectibleBuildingId(ItemSubType subType, std::string& buildingId) const {
  buildingId.clear();
  // None is also the default of buildings without collectibles, so searching for it would match
  // one of those.
  if (subType == ItemSubType::None) return false;
  // The first match in definition order wins; one with an empty id doesn't end the search.
  for (const BuildingDefinitionSO* building : buildingDefinitions_)
    if (buildingId.empty() && building->collectibleSubType == subType) buildingId = building->buildingId;
  return !buildingId.empty();
}

// States.

void BuildingManager::LoadRuntimeStates(const std::vector<BuildingRuntimeData>& states) {
  runtimeStates_.clear();
  for (const BuildingRuntimeData& state : states) {
    // If an id occurs twice, the later state replaces the earlier one in its place. Blank ids are
    // dropped, while ids without a definition are kept.
    const auto known = FindState(runtimeStates_, state.buildingId);
    if (known != runtimeStates_.end())
      *known = state;
    else if (!IsBlank(state.buildingId))
      runtimeStates_.push_back(state);
  }
  AddMissingStates();
  // Reset before recording, or unlocks from the state before the load would remain. The event
  // comes last, when levels and unlocks agree again.
  BuildingUnlockService::Require().ResetToDefaults();
  RecordUnlocks();
  OnRuntimeStatesLoaded.Raise();
}

// Adds buildings that a loaded list doesn't know yet, at their initial level, and leaves existing
// states alone.
void BuildingManager::AddMissingStates() {
  for (const BuildingDefinitionSO* building : buildingDefinitions_)
    if (!TryGetRuntime(building->buildingId))
      runtimeStates_.push_back({building->buildingId, building->InitialLevel()});
}

void BuildingManager::RecordUnlocks() const {
  BuildingUnlockService& unlocks = BuildingUnlockService::Require();
  // Replays the unlocks of each level reached. The limit matters because loaded levels are not
  // clamped: at level 5 with 3 defined, it stops at 3, whereas GetLevelConfig(4) would give null.
  // States without a definition are skipped.
  for (const BuildingRuntimeData& state : runtimeStates_)
    if (const BuildingDefinitionSO* building = TryGetDefinition(state.buildingId))
      for (int level = 1; level <= std::min(state.currentLevel, building->MaxLevel()); ++level)
        unlocks.UnlockItems(building->GetLevelConfig(level)->unlockItems);
}
