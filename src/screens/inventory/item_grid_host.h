#pragma once
#include "engine/core/service.h"

class Item;
class ItemGrid;

// The screen around a grid, found among its ancestors: it knows what taps on its items mean.
class IItemGridHost {
 public:
  virtual ~IItemGridHost() = default;
  virtual bool CanDragFrom(const ItemGrid&) const { return true; }
  // True when the tap was meant for the host: no popup, no double tap.
  virtual bool TryHandleTap(ItemGrid&, Item&) { return false; }
  // A double tap: to where the item would most likely go. True when it went.
  virtual bool TryQuickMove(ItemGrid&, Item&) { return false; }
};

// The popup that describes an item.
class IItemPopup : public Service<IItemPopup> {
 public:
  virtual ~IItemPopup() = default;
  virtual void Toggle(Item& item) = 0;
  virtual void Hide() = 0;
};
