/*
 * Adds to an item grid a list of covered items, which the magnifier works through from the front,
 * and rules for which items may be taken and which vanish once taken.
 */
#include "map_screens/loot/map_search_loot_grid.h"

#include <algorithm>

#include "screens/inventory/grid_interact.h"

MapSearchLootGrid& MapSearchLootGrid::Build(SceneObject& parent, Vec2 upperLeft) {
  SceneObject& object = AddRect(
      parent, "LootGrid",
      RectTransform::Anchored({0, 1}, {0, 1}, {upperLeft.x, -upperLeft.y}, {Item::TileSize, Item::TileSize}));
  object.Add<GridInteract>();
  return object.Add<MapSearchLootGrid>();
}

void MapSearchLootGrid::Cover(std::vector<ItemPtr> items) {
  covered_ = std::move(items);
  // Goes over all views, so items missing from the new list are uncovered too.
  for (Item* view : Views()) view->SetCovered(IsCovered(view->Runtime()));
}

void MapSearchLootGrid::Uncover(const ItemPtr& item) {
  std::erase(covered_, item);
  if (Item* view = FindView(item)) view->SetCovered(false);
}

bool MapSearchLootGrid::IsCovered(const ItemPtr& item) const {
  return std::ranges::find(covered_, item) != covered_.end();
}

bool MapSearchLootGrid::CanPickUp(const ItemPtr& item) const {
  return !canPickItemPredicate_ || canPickItemPredicate_(item);
}

void MapSearchLootGrid::OnItemLeft(const ItemPtr& item) {
  if (item->Grid() == GridData().get()) return;  // only moved within this grid
  // Asked before the listeners run, but acted on after them, so they still find the item in its
  // new grid. The removal is from that grid, not this one.
  const bool consumed = consumeOnPickPredicate_ && consumeOnPickPredicate_(item);
  OnItemPicked.Raise(item);
  if (consumed && item->Grid()) item->Grid()->RemoveItemData(item);
}
