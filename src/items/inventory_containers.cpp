/*
 * Defines InventoryContainers' functions for finding grids, storing stacks and adding pages. Each
 * one only passes its qualified name to Unwritten; no grid is visited and no stack changes its
 * place in these bodies.
 */
#include "items/inventory_containers.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

bool InventoryContainers::TryGetWarehouseGridType(const InventoryGridData* grid, ItemType& type) const {
  // The type parameter isn't assigned, so the caller's variable keeps its earlier value.
  Unwritten("InventoryContainers::TryGetWarehouseGridType");
}
GridList InventoryContainers::EnumerateWarehouseGrids() const {
  Unwritten("InventoryContainers::EnumerateWarehouseGrids");
}
GridList InventoryContainers::EnumerateAllGrids() const {
  Unwritten("InventoryContainers::EnumerateAllGrids");
}
// Returns a reference where its siblings return lists by value, so the list it refers to must
// outlive the call and can't be a local.
const GridList& InventoryContainers::EnumerateWarehouseGridsForItem(const ItemData& item) const {
  Unwritten("InventoryContainers::EnumerateWarehouseGridsForItem");
}
bool InventoryContainers::StoreInWarehouse(const ItemPtr& item) {
  Unwritten("InventoryContainers::StoreInWarehouse");
}
void InventoryContainers::KeepInWarehouse(const ItemPtr& item) {
  Unwritten("InventoryContainers::KeepInWarehouse");
}
void InventoryContainers::EnsurePages(ItemType type, int count) {
  Unwritten("InventoryContainers::EnsurePages");
}
GridPtr InventoryContainers::AddPage(ItemType type) { Unwritten("InventoryContainers::AddPage"); }
