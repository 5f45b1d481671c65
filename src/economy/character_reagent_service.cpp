/*
 * Spends bottles of finished reagents to fill or improve a character's reagent slots. Using a
 * bottle checks stack and character, consumes one from the grid and then applies it. An upgrade
 * goes from the slot's stored id to the reagent, through its unlocked recipe to the output, and
 * puts that in the same slot in exchange for bottles from the material warehouse.
 */
#include "economy/character_reagent_service.h"

#include <fmt/format.h>

#include "basics/refusal.h"
#include "characters/character_runtime.h"
#include "economy/reagent_crafting_service.h"
#include "inventory/inventory_manager.h"

namespace CharacterReagentService {
namespace {

// Sets a reason only on failure. With three applied reagents the valid slots are 0 to 2; an id
// that no longer leads to a finished reagent is refused as well.
const ReagentItemData* ResolveAppliedReagent(const CharacterRuntime* target, int slotIndex,
                                             std::string& reason) {
  if (!target)
    reason = "未找到可升级试剂的角色。";
  else if (slotIndex < 0 || slotIndex >= int(target->AppliedReagentItemIds().size()))
    reason = "试剂槽位无效。";
  else if (const auto* reagent = FindFinishedReagent(target->AppliedReagentItemIds()[size_t(slotIndex)]))
    return reagent;
  else
    reason = "药剂配置缺失。";
  return nullptr;
}

}  // namespace

bool TryUseReagentFromGrid(const InventoryGridData* sourceGrid, const ItemPtr& item, CharacterRuntime* target,
                           std::string& reason) {
  if (!sourceGrid) return Refuse(reason, "使用失败：未找到物品所属背包。");
  const ItemPtr stack = item;  // `item` may belong to a view, which is recycled with the last bottle
  if (!stack || !stack->Data()) return Refuse(reason, "使用失败：物品数据无效。");
  const ReagentItemData* reagent = AsFinishedReagent(stack->Data());
  if (!reagent) return Refuse(reason, "该物品不是成品试剂。");
  if (!target) return Refuse(reason, "未找到可使用试剂的角色。");
  // Asked before anything is consumed, so a character who can't take the reagent costs no bottle.
  if (!target->CanApplyReagent(reagent, reason)) return false;
  InventoryManager* inventory = InventoryManager::Instance();
  if (!inventory) return Refuse(reason, "使用失败：InventoryManager 不存在。");
  // The grid is compared first, so a stack that has moved to another grid since the caller saw it
  // isn't touched.
  if (stack->Grid() != sourceGrid || !inventory->TryConsumeRuntime(stack, 1))
    return Refuse(reason, "使用失败：扣除物品时出现问题。");
  return target->TryApplyReagent(reagent, reason);
}

const ReagentItemData* FindFinishedReagent(std::string_view itemId) {
  return AsFinishedReagent(InventoryManager::Require().FindItemById(itemId));
}

const ReagentItemData* FindUnlockedUpgrade(const ReagentItemData& reagent, std::string& reason) {
  const ReagentCraftRecipe* recipe = ReagentCraftingService::GetUpgradeRecipeForInput(reagent.itemID);
  if (!recipe) reason = "该试剂无法升级。";
  if (!recipe || !ReagentCraftingService::IsUpgradeRecipeUnlocked(recipe, reason)) return nullptr;
  const ReagentItemData* output = FindFinishedReagent(recipe->outputItemId);
  if (!output) reason = "该物品不是成品试剂。";
  return output;
}

bool CanUpgradeAppliedReagent(const CharacterRuntime* target, int slotIndex, std::string& reason) {
  const ReagentItemData* applied = ResolveAppliedReagent(target, slotIndex, reason);
  const ReagentItemData* output = applied ? FindUnlockedUpgrade(*applied, reason) : nullptr;
  // An output implies a target, because ResolveAppliedReagent returns null without one.
  if (!output || !target->CanReplaceAppliedReagentAt(slotIndex, output, reason)) return false;
  return InventoryManager::Require().HasMaterialWarehouseItem(*applied,
                                                              AppliedReagentUpgradeExtraBottleCount) ||
         Refuse(reason, fmt::format("升级需要额外{}瓶相同试剂。", AppliedReagentUpgradeExtraBottleCount));
}

bool TryUpgradeAppliedReagent(CharacterRuntime* target, int slotIndex, std::string& reason) {
  if (!CanUpgradeAppliedReagent(target, slotIndex, reason)) return false;
  // The dereference relies on the check just passed. The reference is to the item's definition,
  // not to the slot, so it still names the old reagent for the rollback below.
  const ReagentItemData& applied = *ResolveAppliedReagent(target, slotIndex, reason);
  const ReagentItemData* output = FindUnlockedUpgrade(applied, reason);
  InventoryManager& inventory = InventoryManager::Require();
  if (!inventory.TryConsumeMaterialWarehouseItem(applied, AppliedReagentUpgradeExtraBottleCount))
    return Refuse(reason, "扣除试剂失败。");
  if (target->TryReplaceAppliedReagentAt(slotIndex, output, reason)) return true;
  // The bottles were paid before the swap, so a failed swap gives them back: two new stacks of one
  // bottle each for a cost of 2.
  for (int i = 0; i < AppliedReagentUpgradeExtraBottleCount; ++i)
    inventory.KeepInWarehouse(std::make_shared<ItemRuntime>(&applied, 1));
  return false;
}

}  // namespace CharacterReagentService
