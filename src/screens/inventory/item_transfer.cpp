/*
 * Plans a move when constructed and carries it out in TryCommit. The plan lists the item's own
 * move first, then those of the stacks it displaces; an empty plan means the move can't be made.
 * Possible tests the plan against the rules of both views, and TryCommit repeats those tests
 * before it moves the stacks together and reports the result.
 */
#include "screens/inventory/item_transfer.h"

#include <algorithm>

#include "inventory/inventory_manager.h"
#include "kit/notification_panel.h"

ItemTransfer::ItemTransfer(ItemGrid& from, ItemGrid& to, const ItemPtr& item, Vec2Int cell, bool rotated)
    : from_(from), to_(to), item_(item) {
  if (!to.GridData()) return;
  moves_ = to.HoldsOneItem() ? PlanSlotDrop(item, *to.GridData(), OccupantPlace::SameCellOrFree)
                             : PlanDrop({item, to.GridData().get(), cell.x, cell.y, rotated},
                                        from.HoldsOneItem() ? SwapPlace::IntoSlot : SwapPlace::Mirrored);
}

ItemTransfer::ItemTransfer(ItemGrid& from, ItemGrid& to, const ItemPtr& item)
    : from_(from), to_(to), item_(item) {
  if (!to.GridData()) return;
  if (to.HoldsOneItem())
    moves_ = PlanSlotDrop(item, *to.GridData(), OccupantPlace::SameCell);
  else if (const auto place = to.GridData()->FindSpaceForObject(item))
    moves_ = PlanDrop({item, to.GridData().get(), place->x, place->y, item->Rotated()});
}

// A stack that stays in its grid isn't asked about again, so a rule that refuses new items doesn't
// block moves within it.
bool ItemTransfer::TargetAccepts(std::string& reason) const {
  return item_ && (item_->Grid() == to_.GridData().get() || to_.CanReceive(item_, reason));
}

bool ItemTransfer::Possible() const {
  std::string reason;
  if (moves_.empty() || !TargetAccepts(reason)) return false;
  // An item that can't be picked up can't be displaced either.
  return std::all_of(moves_.begin() + 1, moves_.end(), [&](const ItemMove& move) {
    return to_.CanPickUp(move.item) &&
           (move.item->Grid() == move.grid || from_.CanReceive(move.item, reason));
  });
}

bool ItemTransfer::TryCommit() {
  // Tested apart from Possible, which drops the reason, so that the player gets to see it.
  if (std::string reason; !TargetAccepts(reason)) {
    if (!reason.empty()) NotificationPanel::Push(reason);
    return false;
  }
  if (!Possible()) return false;

  // Resolved before the move: a callback may bind either view to another grid.
  struct Crossing {
    ItemPtr item;
    ItemGrid &leaves, &reaches;
  };
  const GridPtr left = from_.GridData(), reached = to_.GridData();
  std::vector<Crossing> crossings;
  for (const ItemMove& move : moves_) {
    // Compared before TryMove, after which each stack would already be in its new grid. Moves
    // within one grid raise no callbacks.
    if (move.item->Grid() == move.grid) continue;
    crossings.push_back(move.item == item_ ? Crossing{move.item, from_, to_}
                                           : Crossing{move.item, to_, from_});
  }
  if (!InventoryGridData::TryMove(moves_)) return false;

  for (const Crossing& crossing : crossings) crossing.leaves.OnItemLeft(crossing.item);
  for (const Crossing& crossing : crossings) crossing.reaches.OnItemArrived(crossing.item);
  InventoryManager& inventory = InventoryManager::Require();
  inventory.NotifyGridDataChanged(left.get());
  if (reached != left) inventory.NotifyGridDataChanged(reached.get());
  return true;
}
