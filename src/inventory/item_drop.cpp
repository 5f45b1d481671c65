/*
 * Plans drops without moving anything: both planners return the full list of moves, or an empty
 * list when the drop is refused. A plan starts with the dragged stack and then adds those it
 * displaces, which go to the grid it came from. InventoryGridData::CanMove judges the list as a
 * whole, so a displaced stack can take cells that the dragged one vacates.
 */
#include "inventory/item_drop.h"

#include <algorithm>

namespace {

struct Size {
  int width, height;
};
Size SizeOf(const ItemData& item, bool rotated) {
  return rotated ? Size{item.height, item.width} : Size{item.width, item.height};
}

// Collects the stacks under the footprint. False when one is only partly covered.
bool FindCovered(const ItemMove& carried, Size size, std::vector<ItemPtr>& covered) {
  // Both edges are exclusive: a stack 2 wide at x = 2 covers columns 2 and 3, so `right` is 4 and
  // a stack at x = 4 is apart.
  int right = carried.x + size.width, below = carried.y + size.height;
  for (const ItemPtr& item : carried.grid->Items()) {
    int itemRight = item->GridX() + item->Width(), itemBelow = item->GridY() + item->Height();
    bool apart =
        item->GridX() >= right || itemRight <= carried.x || item->GridY() >= below || itemBelow <= carried.y;
    // The dragged stack is skipped, so it may be dropped across its own old cells.
    if (item == carried.item || apart) continue;
    if (item->GridX() < carried.x || item->GridY() < carried.y || itemRight > right || itemBelow > below)
      return false;
    covered.push_back(item);
  }
  std::sort(covered.begin(), covered.end(), [](const ItemPtr& a, const ItemPtr& b) {
    return Vec2Int{a->GridX(), a->GridY()} < Vec2Int{b->GridX(), b->GridY()};
  });
  return true;
}

// Keeps the move only if it fits together with the earlier ones; otherwise `moves` is left as it
// was.
bool AddIfFits(std::vector<ItemMove>& moves, const ItemMove& move) {
  moves.push_back(move);
  if (InventoryGridData::CanMove(moves)) return true;
  moves.pop_back();
  return false;
}

bool AddToFirstFree(std::vector<ItemMove>& moves, const ItemPtr& item, InventoryGridData& grid) {
  // Tries every cell upright before any rotated, row by row: in a grid 4 wide, cell 6 is x = 2, y
  // = 1.
  for (const bool rotated : {false, true})
    for (int cell = 0; cell < grid.Width() * grid.Height(); ++cell)
      if (AddIfFits(moves, {item, &grid, cell % grid.Width(), cell / grid.Width(), rotated})) return true;
  return false;
}

}  // namespace

std::vector<ItemMove> PlanDrop(const ItemMove& carried, SwapPlace swapPlace) {
  if (!carried.grid || !carried.item || !carried.item->Data()) return {};
  const ItemRuntime& item = *carried.item;
  Size size = SizeOf(*item.Data(), carried.rotated);
  std::vector<ItemPtr> covered;
  if (!FindCovered(carried, size, covered)) return {};
  InventoryGridData* left = item.Grid();
  // Covered stacks need a source grid to go to, so a stack from no grid can only land on free
  // cells.
  if (!covered.empty() && !left) return {};

  std::vector<ItemMove> moves{carried};
  for (const ItemPtr& other : covered) {
    if (swapPlace == SwapPlace::IntoSlot) {
      moves.push_back({other, left, 0, 0, false});  // a second one overlaps it, which refuses the drop
      continue;
    }
    // Mirror its offset from the drop's corner into the vacated footprint.
    int x = item.GridX() + item.Width() - (other->GridX() - carried.x) - other->Width();
    // With a 2x2 stack dragged from (0, 0) to (5, 3), a covered 1x1 stack at (6, 3) goes to x = 0
    // + 2 - 1 - 1 = 0 and y = 0 + 2 - 0 - 1 = 1.
    int y = item.GridY() + item.Height() - (other->GridY() - carried.y) - other->Height();
    moves.push_back({other, left, x, y, other->Rotated()});
  }
  return InventoryGridData::CanMove(moves) ? moves : std::vector<ItemMove>{};
}

std::vector<ItemMove> PlanSlotDrop(const ItemPtr& item, InventoryGridData& slot, OccupantPlace place) {
  if (!item) return {};
  std::vector<ItemMove> moves{{item, &slot, 0, 0, false}};
  if (slot.Items().empty() || item->Grid() == &slot)
    return InventoryGridData::CanMove(moves) ? moves : std::vector<ItemMove>{};
  InventoryGridData* left = item->Grid();
  if (!left) return {};
  const ItemPtr& occupant = slot.Items().front();
  // The occupant is tried in the replacing stack's current rotation first, then in the other.
  for (const bool rotated : {item->Rotated(), !item->Rotated()})
    if (AddIfFits(moves, {occupant, left, item->GridX(), item->GridY(), rotated})) return moves;
  if (place == OccupantPlace::SameCellOrFree && AddToFirstFree(moves, occupant, *left)) return moves;
  return {};
}
