/*
 * Finds, lists and fills the warehouse's pages, which are grouped by item type. A page has the
 * type of the group that holds it, so a lookup compares pointers, and an item goes to the first
 * page that accepts it. New pages are appended to their group, and nothing here removes one.
 */
#include "inventory/inventory_containers.h"

#include <algorithm>

bool InventoryContainers::TryGetWarehouseGridType(const InventoryGridData* grid, ItemType& type) const {
  for (ItemType candidate : WarehouseTypes)
    for (const GridPtr& page : Pages(candidate))
      if (page.get() == grid) {
        type = candidate;
        return true;
      }
  // The type is set even on failure, so only the return value tells whether the grid was found.
  type = ItemType::Consumable;
  return false;
}

// Returns a new list sharing the grids, so pages added later don't appear in it.
GridList InventoryContainers::EnumerateWarehouseGrids() const {
  GridList grids;
  for (ItemType type : WarehouseTypes) grids.insert(grids.end(), Pages(type).begin(), Pages(type).end());
  return grids;
}

GridList InventoryContainers::EnumerateAllGrids() const {
  GridList grids = EnumerateWarehouseGrids();
  grids.push_back(bag);
  grids.push_back(portableMedicalBag);
  grids.push_back(stoneSlot);
  return grids;
}

const GridList& InventoryContainers::EnumerateWarehouseGridsForItem(const ItemData& item) const {
  const bool hasPagesOfItsOwn =
      item.itemType == ItemType::BuildingMaterial || item.itemType == ItemType::Reagent;
  return Pages(hasPagesOfItsOwn ? item.itemType : ItemType::Material);
}

bool InventoryContainers::StoreInWarehouse(const ItemPtr& item) {
  if (!item || !item->Data()) return false;
  const GridList& pages = Pages(item->Data()->itemType);
  // Stops at the first page that takes the item, so it is never stored twice.
  return std::any_of(pages.begin(), pages.end(), [&](const GridPtr& page) { return page->TryAddItem(item); });
}

void InventoryContainers::KeepInWarehouse(const ItemPtr& item) {
  if (!item || !item->Data() || StoreInWarehouse(item)) return;
  // The new page grows to fit: pages of 8 by 6 and an item of 2 by 7 give 8 by 7.
  const Vec2Int size{std::max(pageSize.x, item->Width()), std::max(pageSize.y, item->Height())};
  AddPage(item->Data()->itemType, size).TryAddItem(item);
}

void InventoryContainers::EnsurePages(ItemType type, int count) {
  while (int(Pages(type).size()) < count) AddPage(type, pageSize);
}

InventoryGridData& InventoryContainers::AddPage(ItemType type, Vec2Int size) {
  // The reference is to the grid, not to the list's element, so it survives the list's growth.
  return *Pages(type).emplace_back(std::make_shared<InventoryGridData>(size.x, size.y, type));
}

std::string NoSpaceText(const std::string& place, const GridList& grids) {
  // Full means that no grid has even one free cell; an empty list counts as full too.
  const bool full =
      std::ranges::none_of(grids, [](const GridPtr& grid) { return grid->FindSpace(1, 1).has_value(); });
  return place + (full ? "已满" : "空位不够大，腾挪一下");
}
