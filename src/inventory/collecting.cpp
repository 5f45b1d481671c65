// InventoryManager's operations that pay for a collection level.
#include "basics/refusal.h"
#include "inventory/inventory_manager.h"
#include "inventory/warehouse_receipt.h"
#include "items/collection_bonuses.h"
#include "items/collection_upgrades.h"

// Needs no particular stack: whether the warehouse holds enough copies shows only when they are
// consumed.
bool InventoryManager::TryCollectFromWarehouse(std::string_view itemID, std::string& reason) {
  const ItemData* item = FindItemById(itemID);
  if (!item) return Refuse(reason, "未找到对应物品。");
  if (!AsCollectible(item)) return Refuse(reason, "该物品不可收藏。");
  return TryImproveCollectionFromWarehouse(AsCollectible(item), reason);
}

// The stack only names the item and proves that it lies in the warehouse. The payment is requested
// by item, not from this stack.
bool InventoryManager::TryCollectFromWarehouse(const ItemPtr& stack, std::string& reason) {
  if (!stack) return Refuse(reason, "物品数据无效。");
  const BuildingMaterialItemData* item = AsCollectible(stack->Data());
  if (!item) return Refuse(reason, "该物品不可收藏。");
  if (!IsWarehouseGrid(stack->Grid())) return Refuse(reason, "选中的收藏品不在仓库中。");
  return TryImproveCollectionFromWarehouse(item, reason);
}

bool InventoryManager::TryImproveCollectionFromWarehouse(const BuildingMaterialItemData* item,
                                                         std::string& reason) {
  ICollectionUpgrades* collection = ICollectionUpgrades::Current();
  if (!collection) return Refuse(reason, "收藏系统未初始化。");
  if (!AsCollectible(item)) return Refuse(reason, "该物品不可收藏。");
  if (!collection->CanImproveCollection(item, reason)) return false;
  // Opened before the copies are consumed, so that they can be given back if the level can't be
  // raised.
  WarehouseReceipt receipt(*this);
  // The refusal depends on the collection: an item already collected lacks copies for its upgrade,
  // any other is missing from the warehouse.
  if (!TryConsumeMaterialWarehouseItem(*item, collection->GetRequiredCopiesForNextLevel(item)))
    return Refuse(reason, ICollectionBonuses::Current()->IsCollected(item->itemID)
                              ? "仓库中同款收藏品不足，升级需要额外3个。"
                              : "仓库中没有该收藏品。");
  int newLevel = 0;
  // The copies are gone by now, so a failure here has to return them. Callers learn only of
  // success, and the new level is dropped.
  if (collection->TryImproveCollection(item, newLevel, reason)) return true;
  receipt.GiveBack();
  return false;
}
