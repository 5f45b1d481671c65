#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "engine/core/vec.h"
#include "items/item_runtime.h"

class InventoryGridData;

// One stack's new place: its top left cell.
struct ItemMove {
  ItemPtr item;
  InventoryGridData* grid = nullptr;
  int x = 0, y = 0;
  bool rotated = false;
};

// The cells that stacks lie on: a bag, a page of the warehouse, what a search has found, a slot. x counts
// columns from the left, y rows from the top.
//
// Nothing can double or vanish here: a stack lies in one grid at most, so storing it takes it out of the grid
// that held it; no two stacks share a cell; and what is refused changes nothing.
class InventoryGridData {
 public:
  explicit InventoryGridData(int width, int height, std::optional<ItemType> onlyType = {});
  ~InventoryGridData();
  InventoryGridData(const InventoryGridData&) = delete;
  InventoryGridData& operator=(const InventoryGridData&) = delete;

  std::optional<ItemType> onlyType;  // others are refused; what lies here already stays

  int Width() const { return width_; }
  int Height() const { return height_; }
  const std::vector<ItemPtr>& Items() const { return items_; }  // in the order in which they came
  ItemPtr ItemAt(int x, int y) const;
  uint32_t Version() const { return version_; }  // grows with every change: views follow it

  // Looking for room. Nobody is turned for it.
  bool IsPositionValid(int x, int y) const { return BoundaryCheck(x, y, 1, 1); }
  bool BoundaryCheck(int x, int y, int itemWidth, int itemHeight) const;
  bool CheckAvailableSpace(int x, int y, int itemWidth, int itemHeight) const;
  std::optional<Vec2Int> FindSpace(int itemWidth, int itemHeight) const;  // row by row
  std::optional<Vec2Int> FindSpaceForObject(const ItemData* item) const;
  std::optional<Vec2Int> FindSpaceForObject(const ItemPtr& item) const;  // as it is turned
  bool Accepts(const ItemPtr& item) const;

  // Changing. All of them answer false and leave everything as it was when it can't be done.
  bool TryAddItem(const ItemPtr& item);   // to the first free place
  bool TryAddItem(const ItemData* item);  // a new stack of one
  bool AddItemData(const ItemPtr& item, int x, int y, bool rotated);
  bool RemoveItemData(const ItemPtr& item);
  bool TakeUnits(const ItemPtr& item, int count);  // the stack goes with its last unit
  void Clear();

  // Several stacks change places at once, also between grids: what one leaves is free for the others.
  static bool CanMove(const std::vector<ItemMove>& moves);
  static bool TryMove(const std::vector<ItemMove>& moves);

  // Who still fits keeps his place, the others take the first free ones. Answers those without a place: they
  // lie nowhere now, and the caller finds them a home.
  std::vector<ItemPtr> Resize(int width, int height);

 private:
  void Take(const ItemPtr& item);
  void Put(const ItemPtr& item, int x, int y, bool rotated);
  int width_, height_;
  std::vector<ItemPtr> items_;
  uint32_t version_ = 1;
};
using GridPtr = std::shared_ptr<InventoryGridData>;
using GridList = std::vector<GridPtr>;
