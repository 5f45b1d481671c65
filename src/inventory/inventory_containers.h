#pragma once
#include <array>

#include "items/inventory_grid_data.h"

// The types in the order in which the warehouse is walked.
inline constexpr std::array WarehouseTypes = {
    ItemType::Consumable, ItemType::Equipment,     ItemType::Material, ItemType::BuildingMaterial,
    ItemType::QuestItem,  ItemType::Miscellaneous, ItemType::Reagent,  ItemType::Charm};

// All grids that are the player's: what goes on the road, and the warehouse's pages of each type.
class InventoryContainers {
 public:
  InventoryContainers() = default;
  InventoryContainers(InventoryContainers&&) = default;  // a copy would share the grids
  InventoryContainers& operator=(InventoryContainers&&) = default;

  GridPtr bag = std::make_shared<InventoryGridData>(4, 4);
  GridPtr portableMedicalBag = std::make_shared<InventoryGridData>(4, 1, ItemType::Consumable);
  Vec2Int pageSize{8, 6};  // of new pages

  GridList& Pages(ItemType type) { return pages_[size_t(type)]; }
  const GridList& Pages(ItemType type) const { return pages_[size_t(type)]; }
  bool TryGetWarehouseGridType(const InventoryGridData* grid, ItemType& type) const;

  GridList EnumerateWarehouseGrids() const;
  GridList EnumerateAllGrids() const;  // the warehouse, the bag, the medical bag
  // Where an item's stock for crafting lies: building materials and reagents have their own pages, all others
  // count on the material pages.
  const GridList& EnumerateWarehouseGridsForItem(const ItemData& item) const;

  bool StoreInWarehouse(const ItemPtr& item);  // on the first page of its type with room
  // For whatever must not be lost and has no place left: the warehouse gets a further page if need be.
  void KeepInWarehouse(const ItemPtr& item);
  void EnsurePages(ItemType type, int count);  // never removes any
  InventoryGridData& AddPage(ItemType type, Vec2Int size);

 private:
  std::array<GridList, WarehouseTypes.size()> pages_;
};
