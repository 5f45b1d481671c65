#pragma once
#include <cstdint>
#include <set>
#include <string>
#include <string_view>

#include "inventory/inventory_containers.h"

using ItemSelection = std::set<ItemPtr>;

struct SaleResult {
  int soldStacks = 0;
  int soldItemCount = 0;  // units, here and below
  int64_t totalGold = 0;
  int lockedItemCount = 0;    // counted whether sold or not
  std::string failureReason;  // when nothing was sold
};

struct SelectionSummary {
  int itemCount = 0, lockedItemCount = 0;
  ItemSelection valid;  // the selected stacks still in the warehouse
};

// Sales pay before removing items, so a full wallet loses nothing.
namespace ItemSales {

// Sells a bag's contents; locked stacks only with `includeLocked`.
SaleResult SellAll(InventoryGridData& bag, bool includeLocked, std::string_view reasonTag);
// Sells the selected warehouse stacks. Without `includeLocked`, one locked stack refuses the whole sale.
SaleResult SellSelected(const InventoryContainers& containers, const ItemSelection& selected,
                        bool includeLocked);
// Sells one unlocked stack for its unit price, whatever its count.
SaleResult SellStack(const ItemPtr& item);
SelectionSummary Summarize(const InventoryContainers& containers, const ItemSelection& selected);

}  // namespace ItemSales
