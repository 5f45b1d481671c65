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

// A cell grid of stacks: a bag, a warehouse page, search loot or a slot. x counts columns from the left, y
// rows from the top. Invariants: a stack is in at most one grid (storing it removes it from the previous
// one), stacks never overlap, and a refused change has no effect.
class InventoryGridData {
 public:
  explicit InventoryGridData(int width, int height, std::optional<ItemType> onlyType = {});
  ~InventoryGridData();
  InventoryGridData(const InventoryGridData&) = delete;
  InventoryGridData& operator=(const InventoryGridData&) = delete;

  std::optional<ItemType> onlyType;  // refuses other types; existing stacks stay

  int Width() const { return width_; }
  int Height() const { return height_; }
  const std::vector<ItemPtr>& Items() const { return items_; }  // in insertion order
  ItemPtr ItemAt(int x, int y) const;
  uint32_t Version() const { return version_; }  // incremented by every change

  // Free-space queries; they never rotate the item.
  bool IsPositionValid(int x, int y) const { return BoundaryCheck(x, y, 1, 1); }
  bool BoundaryCheck(int x, int y, int itemWidth, int itemHeight) const;
  bool CheckAvailableSpace(int x, int y, int itemWidth, int itemHeight) const;
  std::optional<Vec2Int> FindSpace(int itemWidth, int itemHeight) const;  // row by row
  std::optional<Vec2Int> FindSpaceForObject(const ItemData* item) const;
  std::optional<Vec2Int> FindSpaceForObject(const ItemPtr& item) const;  // in its current rotation
  bool Accepts(const ItemPtr& item) const;

  // Mutations. On failure they return false and change nothing.
  bool TryAddItem(const ItemPtr& item);   // at the first free cell
  bool TryAddItem(const ItemData* item);  // a new stack of one
  bool AddItemData(const ItemPtr& item, int x, int y, bool rotated);
  bool RemoveItemData(const ItemPtr& item);
  bool TakeUnits(const ItemPtr& item, int count);  // removes the stack with its last unit
  void Clear();

  // Moves several stacks atomically, also between grids; cells that one vacates are free for the others.
  static bool CanMove(const std::vector<ItemMove>& moves);
  static bool TryMove(const std::vector<ItemMove>& moves);

  // Stacks that still fit keep their cells; the rest take the first free ones. Returns those left without a
  // cell, which the caller must store.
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
