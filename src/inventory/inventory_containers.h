#pragma once
#include <array>
#include <string>

#include "items/inventory_grid_data.h"

// The warehouse's iteration order.
inline constexpr std::array WarehouseTypes = {
    ItemType::Consumable, ItemType::Equipment,     ItemType::Material, ItemType::BuildingMaterial,
    ItemType::QuestItem,  ItemType::Miscellaneous, ItemType::Reagent,  ItemType::Charm};

// The player's grids: both bags, the stone slot and the warehouse pages of each type.
class InventoryContainers {
 public:
  InventoryContainers() = default;
  InventoryContainers(InventoryContainers&&) = default;  // a copy would share the grids
  InventoryContainers& operator=(InventoryContainers&&) = default;

  GridPtr bag = std::make_shared<InventoryGridData>(4, 4);
  GridPtr portableMedicalBag = std::make_shared<InventoryGridData>(4, 1, ItemType::Consumable);
  GridPtr stoneSlot = std::make_shared<InventoryGridData>(1, 1);  // the forge's; empty while that is closed
  Vec2Int pageSize{8, 6};                                         // of new pages

  GridList& Pages(ItemType type) { return pages_[size_t(type)]; }
  const GridList& Pages(ItemType type) const { return pages_[size_t(type)]; }
  bool TryGetWarehouseGridType(const InventoryGridData* grid, ItemType& type) const;

  GridList EnumerateWarehouseGrids() const;
  GridList EnumerateAllGrids() const;  // the warehouse, the bag, the medical bag, the stone slot
  // The pages that count as an item's crafting stock: building materials and reagents use their own, all
  // other types the material pages.
  const GridList& EnumerateWarehouseGridsForItem(const ItemData& item) const;

  bool StoreInWarehouse(const ItemPtr& item);  // on the first page of its type with space
  // Like StoreInWarehouse, but adds a page when none has space.
  void KeepInWarehouse(const ItemPtr& item);
  void EnsurePages(ItemType type, int count);  // never removes any
  InventoryGridData& AddPage(ItemType type, Vec2Int size);

 private:
  std::array<GridList, WarehouseTypes.size()> pages_;
};

// Why an item found no place in these grids: they are full, or no gap is large enough.
std::string NoSpaceText(const std::string& place, const GridList& grids);
