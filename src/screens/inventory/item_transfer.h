#pragma once
#include "inventory/item_drop.h"
#include "screens/inventory/item_grid.h"

// A player's move between two grid views, or within one. Nothing moves until TryCommit, which moves all
// stacks at once and notifies both grids and the inventory.
class ItemTransfer {
 public:
  ItemTransfer(ItemGrid& from, ItemGrid& to, const ItemPtr& item, Vec2Int cell, bool rotated);
  // Targets the first free cell, keeping the item's rotation. With a slot's occupant it trades cells.
  ItemTransfer(ItemGrid& from, ItemGrid& to, const ItemPtr& item);

  // True when the item and those it displaces fit, and their grids accept them.
  bool Possible() const;
  bool TryCommit();  // shows the target's reason when it refuses the item

 private:
  bool TargetAccepts(std::string& reason) const;
  ItemGrid &from_, &to_;
  ItemPtr item_;
  std::vector<ItemMove> moves_;  // the item's first; the others lead from the target to the source
};
