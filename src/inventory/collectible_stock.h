#pragma once
#include <vector>

#include "items/building_material_data.h"
#include "items/inventory_grid_data.h"

using CollectibleUnits = std::vector<const BuildingMaterialItemData*>;  // one element a unit

// Payments in any collectibles. Copies that the collection no longer needs go first, copies of uncollected
// items last.
namespace CollectibleStock {

int Count(const GridList& grids);
// Both are all or nothing, and list the same units in `units` unless that is null.
bool TryPreview(const GridList& grids, int count, CollectibleUnits* units);
bool TryTake(const GridList& grids, int count, CollectibleUnits* units);

}  // namespace CollectibleStock
