/*
 * Checks the order in which warehouse items are sorted, then the repacking of a type's pages in
 * that order. The comparison is tested on a list already in the expected order, and the repacking
 * on stacks scattered over several pages, including one too large for an ordinary page.
 */
#include <gtest/gtest.h>

#include "engine/core/log.h"
#include "inventory/depot.h"
#include "inventory/warehouse_sorting.h"
#include "items/equipment/upgrade_stone.h"

namespace {

// Neighbours differ in exactly one sort key.
TEST(Sorting, OrdersByRarityAndGroupsEqualItems) {
  // Deques, because order keeps pointers to the elements: emplace_back on a vector could move them
  // and leave those pointers dangling.
  std::deque<ItemData> things;
  std::deque<UpgradeStoneData> stones;
  std::vector<const ItemData*> order;
  auto thing = [&](const char* id, ItemType type, Rarity rarity, ItemSubType subType = ItemSubType::None,
                   int width = 1) {
    ItemData& item = things.emplace_back(PlainItem(id, type, width));
    item.rarity = rarity;
    item.itemSubType = subType;
    order.push_back(&item);
  };
  auto stone = [&](UpgradeStoneWarehouseSortGroup group, int place) {
    UpgradeStoneData& item = stones.emplace_back();
    item.itemID = "a stone";
    item.itemType = ItemType::Material;
    item.rarity = Rarity::Rare;
    item.warehouseSortGroup = group;
    item.warehouseSortOrder = place;
    order.push_back(&item);
  };
  using enum ItemType;
  // A finished reagent precedes a reagent material even when that one is legendary, so this sub
  // type outweighs rarity.
  thing("bottle", Reagent, Rarity::Common, ItemSubType::ReagentFinished);
  thing("legend", Reagent, Rarity::Legendary, ItemSubType::ReagentMaterial);
  // Places compare as numbers, 2 before 10, and the group counts before the place, so the trait
  // stone with place 1 still comes last of the three.
  stone(UpgradeStoneWarehouseSortGroup::GeneralAffix, 2);
  stone(UpgradeStoneWarehouseSortGroup::GeneralAffix, 10);
  stone(UpgradeStoneWarehouseSortGroup::GeneralTrait, 1);
  thing("a plain material", Material, Rarity::Rare);
  thing("a consumable", Consumable, Rarity::Rare);
  thing("helmet", Equipment, Rarity::Common, ItemSubType::Helmet);
  // Names compare without case: by character code, Belt would come before apron. Where names are
  // equal, the wider item goes first.
  thing("apron", Equipment, Rarity::Common, ItemSubType::Vest);
  thing("Belt", Equipment, Rarity::Common, ItemSubType::Vest, 2);
  thing("belt", Equipment, Rarity::Common, ItemSubType::Vest);

  // Every pair is compared both ways round and each item with itself, so a comparison that
  // contradicts itself fails too.
  for (size_t i = 0; i < order.size(); ++i)
    for (size_t j = 0; j < order.size(); ++j) {
      const int sign = i < j ? -1 : i > j ? 1 : 0, found = CompareWarehouseItems(*order[i], *order[j]);
      EXPECT_EQ((found > 0) - (found < 0), sign) << order[i]->itemID << " and " << order[j]->itemID;
    }
}

TEST(Sorting, RepacksPagesWithoutLosingItems) {
  InventoryContainers containers;
  containers.EnsurePages(ItemType::Consumable, 5);
  ItemData rare = PlainItem("rare", ItemType::Consumable, 2, 1),
           plain = PlainItem("plain", ItemType::Consumable),
           giant = PlainItem("giant", ItemType::Consumable, 9, 7);
  rare.rarity = Rarity::Rare;
  std::vector<ItemPtr> stacks;
  for (const ItemData* item : {&plain, &rare, &plain}) {
    stacks.push_back(std::make_shared<ItemRuntime>(item, 2));
    // The size is read after the push, so the stacks land on pages 1, 2 and 3 and page 0 stays
    // empty.
    containers.Pages(ItemType::Consumable)[stacks.size()]->AddItemData(stacks.back(), 3, 3, item == &rare);
  }

  EXPECT_EQ(SortWarehousePages(containers, ItemType::Equipment, 3), 0);
  // The last argument is the least number of pages to keep: the stacks would fit on one, yet 3 of
  // the 5 remain. The turned rare stack goes first and fills (0, 0) and (0, 1), then the two plain
  // ones follow in their former order.
  EXPECT_EQ(SortWarehousePages(containers, ItemType::Consumable, 3), 3);
  const GridList& pages = containers.Pages(ItemType::Consumable);
  ASSERT_EQ(pages.size(), 3u);
  EXPECT_EQ(pages[0]->ItemAt(0, 1), stacks[1]) << "it stays turned";
  EXPECT_EQ(pages[0]->ItemAt(1, 0), stacks[0]);
  EXPECT_EQ(pages[0]->ItemAt(2, 0), stacks[2]);

  // A page from an older save may be larger than the current page size.
  Log::Capture quiet;
  auto wide = std::make_shared<ItemRuntime>(&giant, 1);
  containers.KeepInWarehouse(wide);
  // The minimum is now 1, but the giant needs a page of its own size, so two remain.
  EXPECT_EQ(SortWarehousePages(containers, ItemType::Consumable, 1), 4);
  EXPECT_EQ(pages.size(), 2u);
  EXPECT_EQ(wide->Grid(), pages[1].get());
}

}  // namespace
