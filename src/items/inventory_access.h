#pragma once
#include <string_view>

#include "engine/core/service.h"
#include "items/item_data.h"

// Inventory access for the layers below it.
class IInventoryAccess : public Service<IInventoryAccess> {
 public:
  virtual ~IInventoryAccess() = default;
  virtual const ItemData* FindItemById(std::string_view itemId) const = 0;  // case-insensitive
  virtual int GetItemCount(const ItemData& item) const = 0;                 // in all grids
  virtual bool TryConsumeItem(const ItemData& item, int count) = 0;
};
