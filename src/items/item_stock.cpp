/*
 * Defines the entry points for counting, taking and valuing stock across grids. Each passes its
 * name to Unwritten and has no return statement, so it depends on that call not returning.
 */
#include "items/item_stock.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

namespace ItemStock {

int Count(const GridList& grids, const ItemData& item) { Unwritten("ItemStock::Count"); }
bool TryTake(const GridList& grids, const ItemData& item, int count) { Unwritten("ItemStock::TryTake"); }
int MaterialAmount(const GridList& grids, MaterialKind kind) { Unwritten("ItemStock::MaterialAmount"); }
bool TryPayMaterial(const GridList& grids, MaterialKind kind, int amount) {
  Unwritten("ItemStock::TryPayMaterial");
}
int64_t Value(const ItemRuntime& item) { Unwritten("ItemStock::Value"); }

}  // namespace ItemStock
