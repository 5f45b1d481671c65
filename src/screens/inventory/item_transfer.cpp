#include "screens/inventory/item_transfer.h"

#include <algorithm>

#include "inventory/inventory_manager.h"
#include "kit/notification_panel.h"

ItemTransfer::ItemTransfer(ItemGrid& from, ItemGrid& to, const ItemPtr& item, Vec2Int cell, bool rotated)
    : from_(from),
      to_(to),
      moves_(PlanDrop({item, to.GridData().get(), cell.x, cell.y, rotated}, from.SwapPlaceFor())) {
  // An item that can't be picked up can't be displaced either.
  const auto stays = [&](const ItemMove& move) { return move.item != item && !to.CanPickUp(move.item); };
  if (std::ranges::any_of(moves_, stays)) moves_.clear();
}

ItemTransfer::ItemTransfer(ItemGrid& from, ItemGrid& to, const ItemPtr& item) : from_(from), to_(to) {
  const auto place = to.GridData() ? to.GridData()->FindSpaceForObject(item) : std::nullopt;
  if (place) moves_ = PlanDrop({item, to.GridData().get(), place->x, place->y, item->Rotated()});
}

// When both views show the same grid, the target view is used.
ItemGrid& ItemTransfer::GridOf(const ItemMove& move) const {
  return move.grid == to_.GridData().get() ? to_ : from_;
}

bool ItemTransfer::GridsAccept() const {
  for (const ItemMove& move : moves_) {
    std::string reason;
    if (move.item->Grid() == move.grid || GridOf(move).CanReceive(move.item, reason)) continue;
    if (!reason.empty() && NotificationPanel::HasInstance()) NotificationPanel::Push(reason);
    return false;
  }
  return true;
}

bool ItemTransfer::TryCommit() {
  if (!Possible() || !GridsAccept()) return false;
  const GridPtr left = from_.GridData(), reached = to_.GridData();
  std::vector<ItemMove> moved;
  for (const ItemMove& move : moves_)
    if (move.item->Grid() != move.grid) moved.push_back(move);
  if (!InventoryGridData::TryMove(moves_)) return false;

  for (const ItemMove& move : moved) (&GridOf(move) == &to_ ? from_ : to_).OnItemLeft(move.item);
  for (const ItemMove& move : moved) GridOf(move).OnItemArrived(move.item);
  if (InventoryManager* inventory = InventoryManager::Instance()) {
    inventory->NotifyGridDataChanged(left.get());
    if (reached != left) inventory->NotifyGridDataChanged(reached.get());
  }
  return true;
}
