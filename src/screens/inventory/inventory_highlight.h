#pragma once
#include "screens/inventory/item_grid.h"

enum class InventoryHighlightState { Normal, Valid, Invalid };

// The area of the cells under the finger, or of those where a carried item would land. There is one; it moves
// from grid to grid.
class InventoryHighlight : public Component {
 public:
  void Show(ItemGrid& grid, Vec2Int cell, int width, int height, InventoryHighlightState state);
  void Hide();

 private:
  Ref<Image> area_;
};
