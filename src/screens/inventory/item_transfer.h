#pragma once
#include "screens/inventory/item_grid.h"

// A player's move between two grid views, or within one. Nothing moves until TryCommit, which moves all
// stacks at once and notifies both grids and the inventory.
class ItemTransfer {
 public:
  ItemTransfer(ItemGrid& from, ItemGrid& to, const ItemPtr& item, Vec2Int cell, bool rotated);
  // Targets the first free cell, keeping the item's rotation.
  ItemTransfer(ItemGrid& from, ItemGrid& to, const ItemPtr& item);

  // True when the item and those it displaces fit. CanReceive is only checked by TryCommit.
  bool Possible() const { return !moves_.empty(); }
  bool TryCommit();

 private:
  ItemGrid& GridOf(const ItemMove& move) const;
  bool GridsAccept() const;
  ItemGrid &from_, &to_;
  std::vector<ItemMove> moves_;
};
