#pragma once
#include "inventory/item_sales.h"

class InventoryViewController;

// The warehouse stacks selected for sale, across types and pages.
class WarehouseSelection {
 public:
  explicit WarehouseSelection(InventoryViewController& view) : view_(view) {}

  bool Active() const { return active_; }
  void Enter();
  void Leave();
  void Toggle(const ItemPtr& item);
  void ToggleCurrentPage();  // selects the page, or deselects it when fully selected
  bool CurrentPageSelected() const;
  void Recount();    // drops stacks that left the warehouse
  void ShowTicks();  // on the current page

  const ItemSelection& Items() const { return items_; }
  int ItemCount() const { return itemCount_; }  // units, here and below
  int LockedItemCount() const { return lockedItemCount_; }

 private:
  InventoryViewController& view_;
  bool active_ = false;
  ItemSelection items_;
  int itemCount_ = 0, lockedItemCount_ = 0;
};
