/*
 * Routes storing, consuming, sorting and selling to the containers and to the stock and sales
 * helpers. Storing, sorting and selling raise the change events of the containers they touched; a
 * stored stack counts for both the grid it left and the one it entered. Capacity flows one way:
 * roster, collection and building events start a refresh, which takes sizes and page counts from
 * `capacity` and applies them to `containers`. Stacks that a smaller bag can't hold go to the
 * warehouse. A load swaps the containers first and then runs the same refreshes.
 */
#include "inventory/inventory_manager.h"

#include "basics/game_progress.h"
#include "characters/player_manager.h"
#include "engine/core/log.h"
#include "inventory/item_stock.h"
#include "inventory/warehouse_sorting.h"
#include "items/collection_bonuses.h"

// Lifecycle.

void InventoryManager::OnCreated() {
  IInventoryAccess::Provide();
  ICarriedItems::Provide();
}

void InventoryManager::OnEnable() { ListenToCapacitySources(); }

void InventoryManager::OnStart() {
  ListenToCapacitySources();  // some sources are created after this manager
  RefreshAllCapacities();
}

// Builds the subscriptions anew from the sources that exist now and skips a missing one. Dropping
// the old ones first keeps the second call, from OnStart, from handling each event twice.
void InventoryManager::ListenToCapacitySources() {
  StopListening();
  if (PlayerManager* players = PlayerManager::Instance())
    Listen(players->OnOwnedCharactersChanged, [this] {
      RefreshBagCapacity();
      RefreshPortableMedicalBagCapacity();
    });
  if (ICollectionBonuses* collection = ICollectionBonuses::Current())
    Listen(collection->OnCollectionChanged, [this] { RefreshAllCapacities(); });
  if (IBuildingLevels* buildings = IBuildingLevels::Current())
    Listen(buildings->OnBuildingUpgraded, [this](const std::string& id, int) {
      // Only warehouse buildings matter here. They refresh the bag and the warehouse, but not the
      // medical bag.
      if (!capacity.IsWarehouseBuilding(id)) return;
      RefreshBagCapacity();
      RefreshWarehouseCapacity();
    });
}

// Change events.

void InventoryManager::NotifyGridDataChanged(const InventoryGridData* grid) {
  NotifyGridsChanged(grid, grid);
}

// Takes the grid a stack left and the one it entered; the first is null for a stack that was in no
// grid. Each event is raised at most once: a move between two warehouse pages gives one
// OnWarehouseChanged.
void InventoryManager::NotifyGridsChanged(const InventoryGridData* grid, const InventoryGridData* other) {
  // Classify both grids before raising: a listener may replace the containers.
  const bool bag = IsBagGridData(grid) || IsBagGridData(other);
  const bool medicalBag = IsPortableMedicalBagGridData(grid) || IsPortableMedicalBagGridData(other);
  const bool warehouse = IsWarehouseGrid(grid) || IsWarehouseGrid(other);
  if (bag) OnBagChanged.Raise();
  if (medicalBag) OnPortableMedicalBagChanged.Raise();
  if (warehouse) OnWarehouseChanged.Raise();
}

bool InventoryManager::IsWarehouseGrid(const InventoryGridData* grid) const {
  ItemType type;
  return containers.TryGetWarehouseGridType(grid, type);
}

// Storing.

template <class Place>
bool InventoryManager::Store(ItemPtr item, Place place) {
  // Read before placing, since the move changes what Grid() returns. `item` is a copy of the
  // caller's pointer, so it stays valid even if the caller passed a reference into the source
  // grid's own list.
  const InventoryGridData* left = item ? item->Grid() : nullptr;
  // `place` must return false for a null item, because the next line dereferences it.
  if (!place(item)) return false;
  NotifyGridsChanged(left, item->Grid());
  return true;
}

bool InventoryManager::TryStoreInBag(const ItemPtr& item) {
  return Store(item, [this](const ItemPtr& stack) { return containers.bag->TryAddItem(stack); });
}

bool InventoryManager::TryStoreInPortableMedicalBag(const ItemPtr& item) {
  return Store(item,
               [this](const ItemPtr& stack) { return containers.portableMedicalBag->TryAddItem(stack); });
}

bool InventoryManager::TryStoreInWarehouse(const ItemPtr& item) {
  return Store(item, [this](const ItemPtr& stack) { return containers.StoreInWarehouse(stack); });
}

void InventoryManager::KeepInWarehouse(const ItemPtr& item) {
  Store(item, [this](const ItemPtr& stack) {
    containers.KeepInWarehouse(stack);
    // The container call returns nothing, so success is read from the stack: it has a grid once it
    // is placed.
    return stack && stack->Grid();
  });
}

bool InventoryManager::CanStoreInBag(const ItemPtr& item) const {
  return containers.bag->FindSpaceForObject(item).has_value();
}

