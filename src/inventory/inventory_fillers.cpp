/*
 * Fills the player's containers in bulk for testing. The two warehouse fillers share one loop over
 * the catalogue and differ only in the filter they pass; the two random fillers empty their
 * containers first and then draw items. Items are put straight into the containers, past the
 * manager's own storing methods, so the change events have to be raised separately once the
 * filling is done.
 */
#include "inventory/inventory_fillers.h"

#include "items/building_material_data.h"

namespace {

template <class Wanted>
int AddAll(InventoryManager& inventory, int additionalPageCount, int& failedCount, Wanted wanted) {
  failedCount = 0;
  int stored = 0;
  inventory.AddWarehousePages(additionalPageCount);
  for (const ItemData* item : inventory.catalogue.GetAllItemDefinitions()) {
    if (!item || !wanted(*item)) continue;
    const ItemPtr stack = inventory.catalogue.CreateRuntimeForDrop(item);
    bool found = inventory.containers.StoreInWarehouse(stack);
    // A failed store raises the base page count of all types by one and tries once more. An item
    // that still finds no place counts as failed, and the loop goes on.
    if (!found) {
      inventory.AddWarehousePages(1);
      found = inventory.containers.StoreInWarehouse(stack);
    }
    ++(found ? stored : failedCount);
  }
  if (stored > 0) inventory.OnWarehouseChanged.Raise();
  return stored;
}

// Makes `count` draws. A null draw or an item that doesn't fit is passed over, so the grid can end
// up with fewer items.
void AddRandomItems(InventoryGridData& grid, int count, const std::function<const ItemData*()>& draw,
                    const ItemCatalogue& catalogue) {
  for (int i = 0; i < count; ++i)
    if (const ItemData* item = draw()) grid.TryAddItem(catalogue.CreateRuntimeForDrop(item));
}

}  // namespace

int InventoryFillers::DebugAddAllItemsToWarehouse(InventoryManager& inventory, int additionalPageCount,
                                                  int& failedCount) {
  return AddAll(inventory, additionalPageCount, failedCount, [](const ItemData&) { return true; });
}

int InventoryFillers::DebugAddAllCollectiblesToWarehouse(InventoryManager& inventory, int additionalPageCount,
                                                         int& failedCount) {
  return AddAll(inventory, additionalPageCount, failedCount,
                [](const ItemData& item) { return AsCollectible(&item) != nullptr; });
}

void InventoryFillers::InitTestInventory(InventoryManager& inventory) {
  const ItemCatalogue& catalogue = inventory.catalogue;
  for (ItemType type : WarehouseTypes) {
    // Clearing first also drops pages beyond the capacity, which EnsurePages would keep.
    inventory.containers.Pages(type).clear();
    inventory.containers.EnsurePages(type, inventory.capacity.GetEffectiveWarehousePageCount(type));
    for (const GridPtr& page : inventory.containers.Pages(type))
      AddRandomItems(
          *page, 2, [&] { return catalogue.GetRandomItem(type); }, catalogue);
  }
  inventory.OnWarehouseChanged.Raise();
}

void InventoryFillers::InitTestBagInventory(InventoryManager& inventory) {
  const ItemCatalogue& catalogue = inventory.catalogue;
  inventory.ClearPortableMedicalBagInventory();
  inventory.containers.bag->Clear();
  AddRandomItems(
      *inventory.containers.bag, 6, [&] { return catalogue.GetRandomItem(); }, catalogue);
  // Raises OnBagChanged even when the size stays the same.
  inventory.RefreshBagCapacity();
}
