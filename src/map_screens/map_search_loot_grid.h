#pragma once
#include "screens/inventory/item_grid.h"

// What a search has found. Of a covered thing only the size can be seen, and it stays where it lies.
class MapSearchLootGrid : public ItemGrid {
 public:
  static MapSearchLootGrid& Build(SceneObject& parent, Vec2 upperLeft);

  const std::vector<ItemPtr>& Covered() const { return covered_; }
  void Cover(std::vector<ItemPtr> items);  // and nothing else
  void Uncover(const ItemPtr& item);

  bool CanPickUp(const ItemPtr& item) const override;

 private:
  std::vector<ItemPtr> covered_;  // in the order in which they will be uncovered
};
