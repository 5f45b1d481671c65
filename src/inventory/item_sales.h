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
  int lockedItemCount = 0;    // found, whether they were sold or not
  std::string failureReason;  // when nothing was sold
};

struct SelectionSummary {
  int itemCount = 0, lockedItemCount = 0;
  ItemSelection valid;  // those that still lie in the warehouse
};

// Sales pay first and remove then: a full purse keeps the items.
namespace ItemSales {

// Everything in a bag but, unless told so, what is locked.
SaleResult SellAll(InventoryGridData& bag, bool includeLocked, std::string_view reasonTag);
// The chosen stacks of the warehouse, or none of them when one is locked.
SaleResult SellSelected(const InventoryContainers& containers, const ItemSelection& selected,
                        bool includeLocked);
SelectionSummary Summarize(const InventoryContainers& containers, const ItemSelection& selected);

}  // namespace ItemSales
