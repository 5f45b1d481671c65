#pragma once
#include "screens/inventory/item_grid.h"

// A move that the player makes between two grids on the screen, or within one. Until it is committed nothing
// has moved; then everything moves at once, and both grids and the inventory hear of it.
class ItemTransfer {
 public:
  ItemTransfer(ItemGrid& from, ItemGrid& to, const ItemPtr& item, Vec2Int cell, bool rotated);
  // To the first free place, as it is turned.
  ItemTransfer(ItemGrid& from, ItemGrid& to, const ItemPtr& item);

  // There is room, also for what it covers. What the grids think of the items is asked at the commit.
  bool Possible() const { return !moves_.empty(); }
  bool TryCommit();

 private:
  ItemGrid& GridOf(const ItemMove& move) const;
  bool Welcome() const;
  ItemGrid &from_, &to_;
  std::vector<ItemMove> moves_;
};
