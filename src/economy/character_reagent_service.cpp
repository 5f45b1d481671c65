#include "economy/character_reagent_service.h"

#include "characters/character_runtime.h"
#include "inventory/inventory_manager.h"

namespace CharacterReagentService {
namespace {

bool Refuse(std::string& reason, std::string text) {
  reason = std::move(text);
  return false;
}

const ReagentItemData* AsFinishedReagent(const ItemData* item) {
  const auto* reagent = dynamic_cast<const ReagentItemData*>(item);
  return reagent && reagent->IsFinishedReagent() ? reagent : nullptr;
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
  if (!target->CanApplyReagent(reagent, reason)) return false;
  InventoryManager* inventory = InventoryManager::Instance();
  if (!inventory) return Refuse(reason, "使用失败：InventoryManager 不存在。");
  if (stack->Grid() != sourceGrid || !inventory->TryConsumeRuntime(stack, 1))
    return Refuse(reason, "使用失败：扣除物品时出现问题。");
  return target->TryApplyReagent(reagent, reason);
}

}  // namespace CharacterReagentService