bool InventoryManager::CanStoreInPortableMedicalBag(const ItemPtr& item) const {
  const InventoryGridData& bag = *containers.portableMedicalBag;
  return bag.Accepts(item) && bag.FindSpaceForObject(item);
}

int InventoryManager::TryStoreAllBagItemsToWarehouse(int& failedCount) {
  // A copy, because storing a stack takes it out of the bag's own list while the loop runs.
  const std::vector<ItemPtr> items = containers.bag->Items();
  int stored = 0;
  for (auto item = items.rbegin(); item != items.rend(); ++item) stored += containers.StoreInWarehouse(*item);
  // With 5 stacks in the bag and 3 of them stored, 2 are reported as failed.
  failedCount = int(items.size()) - stored;
  if (stored > 0) {
    OnBagChanged.Raise();
    OnWarehouseChanged.Raise();
  }
  return stored;
}

// Counting and consuming.

int InventoryManager::GetItemCount(const ItemData& item) const {
  return ItemStock::Count(containers.EnumerateAllGrids(), item);
}

int InventoryManager::GetBagItemCount(const ItemData& item) const {
  return ItemStock::Count({containers.bag}, item);
}

int InventoryManager::GetMaterialWarehouseItemCount(const ItemData& item) const {
  return ItemStock::Count(containers.EnumerateWarehouseGridsForItem(item), item);
}

int InventoryManager::GetWarehouseMaterialAmount(MaterialKind kind) const {
  return ItemStock::MaterialAmount(containers.Pages(ItemType::Material), kind);
}

bool InventoryManager::TryConsumeItem(const ItemData& item, int count) {
  return ItemStock::TryTake(containers.EnumerateAllGrids(), item, count);
}

bool InventoryManager::TryConsumeBagItem(const ItemData& item, int count) {
  if (!ItemStock::TryTake({containers.bag}, item, count)) return false;
  // A count of 0 can succeed without taking anything, so it raises no event.
  if (count > 0) OnBagChanged.Raise();
  return true;
}

bool InventoryManager::TryConsumeMaterialWarehouseItem(const ItemData& item, int count) {
  if (!ItemStock::TryTake(containers.EnumerateWarehouseGridsForItem(item), item, count)) return false;
  if (count > 0) OnWarehouseChanged.Raise();
  return true;
}

bool InventoryManager::TryConsumeWarehouseMaterial(MaterialKind kind, int amount) {
  if (!ItemStock::TryPayMaterial(containers.Pages(ItemType::Material), kind, amount)) return false;
  if (amount > 0) OnWarehouseChanged.Raise();
  return true;
}

int InventoryManager::GetCollectibleWarehouseItemCount() const {
  // Collectibles are counted, previewed and taken on the building material pages only; copies in
  // the bag don't pay.
  return CollectibleStock::Count(containers.Pages(ItemType::BuildingMaterial));
}

bool InventoryManager::TryPreviewCollectibleWarehouseConsumption(int count,
                                                                 CollectibleUnits* previewItems) const {
  return CollectibleStock::TryPreview(containers.Pages(ItemType::BuildingMaterial), count, previewItems);
}

bool InventoryManager::TryConsumeCollectibleWarehouseItems(int count, CollectibleUnits* consumedItems) {
  if (!CollectibleStock::TryTake(containers.Pages(ItemType::BuildingMaterial), count, consumedItems))
    return false;
  if (count > 0) OnWarehouseChanged.Raise();
  return true;
}

bool InventoryManager::TryConsumeRuntime(const ItemPtr& item, int count) {
  if (!item) return false;
  // Taking nothing succeeds even for a stack that is in no grid; taking units needs one.
  if (count <= 0) return true;
  // Kept in a local, so that the notification still has the grid if taking the last units removes
  // the stack from it.
  InventoryGridData* grid = item->Grid();
  if (!grid || !grid->TakeUnits(item, count)) return false;
  NotifyGridDataChanged(grid);
  return true;
}

// Sorting and selling.

int InventoryManager::SortWarehouse(ItemType type) {
  const int sorted = SortWarehousePages(containers, type, capacity.GetEffectiveWarehousePageCount(type));
  if (sorted > 0) OnWarehouseChanged.Raise();
  return sorted;
}

SaleResult InventoryManager::TrySellAllBagItems(bool includeLocked) {
  const SaleResult sale = ItemSales::SellAll(*containers.bag, includeLocked, "SellAllBagItems");
  // A refused sale reports no sold stacks, so listeners hear only of sales that went through.
  if (sale.soldStacks > 0) OnBagChanged.Raise();
  return sale;
}

SaleResult InventoryManager::TrySellAllPortableMedicalBagItems(bool includeLocked) {
  const SaleResult sale =
      ItemSales::SellAll(*containers.portableMedicalBag, includeLocked, "SellAllPortableMedicalBagItems");
  if (sale.soldStacks > 0) OnPortableMedicalBagChanged.Raise();
  return sale;
}

