#include "persistence/ads/reward_items.h"

#include "inventory/inventory_manager.h"

bool TryStoreRewardItems(const ItemData& item, int count, std::string& reason) {
  InventoryManager& inventory = InventoryManager::Require();
  for (int i = 0; i < count; ++i) {
    const ItemPtr reward = inventory.catalogue.CreateRuntimeForDrop(&item);
    if (inventory.TryStoreInWarehouse(reward) || inventory.TryStoreInBag(reward)) continue;
    reason = "背包和仓库空间不足";
    return false;
  }
  return true;
}
