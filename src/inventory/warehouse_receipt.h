#pragma once
#include <vector>

#include "inventory/inventory_manager.h"

// Made before the warehouse pays for something. When the deal falls through, it puts back exactly what was
// taken since: the same stacks with their units, in their places.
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
