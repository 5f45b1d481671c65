#pragma once
#include <vector>

#include "inventory/inventory_manager.h"

// A snapshot of the warehouse, taken before a payment. GiveBack restores the stacks and units removed since,
// each in its old cell or, when that is taken, elsewhere in the warehouse.
class WarehouseReceipt {
 public:
  explicit WarehouseReceipt(InventoryManager& inventory);
  void GiveBack();

 private:
  struct Stack {
    GridPtr page;
    ItemPtr item;
    int count, x, y;
    bool rotated;
  };
  InventoryManager& inventory_;
  std::vector<Stack> stacks_;
};
