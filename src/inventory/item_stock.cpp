/*
 * Totals, values and removes items across a list of grids. TryTake and TryPayMaterial both compute
 * the full stock first and return false on a shortage before any grid is touched, so units go only
 * when the whole demand can be met. TryTake picks stacks by the address of their definition,
 * TryPayMaterial by what one unit contributes to the material.
 */
#include "inventory/item_stock.h"

#include <algorithm>

#include "engine/core/text.h"

namespace {

// Anything but a material yields 0, which keeps it out of both the total and the payment list.
int UnitValue(const ItemRuntime& item, MaterialKind kind) {
  const auto* material = dynamic_cast<const MaterialItemData*>(item.Data());
  return material ? material->GetContribution(kind) : 0;
}

}  // namespace

int ItemStock::Count(const GridList& grids, const ItemData& item) {
  int count = 0;
  for (const GridPtr& grid : grids)
    for (const ItemPtr& stack : grid->Items())
      if (stack->Data() == &item) count = SaturatingAdd(count, stack->Count());
  return count;
}

bool ItemStock::TryTake(const GridList& grids, const ItemData& item, int count) {
  if (count <= 0) return true;
  if (Count(grids, item) < count) return false;
  for (const GridPtr& grid : grids) {
    // A copy, so the backward walk stays valid even if TakeUnits changes the grid's own list.
    const std::vector<ItemPtr> stacks = grid->Items();
    for (auto stack = stacks.rbegin(); stack != stacks.rend() && count > 0; ++stack) {
      if ((*stack)->Data() != &item) continue;
      const int taken = std::min(count, (*stack)->Count());
      grid->TakeUnits(*stack, taken);
      count -= taken;
    }
  }
  return true;
}

int ItemStock::MaterialAmount(const GridList& grids, MaterialKind kind) {
  int amount = 0;
  for (const GridPtr& grid : grids)
    for (const ItemPtr& stack : grid->Items())
      amount = SaturatingAdd(amount, SaturatingMultiply(stack->Count(), UnitValue(*stack, kind)));
  return amount;
}

bool ItemStock::TryPayMaterial(const GridList& grids, MaterialKind kind, int amount) {
  if (kind == MaterialKind::None) return false;
  if (amount <= 0) return true;
  if (MaterialAmount(grids, kind) < amount) return false;
  std::vector<ItemPtr> payments;
  for (const GridPtr& grid : grids)
    for (const ItemPtr& stack : grid->Items())
      if (UnitValue(*stack, kind) > 0) payments.push_back(stack);
  // Stable, so stacks of equal unit value are spent in grid order.
  std::ranges::stable_sort(payments, {}, [&](const ItemPtr& stack) { return UnitValue(*stack, kind); });
  int64_t owed = amount;
  for (const ItemPtr& stack : payments) {
    if (owed <= 0) break;
    const int64_t value = UnitValue(*stack, kind);
    // Rounds up to whole units: 10 owed at 4 a unit gives (10 + 3) / 4 = 3 units, and owed drops
    // to -2, which ends the loop. The value is above 0 here because only such stacks were
    // collected.
    const int64_t taken = std::min<int64_t>(stack->Count(), (owed + value - 1) / value);
    stack->Grid()->TakeUnits(stack, int(taken));
    owed -= taken * value;
  }
  return true;
}

// A negative price counts as 0. The count is widened first so that the product is computed in 64
// bits.
int64_t ItemStock::Value(const ItemRuntime& item) {
  return item.Data() ? int64_t(item.Count()) * std::max(0, item.Data()->price) : 0;
}
