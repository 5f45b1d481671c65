#pragma once
#include <string_view>

#include "engine/core/service.h"
#include "items/item_data.h"

// What rules ask of the player's inventory.
class IInventoryAccess : public Service<IInventoryAccess> {
 public:
  virtual ~IInventoryAccess() = default;
  virtual const ItemData* FindItemById(std::string_view itemId) const = 0;  // without case
  virtual int GetItemCount(const ItemData& item) const = 0;                 // in all grids
  virtual bool TryConsumeItem(const ItemData& item, int count) = 0;
};
