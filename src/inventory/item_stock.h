#pragma once
#include <cstdint>

#include "items/inventory_grid_data.h"

// Counting and taking what lies in some grids. An item is its definition, not its id. Whoever can't take
// everything that he asks for takes nothing.
namespace ItemStock {

int Count(const GridList& grids, const ItemData& item);
// Grid by grid, in each the newest stack first.
bool TryTake(const GridList& grids, const ItemData& item, int count);

// Raw materials: every unit counts with what it gives of that kind.
int MaterialAmount(const GridList& grids, MaterialKind kind);
// In whole units, the least valuable first; what is paid too much is lost.
bool TryPayMaterial(const GridList& grids, MaterialKind kind, int amount);

int64_t Value(const ItemRuntime& item);  // the price of all its units

}  // namespace ItemStock
