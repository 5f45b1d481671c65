#pragma once
#include "screens/inventory/item_grid.h"

enum class InventoryHighlightState { Normal, Valid, Invalid };

// Marks the hovered item's cells, or the drop cells during a drag. One instance serves all grids.
class InventoryHighlight : public Component {
 public:
  void Show(ItemGrid& grid, Vec2Int cell, int width, int height, InventoryHighlightState state);
  void Hide();

 private:
  Ref<Image> area_;
};
