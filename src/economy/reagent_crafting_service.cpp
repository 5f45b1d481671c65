/*
 * Looks up reagent recipes, tells whether one can be crafted, and carries out the craft. TryCraft
 * first runs all the checks of CanCraft, then takes the ingredients, pays the gold and stores the
 * product, undoing the earlier steps if a later one fails. The functions keep no state of their
 * own: recipes come from the settings, items and counts from the inventory, gold from the resource
 * service. Refusals travel up through the reason string, which the check that failed fills in.
 */
#include "economy/reagent_crafting_service.h"

#include <fmt/format.h>

#include "basics/game_progress.h"
#include "basics/refusal.h"
#include "basics/resources.h"
#include "engine/core/text.h"
#include "engine/data/settings.h"
#include "inventory/inventory_manager.h"
#include "inventory/warehouse_receipt.h"

namespace ReagentCraftingService {
namespace {

// The recipe pointers handed out below point into this book and are valid only as long as it is.
const ReagentRecipeBook& Book() { return Settings<ReagentRecipeBook>("ReagentRecipes"); }

// Call only after CanCraft, which has made sure that each id resolves to an item. It checks each
// entry on its own, so a recipe that lists one item twice, 2 + 2 with 3 owned, passes there and
// can still fail here. Ingredients taken before a failure are left to TryCraft to return.
bool TakeIngredients(InventoryManager& inventory, const ReagentCraftRecipe& recipe, std::string& reason) {
  for (const ReagentCraftIngredient& ingredient : recipe.ingredients)
    if (!inventory.TryConsumeMaterialWarehouseItem(*ResolveItem(ingredient.itemId),
                                                   GetRequiredCount(ingredient)))
      return Refuse(reason, "扣除材料失败。");
  return true;
}

// Refunds the gold when the product finds no space.
bool PayAndStoreProduct(InventoryManager& inventory, const ReagentCraftRecipe& recipe, std::string& reason) {
  const ItemData* output = ResolveItem(recipe.outputItemId);
  const int gold = GetRequiredGoldCost(&recipe);
  // A craft recipe costs 0 gold and so never touches the wallet here.
  if (gold > 0 &&
      !ResourceService::Require().TrySpend(ResourceType::Gold, gold, "ReagentUpgrade:" + output->itemID))
    return Refuse(reason, "金币不足。");
  if (inventory.TryStoreInWarehouse(inventory.catalogue.CreateRuntimeFromDefinition(output, false, false)))
    return true;
  // The gold has to be returned here, since the receipt in TryCraft is made for the inventory
  // alone.
  if (gold > 0)
    ResourceService::Require().Add(ResourceType::Gold, gold, "ReagentUpgradeRollback:" + output->itemID);
  return Refuse(reason, "药剂仓库空间不足。");
}

}  // namespace

// The recipe book.

const std::vector<ReagentCraftRecipe>& Recipes() { return Book().recipes; }

const std::vector<ReagentCraftRecipe>& UpgradeRecipes() { return Book().upgradeRecipes; }

// The product of one recipe is the input of the next, so passing an upgrade recipe finds the step
// after it.
const ReagentCraftRecipe* GetUpgradeRecipe(const ReagentCraftRecipe* baseRecipe) {
  return baseRecipe ? GetUpgradeRecipeForInput(baseRecipe->outputItemId) : nullptr;
}

const ReagentCraftRecipe* GetUpgradeRecipeForInput(std::string_view inputItemId) {
  // Only the first ingredient identifies an upgrade, and the first match wins. Each upgrade recipe
  // must list at least one ingredient, as front() on an empty list is undefined.
  for (const ReagentCraftRecipe& recipe : UpgradeRecipes())
    if (EqualsIgnoreCase(recipe.ingredients.front().itemId, inputItemId)) return &recipe;
  return nullptr;
}

// Unlocking.

int GetCurrentLabLevel() {
  // Without a building service the level is 0, which still allows recipes that require no level.
  const IBuildingLevels* buildings = IBuildingLevels::Current();
  return buildings ? buildings->GetCurrentLevel(LaboratoryBuildingId) : 0;
}

// Gives at most one id; false means that the recipe is null or names no quest.
bool TryGetUpgradeUnlockQuestIds(const ReagentCraftRecipe* recipe, std::vector<std::string>& questIds) {
  questIds.clear();
  if (recipe && !IsBlank(recipe->unlockQuestId)) questIds.push_back(recipe->unlockQuestId);
  return !questIds.empty();
}

// An upgrade that names no quest stays locked, because the loop then has nothing to accept.
bool IsUpgradeRecipeUnlocked(const ReagentCraftRecipe* recipe, std::string& reason) {
  reason.clear();
  std::vector<std::string> questIds;
  TryGetUpgradeUnlockQuestIds(recipe, questIds);
  for (const std::string& questId : questIds)
    if (IQuestProgress::StateOf(questId) == MapQuestProgressState::BossDefeated) return true;
  return Refuse(reason, "升级功能未解锁。");
}

// A null recipe counts as unlocked, since its required level is 0; CanCraft has turned null away
// before it asks.
bool IsRecipeUnlocked(const ReagentCraftRecipe* recipe, std::string& reason) {
  if (recipe && recipe->IsUpgrade()) return IsUpgradeRecipeUnlocked(recipe, reason);
  reason.clear();
  const int level = GetRequiredLabLevel(recipe);
  return level == 0 || GetCurrentLabLevel() >= level ||
         Refuse(reason, fmt::format("实验室等级不足，需要 Lv.{}。", level));
}

// Items.

const ItemData* ResolveItem(std::string_view itemId) {
  return InventoryManager::Require().FindItemById(itemId);
}

// An unknown id and an item that isn't a reagent are refused with the same reason.
const ReagentItemData* ResolveRecipe(const ReagentCraftRecipe* recipe, std::string& reason) {
  reason.clear();
  if (!recipe || IsBlank(recipe->outputItemId))
    reason = "配方无效。";
  else if (const auto* output = dynamic_cast<const ReagentItemData*>(ResolveItem(recipe->outputItemId)))
    return output;
  else
    reason = "未找到药剂配置：" + recipe->outputItemId;
  return nullptr;
}

const ItemData* ResolveIngredient(const ReagentCraftRecipe* recipe, const ReagentCraftIngredient& ingredient,
                                  std::string& reason) {
  reason.clear();
  const ItemData* item = ResolveItem(ingredient.itemId);
  // Upgrades consume finished reagents, crafting consumes raw materials.
  const ItemSubType wanted =
      recipe && recipe->IsUpgrade() ? ItemSubType::ReagentFinished : ItemSubType::ReagentMaterial;
  if (IsBlank(ingredient.itemId))
    reason = "材料配置无效。";
  else if (!item)
    reason = "未找到材料配置：" + ingredient.itemId;
  else if (item->itemType != ItemType::Reagent || item->itemSubType != wanted)
    reason = "材料类型错误：" + ingredient.itemId;
  // The item is returned only if no check above has set a reason, so a result of null comes with
  // one.
  return reason.empty() ? item : nullptr;
}

int GetOwnedCount(const ReagentCraftRecipe* recipe, const ReagentCraftIngredient& ingredient) {
  std::string reason;
  const ItemData* item = ResolveIngredient(recipe, ingredient, reason);
  return item ? InventoryManager::Require().GetMaterialWarehouseItemCount(*item) : 0;
}

// Crafting.

bool CanCraft(const ReagentCraftRecipe* recipe, std::string& reason) {
  // Comes first because it rejects a null recipe, which the lines below dereference. The first
  // check to fail decides the reason the player sees.
  const ReagentItemData* output = ResolveRecipe(recipe, reason);
  if (!output) return false;
  if (output->itemSubType != ItemSubType::ReagentFinished) return Refuse(reason, "产物不是成品药剂。");
  if (!IsRecipeUnlocked(recipe, reason)) return false;
  for (const ReagentCraftIngredient& ingredient : recipe->ingredients) {
    if (!ResolveIngredient(recipe, ingredient, reason)) return false;
    if (GetOwnedCount(recipe, ingredient) < GetRequiredCount(ingredient)) return Refuse(reason, "材料不足。");
  }
  if (!recipe->IsUpgrade()) return true;
  // An upgrade needs the wallet even when its cost is 0.
  const ResourceService* wallet = ResourceService::Instance();
  if (!wallet) return Refuse(reason, "资源系统未初始化。");
  return wallet->CanAfford(ResourceType::Gold, GetRequiredGoldCost(recipe)) || Refuse(reason, "金币不足。");
}

bool TryCraft(const ReagentCraftRecipe* recipe, std::string& reason) {
  if (!CanCraft(recipe, reason)) return false;
  InventoryManager& inventory = InventoryManager::Require();
  // Created before anything is taken, so that GiveBack can cover every ingredient.
  WarehouseReceipt receipt(inventory);
  // The order matters: gold is spent only once all ingredients are taken, so a failure there
  // leaves no payment to undo.
  if (TakeIngredients(inventory, *recipe, reason) && PayAndStoreProduct(inventory, *recipe, reason))
    return true;
  receipt.GiveBack();
  return false;
}

}  // namespace ReagentCraftingService
