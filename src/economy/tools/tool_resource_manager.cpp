/*
 * Keeps a list of tool counts and turns warehouse goods into tools. Count changes made through
 * AddQuantity and TryConsumeQuantity end in SetQuantity, which writes through Store and then
 * raises the events; a load calls Store directly and raises one event at the end. Crafting runs
 * from ValidateRecipe through CanCraft to TryCraft, which pays line by line under a warehouse
 * receipt before it adds the output. The refusing methods put a message for the player in
 * `reason`.
 */
#include "economy/tools/tool_resource_manager.h"

#include <algorithm>

#include "basics/refusal.h"
#include "inventory/inventory_manager.h"
#include "inventory/warehouse_receipt.h"
#include "items/collection_bonuses.h"

namespace {

constexpr const char* InvalidTool = "工具配置无效。";
constexpr const char* NoValidMaterial = "工具配方未配置有效材料。";
constexpr const char* TooFewCollectibles = "建筑收藏品不足。";

// Returns the first entry with this id, or end. The caller must trim the id, since only case is
// ignored here. `auto&` lets the same search serve const and mutable lists.
auto FindToolEntry(auto& entries, std::string_view normalizedId) {
  return std::ranges::find_if(
      entries, [&](const auto& entry) { return EqualsIgnoreCase(entry.toolId, normalizedId); });
}

// Takes one cost line from the warehouse. It dereferences `material` unchecked, so the recipe must
// have passed ValidateRecipe and the line must have a positive count.
bool PayToolCost(InventoryManager& inventory, const ToolCraftMaterialCost& cost, std::string& reason) {
  if (cost.IsAnyCollectible())
    return inventory.TryConsumeCollectibleWarehouseItems(cost.count, nullptr) ||
           Refuse(reason, "扣除建筑收藏品失败。");
  return inventory.TryConsumeMaterialWarehouseItem(*cost.material, cost.count) ||
         Refuse(reason, "扣除建筑材料失败。");
}

}  // namespace

// Counts.

int ToolResourceManager::GetQuantity(std::string_view toolId) const {
  // A tool without an entry counts as 0, the same as one whose entry has dropped to 0.
  const auto entry = FindToolEntry(quantities_, Trim(toolId));
  return entry == quantities_.end() ? 0 : entry->quantity;
}

// Writes a count without raising an event. An existing entry keeps its place and the spelling it
// was first stored with, and a count of 0 stays as an entry.
void ToolResourceManager::Store(const std::string& normalizedId, int quantity) {
  if (const auto entry = FindToolEntry(quantities_, normalizedId); entry != quantities_.end())
    entry->quantity = quantity;
  else
    quantities_.push_back({normalizedId, quantity});
}

void ToolResourceManager::SetQuantity(std::string_view toolId, int quantity) {
  const std::string id = Trim(toolId);
  if (id.empty()) return;
  // The old count is read before Store overwrites it, because the event reports both. Negative
  // input becomes 0: setting -4 over a count of 3 raises (id, 3, 0).
  const int before = GetQuantity(id), after = std::max(0, quantity);
  // Listeners run after the write, so a GetQuantity call from a handler already sees the new
  // count. Setting the same count again raises nothing.
  Store(id, after);
  if (after == before) return;
  OnToolQuantityChanged.Raise(id, before, after);
  OnToolInventoryChanged.Raise();
}

bool ToolResourceManager::AddQuantity(const ToolResourceDefinitionSO* tool, int amount) {
  if (!tool || amount <= 0) return false;
  SetQuantity(tool->toolId, SaturatingAdd(GetQuantity(tool), amount));
  return true;
}

// Everything that can refuse is tested before the single write. With 5 owned, consuming 2 stores
// 3, while consuming 6 refuses and leaves 5.
bool ToolResourceManager::TryConsumeQuantity(std::string_view toolId, int amount, std::string& reason) {
  reason.clear();
  if (IsBlank(toolId)) return Refuse(reason, InvalidTool);
  if (amount <= 0) return Refuse(reason, "消耗数量无效。");
  if (GetQuantity(toolId) < amount) return Refuse(reason, "工具数量不足。");
  SetQuantity(toolId, GetQuantity(toolId) - amount);
  return true;
}

bool ToolResourceManager::TryConsumeQuantity(const ToolResourceDefinitionSO* tool, int amount,
                                             std::string& reason) {
  return tool ? TryConsumeQuantity(tool->toolId, amount, reason) : Refuse(reason, InvalidTool);
}

// Crafting.

const ToolRecipes& ToolResourceManager::CraftRecipes() const {
  return recipeDatabase && !recipeDatabase->recipes.empty() ? recipeDatabase->recipes : craftRecipes;
}

// The first match in recipe order wins. Null recipes and recipes without an output are passed
// over.
const ToolResourceDefinitionSO* ToolResourceManager::FindCraftableTool(std::string_view toolId) const {
  for (const ToolCraftRecipeSO* recipe : CraftRecipes())
    if (recipe && recipe->outputTool && EqualsIgnoreCase(recipe->outputTool->toolId, toolId))
      return recipe->outputTool;
  return nullptr;
}

