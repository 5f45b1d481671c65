#pragma once
#include "engine/core/service.h"

class Item;
class ItemGrid;

// Implemented by an ancestor of a grid to decide what taps and drags on its items do.
class IItemGridHost {
 public:
  virtual ~IItemGridHost() = default;
  virtual bool CanDragFrom(const ItemGrid&) const { return true; }
  // True when the host consumed the tap: no popup, no double tap.
  virtual bool TryHandleTap(ItemGrid&, Item&) { return false; }
  // Handles a double tap. True when the item moved.
  virtual bool TryQuickMove(ItemGrid&, Item&) { return false; }
};

// The popup that describes an item.
class IItemPopup : public Service<IItemPopup> {
 public:
  virtual ~IItemPopup() = default;
  virtual void Toggle(Item& item) = 0;
  virtual void Hide() = 0;
  virtual bool IsShowing(const Item& item) const = 0;

  static void HideCurrent() {
    if (Current()) Current()->Hide();
  }
};

// Implemented by a panel whose items the popup may not always sell, lock, forge or collect.
class IItemPopupHost {
 public:
  virtual ~IItemPopupHost() = default;
  virtual bool IsReadOnlyMode() const = 0;
};
