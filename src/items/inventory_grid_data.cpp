/*
 * Places item stacks on a grid of cells. Adding a stack ends in TryMove, which has CanMove check
 * the whole batch before it changes anything. A stack's grid_ pointer and the grid's items_ list
 * record the same fact, so Take, Put and Clear change them together. Resize skips the batch check
 * and uses Take and Put directly.
 */
#include "items/inventory_grid_data.h"

#include <algorithm>

#include "items/equipment/equip_item_runtime.h"

namespace {

struct Footprint {
  int x, y, width, height;

  Footprint(int x, int y, int width, int height) : x(x), y(y), width(width), height(height) {}
  explicit Footprint(const ItemRuntime& item)
      : Footprint(item.GridX(), item.GridY(), item.Width(), item.Height()) {}
  // Starts from the definition's unrotated size, because the move and not the stack's present
  // state decides the rotation: a 1x3 item moved with rotated set covers 3x1.
  explicit Footprint(const ItemMove& move)
      : Footprint(move.x, move.y, move.item->Data()->width, move.item->Data()->height) {
    if (move.rotated) std::swap(width, height);
  }
  bool Overlaps(const Footprint& o) const {
    // The strict comparisons let neighbors touch: a stack at x 0 with width 2 doesn't overlap one
    // at x 2.
    return x < o.x + o.width && o.x < x + width && y < o.y + o.height && o.y < y + height;
  }
};

bool Moves(const std::vector<ItemMove>& moves, const ItemPtr& item) {
  return std::any_of(moves.begin(), moves.end(), [&](const ItemMove& move) { return move.item == item; });
}

}  // namespace

// A size of zero or less becomes 1, so a grid has at least one cell.
InventoryGridData::InventoryGridData(int width, int height, std::optional<ItemType> onlyType)
    : onlyType(onlyType), width_(std::max(1, width)), height_(std::max(1, height)) {}

// Stacks are shared and can outlive the grid; clearing resets their grid_ pointers, which would
// otherwise dangle.
InventoryGridData::~InventoryGridData() { Clear(); }

ItemPtr InventoryGridData::ItemAt(int x, int y) const {
  for (const ItemPtr& item : items_)
    if (Footprint(*item).Overlaps({x, y, 1, 1})) return item;
  return nullptr;
}

bool InventoryGridData::BoundaryCheck(int x, int y, int itemWidth, int itemHeight) const {
  // Subtracting from the grid's size avoids the overflow that x plus a huge width could cause. In
  // a grid 5 wide, an item of width 3 fits at x 2 but not at x 3.
  return x >= 0 && y >= 0 && itemWidth > 0 && itemHeight > 0 && itemWidth <= width_ - x &&
         itemHeight <= height_ - y;
}

// Looks only at stacks, not at the border: cells outside the grid count as free, so pair it with
// BoundaryCheck.
bool InventoryGridData::CheckAvailableSpace(int x, int y, int itemWidth, int itemHeight) const {
  Footprint place(x, y, itemWidth, itemHeight);
  return std::none_of(items_.begin(), items_.end(),
                      [&](const ItemPtr& item) { return Footprint(*item).Overlaps(place); });
}

std::optional<Vec2Int> InventoryGridData::FindSpace(int itemWidth, int itemHeight) const {
  // The loop limits keep the item inside the grid; one that is too large gets no iteration and so
  // no place.
  for (int y = 0; y <= height_ - itemHeight; ++y)
    for (int x = 0; x <= width_ - itemWidth; ++x)
      if (CheckAvailableSpace(x, y, itemWidth, itemHeight)) return Vec2Int{x, y};
  return {};
}

std::optional<Vec2Int> InventoryGridData::FindSpaceForObject(const ItemData* item) const {
  return item ? FindSpace(item->width, item->height) : std::nullopt;
}

std::optional<Vec2Int> InventoryGridData::FindSpaceForObject(const ItemPtr& item) const {
  return item && item->Data() ? FindSpace(item->Width(), item->Height()) : std::nullopt;
}

bool InventoryGridData::Accepts(const ItemPtr& item) const {
  return item && item->Data() && (!onlyType || *onlyType == item->Data()->itemType);
}

bool InventoryGridData::TryAddItem(const ItemPtr& item) {
  // A stack already in this grid blocks its own cells in this search, so adding it again moves it
  // elsewhere or fails.
  auto place = FindSpaceForObject(item);
  return place && AddItemData(item, place->x, place->y, item->Rotated());
}