SaleResult InventoryManager::TrySellWarehouseItems(const ItemSelection& selected, bool includeLocked) {
  const SaleResult sale = ItemSales::SellSelected(containers, selected, includeLocked);
  if (sale.soldStacks > 0) OnWarehouseChanged.Raise();
  return sale;
}

BagValueSummary InventoryManager::BuildBagValueSummary() const {
  BagValueSummary summary;
  for (const ItemPtr& item : containers.bag->Items()) {
    // Counts units, not stacks: stacks of 3 and 5 add up to 8.
    summary.itemCount += item->Count();
    summary.totalValue += ItemStock::Value(*item);
  }
  return summary;
}

// Capacity.

void InventoryManager::Resize(InventoryGridData& grid, Vec2Int size, const char* name) {
  if (Vec2Int{grid.Width(), grid.Height()} == size) return;
  // `displaced` holds the stacks that found no place in the new size. They go to the warehouse, so
  // shrinking a bag doesn't lose them. Only the warehouse event is raised here; the callers raise
  // that of the resized grid.
  const std::vector<ItemPtr> displaced = grid.Resize(size.x, size.y);
  for (const ItemPtr& item : displaced) {
    Log::Warning("InventoryManager", "Failed to place {} item during resize: {}", name, item->Data()->itemID);
    containers.KeepInWarehouse(item);
  }
  if (!displaced.empty()) OnWarehouseChanged.Raise();
}

void InventoryManager::RefreshBagCapacity() {
  capacity.CaptureInitialOwnedCharacterCountIfNeeded();
  Resize(*containers.bag, capacity.GetCurrentBagSize(), "bag");
  // Raised even when the size is unchanged: ClearBagInventory relies on it to announce the emptied
  // bag.
  OnBagChanged.Raise();
}

void InventoryManager::RefreshPortableMedicalBagCapacity() {
  capacity.CaptureInitialOwnedCharacterCountIfNeeded();
  Resize(*containers.portableMedicalBag, capacity.GetCurrentPortableMedicalBagSize(), "portable medical bag");
  OnPortableMedicalBagChanged.Raise();
}

// Brings each type up to its page count. A type already above it, for example after
// KeepInWarehouse added a page, stays as it is.
void InventoryManager::RefreshWarehouseCapacity() {
  for (ItemType type : WarehouseTypes)
    containers.EnsurePages(type, capacity.GetEffectiveWarehousePageCount(type));
  OnWarehouseChanged.Raise();
}

void InventoryManager::RefreshAllCapacities() {
  RefreshBagCapacity();
  RefreshPortableMedicalBagCapacity();
  RefreshWarehouseCapacity();
}

int InventoryManager::AddWarehousePages(int additionalPageCount) {
  if (additionalPageCount > 0) {
    // Raises the setting instead of adding pages directly, so later refreshes work from the same
    // count. With a base of 2, adding 3 returns 5.
    capacity.settings.basePageCount += additionalPageCount;
    RefreshWarehouseCapacity();
  }
  return capacity.settings.basePageCount;
}

bool InventoryManager::TryPurchaseWarehousePageWithGold(ItemType type, int& spentGold, std::string& reason) {
  if (!capacity.purchases.TryPurchaseWarehousePageWithGold(type, spentGold, reason)) return false;
  AddPurchasedPage(type);
  return true;
}

bool InventoryManager::CompleteWarehousePageAdPurchase(ItemType type, std::string& reason) {
  if (!capacity.purchases.CompleteWarehousePageAdPurchase(type, reason)) return false;
  AddPurchasedPage(type);
  return true;
}

// A refresh alone would add nothing where overflow pages already exceed the capacity.
void InventoryManager::AddPurchasedPage(ItemType type) {
  // If a purchase lifts the capacity from 3 to 4 while 5 pages exist, this makes 6. With 3 pages
  // it makes 4, and the refresh then adds no more.
  containers.AddPage(type, containers.pageSize);
  RefreshWarehouseCapacity();
}

// Whole containers.

void InventoryManager::ClearBagInventory() {
  containers.bag->Clear();
  RefreshBagCapacity();
}

void InventoryManager::ClearPortableMedicalBagInventory() {
  containers.portableMedicalBag->Clear();
  RefreshPortableMedicalBagCapacity();
}

void InventoryManager::LoadInventoryState(InventoryContainers loaded) {
  // Empty the old grids, so that stale references can't move their stacks into the loaded game.
  for (const GridPtr& grid : containers.EnumerateAllGrids()) grid->Clear();
  // The page size stays that of the running game, whatever the loaded containers carry.
  loaded.pageSize = containers.pageSize;
  containers = std::move(loaded);
  // Must follow the replacement: stacks displaced by a bag's resize go into `containers`, which by
  // now are the loaded ones. It also raises all three change events, the signal for screens to
  // fetch the new grids.
  RefreshAllCapacities();
}
