#pragma once
#include "inventory/inventory_containers.h"

// The warehouse sort order: negative when `left` comes first.
int CompareWarehouseItems(const ItemData& left, const ItemData& right);

// Repacks a type's stacks in that order from the first page's top left, and removes empty pages beyond
// `pageCount`. Returns the number of stacks sorted. A stack that fits nowhere stays on its page.
int SortWarehousePages(InventoryContainers& containers, ItemType type, int pageCount);
