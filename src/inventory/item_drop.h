#pragma once
#include <vector>

#include "items/inventory_grid_data.h"

// Where the stacks go that a drop covers, in the grid that the dropped one leaves.
enum class SwapPlace {
  Mirrored,   // into the footprint that becomes free, the far corner first
  FirstFree,  // of a slot, which holds one thing anyway
};

// All that a drop moves: the carried stack first, then those it covers. Nothing when it can't be done: it
// would stick out of the grid, cover a stack only in part, or leave a covered one without a place.
// The carried stack still lies where it was taken from.
std::vector<ItemMove> PlanDrop(const ItemMove& carried, SwapPlace swapPlace = SwapPlace::Mirrored);
