/*
 * Gathers the stacks of one item type, sorts them and packs them into newly made pages.
 * SortWarehousePages orders them with CompareWarehouseItems and hands them one by one to
 * StoreSorted, which tries the new pages from the first on before it adds another.
 */
#include "inventory/warehouse_sorting.h"

#include <algorithm>
#include <limits>
#include <tuple>

#include "engine/core/log.h"
#include "engine/core/text.h"
#include "items/equipment/upgrade_stone.h"

namespace {

// Upgrade stones have an order of their own among materials.
std::pair<int, int> MaterialRank(const ItemData& item) {
  // Places other items behind the materials when the earlier keys are equal.
  constexpr int Last = std::numeric_limits<int>::max();
  if (item.itemType != ItemType::Material) return {Last, Last};
  const auto* stone = dynamic_cast<const UpgradeStoneData*>(&item);
  if (!stone) return {int(UpgradeStoneWarehouseSortGroup::Other), 0};
  return {int(stone->warehouseSortGroup), stone->warehouseSortOrder};
}

// The sort keys that precede the id.
auto Rank(const ItemData& item) {
  // False sorts before true, so the negated flag puts finished reagents first, and the negated
  // rarity puts higher values first.
  const bool finishedReagent = item.itemSubType == ItemSubType::ReagentFinished;
  return std::tuple(!finishedReagent, -int(item.rarity), MaterialRank(item), int(item.itemSubType));
}

int Area(const ItemData& item) { return item.width * item.height; }

bool StoreSorted(InventoryContainers& containers, ItemType type, Vec2Int pageSize, const ItemPtr& item) {
  for (const GridPtr& page : containers.Pages(type))
    if (page->TryAddItem(item)) return true;
  // If even an empty page can't hold the stack, the page just added is removed again.
  if (containers.AddPage(type, pageSize).TryAddItem(item)) return true;
  containers.Pages(type).pop_back();
  return false;
}

}  // namespace

int CompareWarehouseItems(const ItemData& left, const ItemData& right) {
  const auto leftRank = Rank(left), rightRank = Rank(right);
  if (leftRank != rightRank) return leftRank < rightRank ? -1 : 1;
  if (int order = CompareIgnoreCase(left.itemID, right.itemID)) return order;
  // Reached only for ids equal without case; the larger area goes first.
  if (Area(left) != Area(right)) return Area(left) > Area(right) ? -1 : 1;
  return CompareIgnoreCase(left.name, right.name);
}

int SortWarehousePages(InventoryContainers& containers, ItemType type, int pageCount) {
  std::vector<ItemPtr> items;
  for (const GridPtr& page : containers.Pages(type))
    items.insert(items.end(), page->Items().begin(), page->Items().end());
  // Also guarantees that there is a first page to take the size from below.
  if (items.empty()) return 0;
  std::ranges::stable_sort(items, [](const ItemPtr& left, const ItemPtr& right) {
    return CompareWarehouseItems(*left->Data(), *right->Data()) < 0;
  });

  // Empties the type's page list so that StoreSorted begins with no pages, while the old ones stay
  // reachable for the leftovers.
  const GridList before = std::exchange(containers.Pages(type), {});
  const Vec2Int pageSize{before.front()->Width(), before.front()->Height()};
  for (const ItemPtr& item : items)
    if (!StoreSorted(containers, type, pageSize, item))
      Log::Warning("InventoryManager", "SortWarehouse failed to place item: {}", item->Data()->itemID);
  // Old pages that still hold a stack are appended before the count is topped up, so they count
  // towards pageCount: two new pages and one old one meet a count of 3.
  for (const GridPtr& page : before)
    if (!page->Items().empty()) containers.Pages(type).push_back(page);
  while (int(containers.Pages(type).size()) < pageCount) containers.AddPage(type, pageSize);
  return int(items.size());
}
