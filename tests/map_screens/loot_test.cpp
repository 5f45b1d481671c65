/*
 * Opens the loot panel over a crate filled by the test and checks how items are uncovered, picked
 * up and reported. Find puts an item into both the crate's grid and the entry list, and Open hands
 * both to the panel with callbacks that count finished reveals and closings. The tests then let
 * scene time pass, drag or tap, and look at which grid an item belongs to.
 */
#include <gtest/gtest.h>

#include "inventory/depot.h"
#include "items/exploration_bonuses.h"
#include "kit/notification_panel.h"
#include "map_screens/loot/map_node_search_loot_panel.h"
#include "map_screens/map_countdown_panel.h"
#include "screens/inventory/inventory_controller.h"
#include "support/screen_test.h"

namespace {

struct Bonuses : IExplorationBonuses, ExplorationBonuses {
  Bonuses() { Provide(); }
  const ExplorationBonuses& Values() const override { return *this; }
};

// A base listed before the screen rig, so the items are destroyed after it. Runtimes and entries
// hold the items' addresses, and a deque keeps those valid while more are added at its end, which
// a growing vector would not.
struct CrateContent {
  std::deque<ItemData> things;  // outlive the scene
};

// The real loot panel over a test record.
struct Crate : CrateContent, ScreenRigWith<Depot> {
  Crate() {
    pools.AddPool({Item::PoolTag, &Item::Build, 4});
    panel = AddPanel<MapNodeSearchLootPanel>(panels, UILayer::Base);
    AddPanel<NotificationPanel>(panels, UILayer::Overlay);
    AddRect(canvas, "Carried", RectTransform::Fill()).Add<InventoryController>();
    scene.Step();
  }

  ItemPtr Find(ItemType type, Rarity rarity = Rarity::Common, int width = 1, int height = 1) {
    things.push_back(PlainItem("thing_" + std::to_string(things.size()), type, width, height));
    things.back().rarity = rarity;
    auto item = std::make_shared<ItemRuntime>(&things.back(), 1);
    EXPECT_TRUE(found->TryAddItem(item));
    entries.push_back({things.back().itemID, &things.back(), item});
    return item;
  }
  void Open(bool again = false) {
    panel->ShowDrops({.entries = entries,
                      .gridData = found,
                      .skipRevealAnimation = again,
                      .onRevealFinished = [this] { ++revealed; },
                      .onPanelClosed = [this] { ++closed; }});
    scene.Step();
  }
  bool Covered(const ItemPtr& item) {
    return scene.FindObject("LootGrid")->Get<ItemGrid>().FindView(item)->Covered();
  }
  Button& At(const char* name) { return scene.FindObject(name)->Get<Button>(); }
  // Drags between cell centres.
  void Drag(const char* from, Vec2Int cell, const char* to, Vec2Int target) {
    driver.Drag(Place(from, cell), Place(to, target));
  }
  Vec2 Place(const char* grid, Vec2Int cell) {
    const Rect area = RectOf(*scene.FindObject(grid)).ScreenRect();
    // Cells are 100 wide and counted from the top left, while screen y grows upward: cell 1,0 has
    // its centre 150 right of the left edge and 50 below the top.
    return {area.min.x + float(cell.x) * 100 + 50, area.Max().y - float(cell.y) * 100 - 50};
  }
  bool InBag(const ItemPtr& item) { return item->Grid() == inventory.BagInventoryData().get(); }