bool ToolResourceManager::ValidateRecipe(const ToolCraftRecipeSO* recipe, std::string& reason) {
  reason.clear();
  if (!recipe || !recipe->outputTool || IsBlank(recipe->outputTool->toolId))
    return Refuse(reason, "工具配方未配置产出。");
  if (recipe->materialCosts.empty()) return Refuse(reason, "工具配方未配置材料。");
  // Lines without a positive count are skipped before their material is looked at, so a null
  // material is accepted there. Collectible lines need no material at all.
  for (const ToolCraftMaterialCost& cost : recipe->materialCosts) {
    if (!cost.Counts() || cost.IsAnyCollectible()) continue;
    if (!cost.material) return Refuse(reason, NoValidMaterial);
    if (cost.material->itemType != ItemType::BuildingMaterial)
      return Refuse(reason, "工具配方只能使用建筑材料。");
  }
  // Refuses a recipe made up only of ignored lines, which would otherwise craft for free. Counts
  // of 0 and 3 pass; 0 and 0 don't.
  return std::ranges::any_of(recipe->materialCosts, &ToolCraftMaterialCost::Counts) ||
         Refuse(reason, NoValidMaterial);
}

int ToolResourceManager::GetOwnedCount(const ToolCraftMaterialCost& cost) {
  const InventoryManager& inventory = InventoryManager::Require();
  if (cost.IsAnyCollectible()) return inventory.GetCollectibleWarehouseItemCount();
  return cost.material ? inventory.GetMaterialWarehouseItemCount(*cost.material) : 0;
}

bool ToolResourceManager::CanCraft(const ToolCraftRecipeSO* recipe, std::string& reason) const {
  // Validation comes first because the loop below dereferences the recipe and GetOwnedCount treats
  // a missing material as 0 owned. The warehouse is checked next, since GetOwnedCount requires its
  // instance.
  if (!ValidateRecipe(recipe, reason)) return false;
  if (!InventoryManager::HasInstance()) return Refuse(reason, "仓库系统未初始化。");
  // With 4 of a material in stock, two lines of 3 each both pass here, although together they need
  // 6.
  for (const ToolCraftMaterialCost& cost : recipe->materialCosts)
    if (GetOwnedCount(cost) < cost.count)
      return Refuse(reason, cost.IsAnyCollectible() ? TooFewCollectibles : "建筑材料不足。");
  return true;
}

bool ToolResourceManager::TryGetIncompleteCollectiblesForCraft(const ToolCraftRecipeSO* recipe,
                                                               CollectibleUnits* incomplete,
                                                               std::string& reason) const {
  // `incomplete` may be null when the caller wants only the yes or no. Otherwise it is emptied
  // first, so a refusal by CanCraft leaves no units from an earlier call.
  if (incomplete) incomplete->clear();
  if (!CanCraft(recipe, reason)) return false;
  int count = 0;
  // Adds up the collectible lines so that one preview covers them together: lines of 2 and 3 ask
  // for 5 units, which also catches lines that compete for the same stock.
  for (const ToolCraftMaterialCost& cost : recipe->materialCosts)
    if (cost.Counts() && cost.IsAnyCollectible()) count = SaturatingAdd(count, cost.count);
  if (!InventoryManager::Require().TryPreviewCollectibleWarehouseConsumption(count, incomplete))
    return Refuse(reason, TooFewCollectibles);
  // Drops units whose collection is at its maximum level. Without a current collection the
  // previewed list stays unfiltered.
  if (const ICollectionBonuses* collection = ICollectionBonuses::Current(); collection && incomplete)
    std::erase_if(*incomplete, [&](const auto* item) { return collection->IsCollectionMaxLevel(item); });
  return true;
}

bool ToolResourceManager::TryCraft(const ToolCraftRecipeSO* recipe, std::string& reason) {
  if (!CanCraft(recipe, reason)) return false;
  InventoryManager& inventory = InventoryManager::Require();
  // The receipt must exist before the first payment, because a later line can fail after earlier
  // ones were paid. GiveBack then undoes those payments, and the `reason` set by PayToolCost is
  // kept.
  WarehouseReceipt receipt(inventory);
  for (const ToolCraftMaterialCost& cost : recipe->materialCosts) {
    if (!cost.Counts() || PayToolCost(inventory, cost, reason)) continue;
    receipt.GiveBack();
    return false;
  }
  // Reached only when every counting line is paid. Validation has ruled out a null output, and
  // OutputCount is at least 1, so AddQuantity accepts both arguments.
  return AddQuantity(recipe->outputTool, recipe->OutputCount());
}

// Saving.

std::vector<ToolResourceSaveData> ToolResourceManager::CreateSaveSnapshot() const {
  // Works on a copy, so dropping the entries that were spent down to 0 doesn't touch the live
  // list.
  std::vector<ToolResourceSaveData> records = quantities_;
  std::erase_if(records, [](const ToolResourceSaveData& record) { return record.quantity <= 0; });
  return records;
}

void ToolResourceManager::LoadFromSaveData(const std::vector<ToolResourceSaveData>& records) {
  quantities_.clear();
  // Store merges records whose ids differ only in case or outer spaces, and the last one wins:
  // "cage" with 3 followed by " CAGE " with 5 leaves one entry of 5. Blank ids and counts of 0 or
  // less are dropped.
  for (const ToolResourceSaveData& record : records)
    if (!IsBlank(record.toolId) && record.quantity > 0) Store(Trim(record.toolId), record.quantity);
  OnToolInventoryChanged.Raise();
}
