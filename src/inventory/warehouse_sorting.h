#pragma once
#include "inventory/inventory_containers.h"

// The order of a tidy warehouse: below 0 when the left item comes first.
int CompareWarehouseItems(const ItemData& left, const ItemData& right);

// Packs a type's stacks anew in that order, from the upper left of the first page, and drops pages that are
// empty beyond `pageCount`. Answers how many stacks were sorted. A stack that fits nowhere stays on its page.
int SortWarehousePages(InventoryContainers& containers, ItemType type, int pageCount);