  GridPtr found = std::make_shared<InventoryGridData>(8, 6);
  std::vector<MapSearchLootEntryRuntime> entries;
  Ref<MapNodeSearchLootPanel> panel;
  int revealed = 0, closed = 0;
};

TEST(SearchLoot, ItemsAreRevealedInTurnAndLockedUntilThen) {
  Crate crate;
  const ItemPtr first = crate.Find(ItemType::Material), second = crate.Find(ItemType::Material);
  ItemData own = PlainItem("own", ItemType::Material);
  const auto owned = std::make_shared<ItemRuntime>(&own, 1);
  ASSERT_TRUE(crate.inventory.TryStoreInBag(owned));
  crate.Open();
  EXPECT_TRUE(crate.Covered(first) && crate.Covered(second));

  // Long enough for the first item and too short for the second; both together take 1.96 seconds.
  crate.scene.Run(0.95f);
  EXPECT_FALSE(crate.Covered(first));
  EXPECT_TRUE(crate.Covered(second));
  EXPECT_FALSE(crate.At("CloseButton").Interactable());
  EXPECT_FALSE(crate.At("PickupAllButton").Interactable());
  // Cell 1,0 holds the second item, which can't be taken while covered, though the uncovered first
  // one can be a few lines later.
  crate.Drag("LootGrid", {1, 0}, "BagGrid", {2, 2});
  EXPECT_FALSE(crate.InBag(second));
  crate.Drag("BagGrid", {0, 0}, "LootGrid", {1, 0});  // would push it into the bag
  EXPECT_FALSE(crate.InBag(second));
  EXPECT_TRUE(crate.InBag(owned));
  crate.Drag("LootGrid", {0, 0}, "BagGrid", {2, 2});
  EXPECT_TRUE(crate.InBag(first));

  crate.scene.Run(1.2f);
  EXPECT_EQ(crate.revealed, 1);
  EXPECT_FALSE(crate.Covered(second));
  EXPECT_TRUE(crate.At("CloseButton").Interactable());
  // Skipping the animation uncovers the item without reporting a finished reveal again.
  crate.Open(true);
  EXPECT_FALSE(crate.Covered(second));
  EXPECT_EQ(crate.revealed, 1);
}

TEST(SearchLoot, CollectionBonusSpeedsUpTheReveal) {
  // The time is 1.96 divided by 1 plus the bonus, so a bonus of 1 halves it. At -2 the divisor
  // would be negative; the expected 196 seconds match a lower limit of 0.01.
  for (const auto& [bonus, seconds] : {std::pair{0.0f, 1.96f}, {1.0f, 0.98f}, {-2.0f, 196.0f}}) {
    Bonuses bonuses;
    bonuses.searchScanSpeedPercent = bonus;
    Crate crate;
    crate.Find(ItemType::Material);
    crate.Find(ItemType::Material, Rarity::Legendary);  // rarity doesn't change the duration
    crate.Open();
    // Checks just before the end and just after it: with no bonus, at about 1.92 and 2.11 seconds.
    crate.scene.Run(seconds * 0.98f);
    EXPECT_EQ(crate.revealed, 0) << bonus;
    crate.scene.Run(seconds * 0.02f + 0.15f);
    EXPECT_EQ(crate.revealed, 1) << bonus;
  }
}

TEST(SearchLoot, PickupAllTakesWhatPassesTheFilterAndFits) {
  Crate crate;
  const ItemPtr rare = crate.Find(ItemType::Material, Rarity::Rare),
                marked = crate.Find(ItemType::Material, Rarity::Rare),
                salve = crate.Find(ItemType::Consumable, Rarity::Epic),
                huge = crate.Find(ItemType::Equipment, Rarity::Epic, 5, 5),
                sword = crate.Find(ItemType::Equipment, Rarity::Legendary);
  ItemData own = PlainItem("own", ItemType::Material);
  own.rarity = Rarity::Legendary;
  const auto left = std::make_shared<ItemRuntime>(&own, 1);
  ASSERT_TRUE(crate.found->TryAddItem(left));  // the player's own, left here before
  // Marks go by item id. With the filter at its third step, epic and above, this rare item is
  // taken because it is marked, while its unmarked twin stays.
  crate.inventory.marks.SetItemMarked(marked->Data()->itemID, true);
  MapCountdownPanel& countdown = AddMapCountdownPanel(*crate.canvas.Parent());
  countdown.SetVisible(true);
  crate.Open(true);
  for (const char* label : {"优良+", "稀有+", "史诗+"}) {
    crate.Tap("#PickupRarityFilterButton");
    EXPECT_EQ(crate.TextOf("#PickupRarityFilterButton"), label);
  }
  crate.Tap("#PickupAllButton");
  EXPECT_TRUE(crate.InBag(marked) && crate.InBag(sword));
  // The consumable goes to the medical bag instead of the ordinary one, and the 5 by 5 item stays
  // behind for lack of room.
  EXPECT_EQ(salve->Grid(), crate.inventory.PortableMedicalBagData().get());
  for (const ItemPtr& stays : {rare, huge, ItemPtr(left)}) EXPECT_EQ(stays->Grid(), crate.found.get());
  EXPECT_TRUE(crate.See("背包空位不够大，腾挪一下"));
  EXPECT_TRUE(crate.See("1件消耗品已放入药箱。")) << "the other tab hides it";
  const Rect toast = RectOf(*crate.scene.FindObject("Toast")).ScreenRect();
  EXPECT_GE(toast.min.y, RectOf(countdown.Object()).ScreenRect().Max().y);
  NotificationPanel::Push("金币不足。");
  crate.scene.Step();
  EXPECT_FALSE(crate.See("背包空位不够大")) << "a second message would hide the countdown";
  while (crate.inventory.TryStoreInBag(std::make_shared<ItemRuntime>(&own, 1))) continue;
  // The bag is now full to the last cell, which has a message of its own, different from the one
  // for an item that is too large.
  crate.DoubleTap("#Item_" + huge->Data()->itemID);
  EXPECT_TRUE(crate.See("背包已满"));

  ASSERT_TRUE(crate.found->TryAddItem(sword));  // put back, it counts as loot again
  crate.Tap("#PickupAllButton");
  EXPECT_TRUE(crate.InBag(sword));

  // No remaining item passes the filter.
  crate.found->RemoveItemData(huge);
  crate.scene.Step();
  EXPECT_FALSE(crate.At("PickupAllButton").Interactable());
}

TEST(SearchLoot, OpensAgainWhileItSlidesOut) {
  Crate crate;
  const ItemPtr item = crate.Find(ItemType::Material);
  crate.Open(true);
  crate.Tap("#CloseButton");
  // Too short for the slide to end, so the close isn't reported yet; opening again reports it at
  // once.
  crate.scene.Run(0.05f);
  EXPECT_EQ(crate.closed, 0);
  crate.Open(true);
  EXPECT_EQ(crate.closed, 1);
  crate.scene.Run(1);
  EXPECT_TRUE(crate.panel->IsOpen());
  // The interrupted slide must neither close the reopened panel nor leave it out of place.
  EXPECT_EQ(crate.panel->Rectangle().Position(), Vec2());
  EXPECT_FALSE(crate.Covered(item));

  crate.Tap("#CloseButton");
  crate.scene.Run(1);
  EXPECT_FALSE(crate.panel->IsOpen());
  EXPECT_EQ(crate.closed, 2);
}

}  // namespace
