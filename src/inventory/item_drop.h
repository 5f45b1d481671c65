#pragma once
#include <vector>

#include "items/inventory_grid_data.h"

// Where stacks covered by a drop go in the source grid.
enum class SwapPlace {
  Mirrored,   // into the footprint that becomes free, the far corner first
  FirstFree,  // for slots, which hold a single item
};

// The moves of a drop: the dragged stack first, then those it covers. Empty when the stack would leave the
// grid, partly cover another, or a covered one wouldn't fit. The dragged stack must still be in its source
// grid.
std::vector<ItemMove> PlanDrop(const ItemMove& carried, SwapPlace swapPlace = SwapPlace::Mirrored);
