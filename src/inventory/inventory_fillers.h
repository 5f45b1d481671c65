#pragma once
#include <functional>

#include "inventory/inventory_manager.h"

// Developer tools that fill the inventory.
namespace InventoryFillers {

// Stores one of each item, adding pages as needed. Returns the number stored.
int DebugAddAllItemsToWarehouse(InventoryManager& inventory, int additionalPageCount, int& failedCount);
int DebugAddAllCollectiblesToWarehouse(InventoryManager& inventory, int additionalPageCount,
                                       int& failedCount);

// Replace the contents with random items: two per warehouse page, six in the bag.
void InitTestInventory(InventoryManager& inventory);
void InitTestBagInventory(InventoryManager& inventory);

}  // namespace InventoryFillers
