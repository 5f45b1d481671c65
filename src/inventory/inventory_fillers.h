#pragma once
#include <functional>

#include "inventory/inventory_manager.h"

// Fills the inventory for whoever develops the game.
namespace InventoryFillers {

// One of each item, with further pages where room is missing. Answers how many were stored.
int DebugAddAllItemsToWarehouse(InventoryManager& inventory, int additionalPageCount, int& failedCount);
int DebugAddAllCollectiblesToWarehouse(InventoryManager& inventory, int additionalPageCount,
                                       int& failedCount);

// Chance things in place of all that there was: two on each page of the warehouse, six in the bag.
void InitTestInventory(InventoryManager& inventory);
void InitTestBagInventory(InventoryManager& inventory);

}  // namespace InventoryFillers
