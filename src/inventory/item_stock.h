#pragma once
#include <cstdint>

#include "items/inventory_grid_data.h"

// Counts and removes items across grids. Items match by definition, not by id. Removal is all or nothing.
namespace ItemStock {

int Count(const GridList& grids, const ItemData& item);
// Grid by grid, in each the newest stack first.
bool TryTake(const GridList& grids, const ItemData& item, int count);

// The sum of every unit's contribution to that raw material.
int MaterialAmount(const GridList& grids, MaterialKind kind);
// Pays in whole units, least valuable first; any excess is lost.
bool TryPayMaterial(const GridList& grids, MaterialKind kind, int amount);

int64_t Value(const ItemRuntime& item);  // the price of all its units

}  // namespace ItemStock
