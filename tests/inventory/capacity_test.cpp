/*
 * Checks how large the bags are and how many warehouse pages exist, on a bare Depot without a
 * started game. Sizes follow the roster, one building's level and the collection; fakes supply the
 * last two and raise the events that make the inventory recalculate. Settings and the starting
 * roster are put in before scene.Step(), the first frame. Bought pages come on top, paid with gold
 * and then with an ad.
 */
#include <gtest/gtest.h>

#include "engine/core/log.h"
#include "inventory/depot.h"
#include "support/fake_collection.h"

namespace {

// Buildings other than B_002 report 9, so reading the wrong one would give wrong sizes.
struct Camp : IBuildingLevels {
  Camp() { Provide(); }
  int GetCurrentLevel(std::string_view id) const override { return id == "B_002" ? level : 9; }
  int level = 0;
};

struct Collection : FakeCollection {
  int BagLevelBonus() const override { return bagLevels; }
  int WarehousePageBonus(ItemType type) const override { return type == ItemType::Charm ? charmPages : 0; }
  int bagLevels = 0, charmPages = 0;
};

Vec2Int SizeOf(const GridPtr& grid) { return {grid->Width(), grid->Height()}; }

TEST(Capacity, FollowsRosterBuildingAndCollection) {
  const struct {
    int atStart, people, building, collection;
    Vec2Int bag, medicalBag;
    int pages;
  } cases[] = {
      {0, 0, 0, 0, {4, 4}, {4, 1}, 3}, {0, 4, 0, 0, {6, 6}, {8, 2}, 3}, {0, 5, 0, 0, {6, 6}, {8, 2}, 3},
      {2, 3, 0, 0, {5, 4}, {5, 1}, 3}, {0, 0, 1, 0, {4, 4}, {4, 1}, 4}, {0, 0, 2, 0, {5, 4}, {4, 1}, 4},
      {0, 4, 2, 4, {8, 8}, {8, 2}, 4}, {0, 0, 0, 1, {5, 4}, {5, 1}, 3},
  };
  // Runs each row three times with changes[last] applied last: last = 0 gives the order 1, 2, 0.
  // So each of the three events has to bring the sizes up to date on top of the other two.
  for (const auto& c : cases)
    for (int last = 0; last < 3; ++last) {
      Depot depot;
      const InventoryManager& inventory = depot.inventory;
      Camp camp;  // both are created after the inventory
      Collection collection;
      depot.Own(c.atStart);
      depot.scene.Step();
      const std::function<void()> changes[] = {
          [&] { depot.Own(c.people); },
          [&] {
            camp.level = c.building;
            // The new level can already be read, but an event for another building must not
            // trigger a recount.
            camp.OnBuildingUpgraded.Raise("B_001", 9);
            EXPECT_EQ(inventory.GetInventoryList(ItemType::Reagent).size(), 3u) << "another building";
            camp.OnBuildingUpgraded.Raise("B_002", c.building);
          },
          [&] {
            collection.bagLevels = collection.charmPages = c.collection;
            collection.OnCollectionChanged.Raise();
          }};
      for (int i = 1; i <= 3; ++i) changes[(last + i) % 3]();
      EXPECT_EQ(SizeOf(inventory.BagInventoryData()), c.bag);
      EXPECT_EQ(SizeOf(inventory.PortableMedicalBagData()), c.medicalBag);
      EXPECT_EQ(int(inventory.GetInventoryList(ItemType::Reagent).size()), c.pages);
      EXPECT_EQ(int(inventory.GetInventoryList(ItemType::Charm).size()), c.pages + c.collection);
    }
}

TEST(Capacity, ShrinkingABagMovesOverflowToTheWarehouse) {
  const ItemData crate = PlainItem("Crate", ItemType::Material, 4, 4);
  Depot depot;
  depot.inventory.capacity.settings.bagLevelLayouts = {{2, 3, 3}, {1, 4, 4}};
  depot.inventory.capacity.settings.basePageCount = 1;
  // The 4x4 crate fits no 2x2 page, so the overflow needs a larger page made for it.
  depot.inventory.containers.pageSize = {2, 2};
  depot.scene.Step();
  const ItemPtr owned = Owned(crate, 3);
  ASSERT_TRUE(depot.inventory.TryStoreInBag(owned));
  Log::Capture log;
  depot.Own(1);
  EXPECT_TRUE(log.Contains("[InventoryManager] Failed to place bag item during resize: Crate"));
  EXPECT_TRUE(depot.inventory.IsWarehouseGrid(owned->Grid()));
}

TEST(Capacity, PagesArePaidWithGoldAndThenWithAnAd) {
  Depot depot;
  depot.scene.Step();
  InventoryManager& inventory = depot.inventory;
  const auto pages = [&](ItemType type) { return int(inventory.GetInventoryList(type).size()); };
  depot.purse.Set(ResourceType::Gold, 3999);
  const struct {
    bool byAd;
    const char* reason;
    int64_t goldLeft;
  } steps[] = {
      {true, "当前扩容阶段不需要广告。", 3999},
      {false, "", 2999},
      {false, "金币不足。", 2999},
      {false, "", 0},
      {false, "当前扩容阶段需要观看广告。", 0},
      {true, "", 0},
      {true, "当前仓库已达到购买上限。", 0},
      {false, "当前仓库已达到购买上限。", 0},
  };
  inventory.containers.AddPage(ItemType::Charm, {2, 2});  // an overflow page must not count as a bought one
  int bought = 0;
  for (const auto& step : steps) {
    int spent = -1;
    // A leftover text, to show that success clears it.
    std::string reason = "old";
    // Refills only before the second purchase that succeeds: the first page costs 1000 (3999 to
    // 2999), the second 3000, which 2999 could not pay.
    if (bought == 1 && !*step.reason) depot.purse.Set(ResourceType::Gold, 3000);
    const bool done = step.byAd ? inventory.CompleteWarehousePageAdPurchase(ItemType::Charm, reason)
                                : inventory.TryPurchaseWarehousePageWithGold(ItemType::Charm, spent, reason);
    bought += done;
    EXPECT_EQ(reason, step.reason);
    EXPECT_EQ(done, reason.empty());
    EXPECT_EQ(depot.purse.Get(ResourceType::Gold), step.goldLeft);
    // Three base pages and the overflow page make 4; three purchases reach 7.
    EXPECT_EQ(pages(ItemType::Charm), 4 + bought);
  }
  EXPECT_EQ(pages(ItemType::Equipment), 3);
}

}  // namespace
