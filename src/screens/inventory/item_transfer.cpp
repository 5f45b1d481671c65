#include "screens/inventory/item_transfer.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

ItemTransfer::ItemTransfer(ItemGrid& from, ItemGrid& to, const ItemPtr& item, Vec2Int cell, bool rotated)
    : from_(from), to_(to) {
  Unwritten("ItemTransfer::ItemTransfer");
}
ItemTransfer::ItemTransfer(ItemGrid& from, ItemGrid& to, const ItemPtr& item) : from_(from), to_(to) {
  Unwritten("ItemTransfer::ItemTransfer");
}
bool ItemTransfer::TryCommit() { Unwritten("ItemTransfer::TryCommit"); }
