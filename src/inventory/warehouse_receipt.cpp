/*
 * Records where each warehouse stack lies and how many units it has, then compares the stacks with
 * that record to undo removals. Stacks added after the snapshot are not looked at.
 */
#include "inventory/warehouse_receipt.h"

WarehouseReceipt::WarehouseReceipt(InventoryManager& inventory) : inventory_(inventory) {
  for (const GridPtr& page : inventory.containers.EnumerateWarehouseGrids())
    for (const ItemPtr& item : page->Items())
      stacks_.push_back({page, item, item->Count(), item->GridX(), item->GridY(), item->Rotated()});
}

void WarehouseReceipt::GiveBack() {
  std::vector<ItemPtr> displaced;
  for (const Stack& stack : stacks_) {
    const bool gone = stack.item->Grid() != stack.page.get();
    if (!gone && stack.item->Count() == stack.count) continue;
    if (gone) stack.page->AddItemData(stack.item, stack.x, stack.y, stack.rotated);
    stack.item->SetCount(stack.count);
    // Still without a grid after AddItemData, so the old cell wasn't available; the second pass
    // finds it another place.
    if (!stack.item->Grid()) displaced.push_back(stack.item);
    inventory_.NotifyGridDataChanged(stack.page.get());
  }
  // Stored last, so that they don't take the cell of another returning stack.
  for (const ItemPtr& item : displaced) inventory_.KeepInWarehouse(item);
}
