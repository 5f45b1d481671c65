/*
 * Drives a whole inventory through storing, moving, paying, giving back, clearing and loading, and
 * reads the outcome from counts, cell positions and the grid each stack says it lies in. The
 * fixture also listens for change news, one letter per container: b for the bag, m for the medical
 * bag, w for the warehouse. Taking the news empties it, so a test takes it once after the setup
 * and again after the step under test. Item marks are tested without the fixture, as they need no
 * scene.
 */
#include <gtest/gtest.h>

#include "inventory/depot.h"
#include "inventory/warehouse_receipt.h"
#include "items/equipment/upgrade_stone.h"

namespace {

const ItemData pills = PlainItem("Pills", ItemType::Consumable), rope = PlainItem("Rope", ItemType::Material),
               page = PlainItem("Page", ItemType::Charm, 8, 6),
               toy = PlainItem("Toy", ItemType::Miscellaneous), coin = PlainItem("Coin", ItemType::Charm);

struct InventoryTest : testing::Test {
  InventoryTest() {
    // One step lets the scene start up; the news this causes is thrown away so that tests begin
    // with none.
    depot.scene.Step();
    news.Take();
  }
  // Stacks of these sizes in the bag, in this order.
  std::vector<ItemPtr> Pack(const ItemData& item, std::initializer_list<int> counts) {
    // The handles come back in storing order, so a test can still ask a stack for its count after
    // the bag has let go of it.
    std::vector<ItemPtr> stacks;
    for (int count : counts) {
      stacks.push_back(Owned(item, count));
      EXPECT_TRUE(inventory.TryStoreInBag(stacks.back()));
    }
    news.Take();
    return stacks;
  }
  // Ends only because TryStoreInWarehouse refuses when no page has room instead of adding one.
  // KeepInWarehouse does add one, so it could not be used here.
  void FillCharmPages() {
    while (inventory.TryStoreInWarehouse(Owned(page, 1))) {
    }
    news.Take();
  }

