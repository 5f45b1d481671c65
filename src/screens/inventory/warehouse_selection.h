#pragma once
#include "inventory/item_sales.h"

class InventoryViewController;

// Several stacks of the warehouse chosen for a sale, of any type and page.
class WarehouseSelection {
 public:
  explicit WarehouseSelection(InventoryViewController& view) : view_(view) {}

  bool Active() const { return active_; }
  void Enter();
  void Leave();
  void Toggle(const ItemPtr& item);
  void ToggleCurrentPage();  // all of it; none when all were chosen
  bool CurrentPageSelected() const;
  void Recount();    // drops what has left the warehouse
  void ShowTicks();  // on the page that is shown now

  const ItemSelection& Items() const { return items_; }
  int ItemCount() const { return itemCount_; }  // units, here and below
  int LockedItemCount() const { return lockedItemCount_; }

 private:
  InventoryViewController& view_;
  bool active_ = false;
  ItemSelection items_;
  int itemCount_ = 0, lockedItemCount_ = 0;
};
