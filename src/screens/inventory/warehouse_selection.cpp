/*
 * Keeps the set of stacks picked for sale, with their counts and check boxes in step. Toggling and
 * leaving change the set and then call Recount, which replaces it with the stacks
 * ItemSales::Summarize still finds valid and redraws the ticks.
 */
#include "screens/inventory/warehouse_selection.h"

#include <algorithm>

#include "screens/inventory/inventory_controller.h"
#include "screens/inventory/inventory_view_controller.h"

void WarehouseSelection::Enter() {
  if (active_ || !view_.ShowsWarehouse()) return;
  if (auto* controller = InventoryController::Instance()) controller->CancelActiveDrag();
  IItemPopup::HideCurrent();
  active_ = true;
  ShowTicks();
}

void WarehouseSelection::Leave() {
  // Cleared before Recount, which then leaves the set and counts empty and hides the ticks.
  active_ = false;
  items_.clear();
  Recount();
}

void WarehouseSelection::Toggle(const ItemPtr& item) {
  if (!items_.erase(item)) items_.insert(item);
  Recount();
}

void WarehouseSelection::ToggleCurrentPage() {
  // Read once before the loop changes the set: with 3 of 5 selected all 5 become selected, and the
  // next call clears them.
  const bool all = CurrentPageSelected();
  for (const ItemPtr& item : view_.CurrentPageItems()) {
    if (all)
      items_.erase(item);
    else
      items_.insert(item);
  }
  Recount();
}

bool WarehouseSelection::CurrentPageSelected() const {
  const std::vector<ItemPtr>& page = view_.CurrentPageItems();
  return !page.empty() &&
         std::ranges::all_of(page, [this](const ItemPtr& item) { return items_.contains(item); });
}

void WarehouseSelection::Recount() {
  const InventoryManager* inventory = InventoryManager::Instance();
  SelectionSummary summary;
  if (inventory && active_) summary = ItemSales::Summarize(inventory->containers, items_);
  items_ = std::move(summary.valid);
  itemCount_ = summary.itemCount;
  lockedItemCount_ = summary.lockedItemCount;
  ShowTicks();
}

void WarehouseSelection::ShowTicks() {
  // The grid keeps the callback, which reads items_ through `this`, so this object must outlive
  // its use.
  if (ItemGrid* grid = view_.parts.inventoryGrid.Get())
    grid->RefreshMultiSelectVisuals(active_ && view_.ShowsWarehouse(),
                                    [this](const ItemPtr& item) { return items_.contains(item); });
}