bool InventoryGridData::TryAddItem(const ItemData* item) {
  if (!item) return false;
  if (dynamic_cast<const EquipmentData*>(item)) return TryAddItem(std::make_shared<EquipItemRuntime>(item));
  return TryAddItem(std::make_shared<ItemRuntime>(item, 1));
}

bool InventoryGridData::AddItemData(const ItemPtr& item, int x, int y, bool rotated) {
  return TryMove({{item, this, x, y, rotated}});
}

bool InventoryGridData::RemoveItemData(const ItemPtr& item) {
  if (!item || item->grid_ != this) return false;
  // The copy matters when the caller passes an element of items_ itself: Take erases from that
  // list while still using its argument.
  Take(ItemPtr(item));
  return true;
}

bool InventoryGridData::TakeUnits(const ItemPtr& item, int count) {
  if (!item || item->grid_ != this || count <= 0 || count > item->Count()) return false;
  // Taking 5 of 5 removes the stack, so none is left with a count of zero; taking 2 of 5 leaves 3.
  if (count == item->Count()) return RemoveItemData(item);
  item->SetCount(item->Count() - count);
  ++version_;
  return true;
}

void InventoryGridData::Clear() {
  for (const ItemPtr& item : items_) item->grid_ = nullptr;
  items_.clear();
  ++version_;
}

bool InventoryGridData::CanMove(const std::vector<ItemMove>& moves) {
  for (const ItemMove& move : moves) {
    if (!move.grid || !move.item || !move.item->Data()) return false;
    // The type filter applies only to arrivals, so a stack already in the grid can be rearranged
    // after onlyType changes.
    if (move.item->grid_ != move.grid && !move.grid->Accepts(move.item)) return false;
    Footprint place(move);
    if (!move.grid->BoundaryCheck(place.x, place.y, place.width, place.height)) return false;
    // Stacks that are part of the batch don't block, as they leave their cells. This lets two
    // stacks swap places; their new places are compared with each other below.
    for (const ItemPtr& resting : move.grid->items_)
      if (!Moves(moves, resting) && Footprint(*resting).Overlaps(place)) return false;
    for (const ItemMove& other : moves) {
      if (&other == &move) continue;
      if (other.item == move.item) return false;
      // The other move may not have had its own turn in the outer loop yet, hence the null checks.
      if (other.grid == move.grid && other.item && other.item->Data() && Footprint(other).Overlaps(place))
        return false;
    }
  }
  return !moves.empty();
}

bool InventoryGridData::TryMove(const std::vector<ItemMove>& moves) {
  if (!CanMove(moves)) return false;
  // All stacks are lifted before the first is put down, so even a swap never has two on one cell.
  // The moves' own pointers keep them alive in between.
  for (const ItemMove& move : moves)
    if (move.item->grid_) move.item->grid_->Take(move.item);
  for (const ItemMove& move : moves) move.grid->Put(move.item, move.x, move.y, move.rotated);
  return true;
}

std::vector<ItemPtr> InventoryGridData::Resize(int width, int height) {
  width_ = std::max(1, width);
  height_ = std::max(1, height);
  ++version_;
  std::vector<ItemPtr> displaced;
  // Walks a copy, because Take erases from items_.
  for (const ItemPtr& item : std::vector(items_)) {
    if (BoundaryCheck(item->GridX(), item->GridY(), item->Width(), item->Height())) continue;
    Take(item);
    displaced.push_back(item);
  }
  // Starts once all misfits are out, so the cells they gave up can be reused. What stays in the
  // list found no place.
  std::erase_if(displaced, [&](const ItemPtr& item) {
    auto place = FindSpaceForObject(item);
    if (place) Put(item, place->x, place->y, item->Rotated());
    return place.has_value();
  });
  return displaced;
}

void InventoryGridData::Take(const ItemPtr& item) {
  item->grid_ = nullptr;
  std::erase(items_, item);
  ++version_;
}

// Checks nothing: the caller must have made sure that the place is free and the stack is in no
// grid.
void InventoryGridData::Put(const ItemPtr& item, int x, int y, bool rotated) {
  item->grid_ = this;
  item->gridX_ = x;
  item->gridY_ = y;
  item->rotated_ = rotated;
  items_.push_back(item);
  ++version_;
}
