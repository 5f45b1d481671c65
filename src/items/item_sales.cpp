/*
 * Defines the entry points for selling items and summarizing a selection. Each passes its name to
 * Unwritten and has no return statement, so it depends on that call not returning.
 */
#include "items/item_sales.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

namespace ItemSales {

SaleResult SellAll(InventoryGridData& bag, bool includeLocked, std::string_view reasonTag) {
  Unwritten("ItemSales::SellAll");
}
SaleResult SellSelected(const InventoryContainers& containers, const ItemSelection& selected,
                        bool includeLocked) {
  Unwritten("ItemSales::SellSelected");
}
SelectionSummary Summarize(const InventoryContainers& containers, const ItemSelection& selected) {
  Unwritten("ItemSales::Summarize");
}

}  // namespace ItemSales