  // The declaration order matters: inventory refers into depot and news listens to inventory, so
  // depot must be built first and destroyed last.
  Depot depot;
  InventoryManager& inventory = depot.inventory;
  InventoryNews news{inventory};
};

TEST_F(InventoryTest, StacksMoveBetweenBagsAndWarehouseOrStay) {
  const ItemPtr box = Owned(pills, 2), badge = Owned(coin, 1);
  EXPECT_TRUE(inventory.TryStoreInBag(box));
  EXPECT_EQ(news.Take(), "b");
  EXPECT_TRUE(inventory.TryStoreInWarehouse(box));
  EXPECT_EQ(news.Take(), "bw");
  EXPECT_TRUE(inventory.TryStoreInPortableMedicalBag(box));
  EXPECT_EQ(news.Take(), "mw");
  EXPECT_TRUE(inventory.BagInventoryData()->Items().empty());

  FillCharmPages();
  inventory.TryStoreInBag(badge);
  news.Take();
  EXPECT_FALSE(inventory.TryStoreInWarehouse(badge)) << "only pages of other types have space";
  EXPECT_FALSE(inventory.CanStoreInPortableMedicalBag(badge));
  EXPECT_FALSE(inventory.TryStoreInPortableMedicalBag(badge));
  EXPECT_FALSE(inventory.TryStoreInBag(inventory.catalogue.CreateRuntimeForDrop(nullptr)));
  EXPECT_EQ(badge->Grid(), inventory.BagInventoryData().get());
  EXPECT_EQ(news.Take(), "");

  // The bag now holds the badge and two toys. The charm pages are full, so the badge is the one
  // failure while both toys go to their own pages.
  Pack(toy, {1, 1});
  int failed = 0;
  EXPECT_EQ(inventory.TryStoreAllBagItemsToWarehouse(failed), 2);
  EXPECT_EQ(failed, 1);
  inventory.KeepInWarehouse(badge);
  EXPECT_TRUE(inventory.IsWarehouseGrid(badge->Grid())) << "with a further page";
}

TEST_F(InventoryTest, AReceiptReturnsAStackWhoseCellWasTaken) {
  const ItemPtr first = Owned(rope, 3), second = Owned(rope, 2), newcomer = Owned(rope, 1);
  for (const ItemPtr& stack : {first, second}) ASSERT_TRUE(inventory.TryStoreInWarehouse(stack));
  WarehouseReceipt receipt(inventory);
  // 5 is exactly 3 + 2, so both stacks are used up and cells 0 and 1 are free for the newcomer,
  // which takes cell 0.
  ASSERT_TRUE(inventory.TryConsumeMaterialWarehouseItem(rope, 5));
  ASSERT_TRUE(inventory.TryStoreInWarehouse(newcomer));

  // The second stack gets its old cell 1 back, and the first, whose cell 0 is taken, moves on to
  // 2. Had the first looked for a free cell before the second was back, it would have landed on 1.
  receipt.GiveBack();
  EXPECT_EQ(inventory.GetMaterialWarehouseItemCount(rope), 6);
  EXPECT_EQ(newcomer->GridX(), 0);
  EXPECT_EQ(second->GridX(), 1);
  EXPECT_EQ(first->GridX(), 2);
}

TEST_F(InventoryTest, TheNewestStacksAreUsedFirst) {
  const auto stacks = Pack(rope, {3, 2, 4});
  // The bag holds 3 + 2 + 4 = 9, so asking for 10 must fail without taking a part. Asking for 5
  // then empties the last stack of 4 and takes 1 from the middle one, leaving 3 and 1.
  EXPECT_FALSE(inventory.TryConsumeBagItem(rope, 10));
  EXPECT_TRUE(inventory.TryConsumeBagItem(rope, 5));
  EXPECT_EQ(news.Take(), "b");
  EXPECT_EQ(stacks[0]->Count(), 3);
  EXPECT_EQ(stacks[1]->Count(), 1);
  EXPECT_EQ(stacks[2]->Grid(), nullptr);

  inventory.TryStoreInWarehouse(Owned(rope, 2));
  EXPECT_EQ(inventory.GetMaterialWarehouseItemCount(rope), 2);
  // The 2 in the warehouse go first and the bag pays the missing 1, which uses up the middle stack
  // and leaves 3.
  EXPECT_TRUE(inventory.TryConsumeItem(rope, 3)) << "the warehouse before the bag";
  EXPECT_EQ(inventory.GetMaterialWarehouseItemCount(rope), 0);
  EXPECT_EQ(inventory.GetBagItemCount(rope), 3);

  EXPECT_FALSE(inventory.TryConsumeRuntime(stacks[0], 4)) << "others don't help out";
  EXPECT_TRUE(inventory.TryConsumeRuntime(stacks[0], 3));
  EXPECT_FALSE(inventory.TryConsumeRuntime(stacks[0], 1));
}

TEST_F(InventoryTest, RawMaterialIsPaidWithTheLeastValuableFirst) {
  MaterialItemData scrap, plate;
  scrap.itemType = plate.itemType = ItemType::Material;
  scrap.contributions = {{MaterialKind::Iron, 1}};
  plate.contributions = {{MaterialKind::Iron, 3}, {MaterialKind::Wood, 9}};
  const ItemPtr plates = Owned(plate, 4), scraps = Owned(scrap, 2);
  inventory.TryStoreInWarehouse(plates);
  inventory.TryStoreInWarehouse(scraps);
  // The stock is worth 4 * 3 + 2 * 1 = 14 iron, so 15 is refused. Paying 5 uses both scraps and
  // one plate, 2 + 3. The next 5 cost two whole plates, worth 6, and the surplus is not returned,
  // so one plate of 3 remains.
  EXPECT_FALSE(inventory.TryConsumeWarehouseMaterial(MaterialKind::Iron, 15));
  EXPECT_TRUE(inventory.TryConsumeWarehouseMaterial(MaterialKind::Iron, 5));
  EXPECT_EQ(plates->Count(), 3);
  EXPECT_EQ(scraps->Grid(), nullptr);
  EXPECT_TRUE(inventory.TryConsumeWarehouseMaterial(MaterialKind::Iron, 5)) << "whole plates";
  EXPECT_EQ(inventory.GetWarehouseMaterialAmount(MaterialKind::Iron), 3);
}

TEST_F(InventoryTest, AFailedRunClearsTheBagButNotTheMedicalBag) {
  ItemData gem = toy;
  // Two of these are worth more than a 32-bit integer can hold, so the total has to be computed in
  // 64 bits.
  gem.price = 2'000'000'000;
  Pack(gem, {2});
  inventory.TryStoreInPortableMedicalBag(Owned(pills, 1));
  const ICarriedItems& carried = *ICarriedItems::Current();
  EXPECT_EQ(carried.BuildBagValueSummary().totalValue, 4'000'000'000);
  inventory.ClearBagInventory();
  EXPECT_EQ(carried.BuildBagValueSummary().itemCount, 0);
  EXPECT_EQ(inventory.GetItemCount(pills), 1);
}

// A stack may be in mid-drag while another save is loaded.
TEST_F(InventoryTest, ALoadLeavesNothingOfTheOldGame) {
  const ItemPtr held = Pack(toy, {1})[0];
  // Keeps the old bag grid alive past the load, as an open view would. The load must empty it as
  // well as put a new grid in its place.
  const GridPtr shown = inventory.BagInventoryData();
  InventoryContainers loaded;
  for (int i = 0; i < 7; ++i) loaded.AddPage(ItemType::Charm, {8, 6});
  loaded.bag->Resize(6, 6);
  const ItemPtr corner = Owned(toy, 1);
  // Cell (5, 5) exists only in the saved 6 by 6 bag. The loaded bag is 4 wide, so the stack has to
  // be moved inward rather than lost.
  loaded.bag->AddItemData(corner, 5, 5, false);
  inventory.LoadInventoryState(std::move(loaded));
  EXPECT_EQ(news.Take(), "bmw");
  EXPECT_EQ(held->Grid(), nullptr);
  EXPECT_TRUE(shown->Items().empty());
  EXPECT_EQ(inventory.GetItemCount(toy), 1);
  EXPECT_EQ(corner->Grid(), inventory.BagInventoryData().get());
  EXPECT_EQ(inventory.BagInventoryData()->Width(), 4) << "as large as it is today";
  // Pages beyond the usual number are kept, and types the save had no pages for are filled up to
  // 3.
  EXPECT_EQ(inventory.GetInventoryList(ItemType::Charm).size(), 7u);
  EXPECT_EQ(inventory.GetInventoryList(ItemType::Reagent).size(), 3u);
}

// An item stays marked while at least one source holds it. The setters return whether a source was
// added or removed, but listeners hear only the first source arrive and the last one go. Ids are
// trimmed and compared without case, and the first spelling, Ore, is the one kept.
TEST(ItemMarks, LastWhileASourceRemains) {
  ItemMarks marks;
  std::string heard;
  const Subscription changes = marks.OnItemMarkChanged.Subscribe(
      [&](const std::string& id, bool marked) { heard += (marked ? "+" : "-") + id; });
  const std::string base = ItemMarks::CreateBuildingItemMarkSource(" B_002 ");
  EXPECT_TRUE(marks.SetItemMarked(" Ore ", true));
  EXPECT_FALSE(marks.SetItemMarked("ORE", true));
  // Adds a second source to an item already marked, so the call succeeds but nothing is heard.
  EXPECT_TRUE(marks.SetItemMarkSource("ore", base, true));
  EXPECT_EQ(marks.CreateItemMarkSourceSnapshot().at("Ore"),
            (ItemMarks::SourceSet{"building:B_002", "manual"}));
  EXPECT_TRUE(marks.SetItemMarkSource("ore", base, false));
  EXPECT_TRUE(marks.IsItemMarked("oRe"));
  EXPECT_TRUE(marks.SetItemMarked("Ore", false));
  EXPECT_FALSE(marks.SetItemMarked("Ore", false));
  EXPECT_FALSE(marks.SetItemMarked(" ", true));
  EXPECT_FALSE(marks.ClearAllItemMarkSources("Ore"));
  EXPECT_EQ(heard, "+Ore-Ore");
}

}  // namespace
