#pragma once
#include <vector>

#include "items/inventory_grid_data.h"

// Where stacks covered by a drop go in the source grid.
enum class SwapPlace {
  Mirrored,  // into the footprint that becomes free, the far corner first
  IntoSlot,  // the source is a slot: it takes back at most one stack, upright
};

// The moves of a drop: the dragged stack first, then those it covers. Empty when the stack would leave the
// grid, partly cover another, or a covered one wouldn't fit. The dragged stack must still be in its source
// grid.
std::vector<ItemMove> PlanDrop(const ItemMove& carried, SwapPlace swapPlace = SwapPlace::Mirrored);

// Where the occupant of a slot may go in the grid of the stack that replaces it.
enum class OccupantPlace {
  SameCell,        // only the replacing stack's top left cell
  SameCellOrFree,  // that cell, else the first free one
};

// The moves that make `item` the only stack of `slot`, upright in its corner: the item first, then the
// occupant. Empty when either wouldn't fit.
std::vector<ItemMove> PlanSlotDrop(const ItemPtr& item, InventoryGridData& slot, OccupantPlace place);
