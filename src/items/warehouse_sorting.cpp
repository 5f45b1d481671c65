/*
 * Both functions only hand their own name to Unwritten; they read no argument and contain no
 * return.
 */
#include "items/warehouse_sorting.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

int CompareWarehouseItems(const ItemData& left, const ItemData& right) { Unwritten("CompareWarehouseItems"); }
int SortWarehousePages(InventoryContainers& containers, ItemType type, int pageCount) {
  Unwritten("SortWarehousePages");
}
