/*
 * Plays the black market and building screens through taps on the running game, then compares what
 * is shown with what the managers hold. The market tests load their own offers or refresh count
 * into the manager before the screen is opened, so prices and stock are known. The building tests
 * start from level 0 and gift materials to make an upgrade possible. Where a test reads state
 * after Kill or Restart, the value must already have been saved by the action before it.
 */
#include <algorithm>

#include "economy/building_manager.h"
#include "economy/collection_buff_service.h"
#include "economy/market/black_market_manager.h"
#include "engine/core/log.h"
#include "engine/ui/graphic.h"
#include "kit/sound/audio_manager.h"
#include "support/ad_test.h"

namespace {

struct MarketScreen : AdTest {
  static BlackMarketManager& Market() { return BlackMarketManager::Require(); }
};

TEST_F(MarketScreen, ARowSellsItsStockUnitByUnit) {
  // Two units at 210 each take the starting 500 gold to 500 - 2 * 210 = 80. The second offer names
  // an item without a definition and must get no row.
  Market().RestoreOffers({std::make_shared<BlackMarketOffer>(
                              BlackMarketOffer{.itemId = "Bld_100", .count = 2, .priceGold = 210}),
                          std::make_shared<BlackMarketOffer>(BlackMarketOffer{.itemId = "Gone"})});
  // Restored as unviewed, so that the check after the tap shows that opening the market clears the
  // flag.
  Market().RestoreAutoRefreshProgress(0, true);
  Tap("黑市");
  EXPECT_FALSE(Market().HasUnviewedAutoRefresh());
  // The icon only describes the item; gold stays at 500. The price and the row itself each buy one
  // unit.
  Tap("#Offer_1/Icon");
  EXPECT_EQ(Gold(), 500);
  EXPECT_FALSE(See("#Offer_2"));
  Tap("#Offer_1/Price");
  Tap("#Offer_1");
  EXPECT_EQ(Owned("Bld_100"), 2);
  EXPECT_EQ(Gold(), 80);
  EXPECT_TRUE(See("库存 0"));
  EXPECT_FALSE(CanTap("#Offer_1/Price"));
  // A refresh costs 100 gold and only 80 are left.
  EXPECT_FALSE(CanTap("#RefreshButton"));
}

TEST_F(MarketScreen, OnlyARefusedPurchasePlaysTheFailureSound) {
  // At 300 each, 500 gold pays for one unit and leaves 200, so the second tap is refused although
  // stock remains.
  Market().RestoreOffers({std::make_shared<BlackMarketOffer>(
      BlackMarketOffer{.itemId = "Bld_100", .count = 2, .priceGold = 300})});
  Tap("黑市");
  AudioManager::Require().SetCatalog(nullptr);  // every requested interface sound is logged
  Log::Capture log;
  Tap("#Offer_1/Price");
  EXPECT_FALSE(log.Contains("ui_drag_fail"));
  Tap("#Offer_1/Price");
  EXPECT_EQ(Owned("Bld_100"), 1);
  EXPECT_TRUE(log.Contains("ui_drag_fail"));
}

TEST_F(MarketScreen, ABoughtWeaponShowsTheAffixOfItsOffer) {
  // The affix travels with the offer instead of being rolled at purchase, so the same +777 must
  // appear in the market and on the bought weapon.
  Market().RestoreOffers({std::make_shared<BlackMarketOffer>(
      BlackMarketOffer{.itemId = "Weap_045",
                       .category = BlackMarketCategory::Equipment,
                       .hasPreRolledEquipmentData = true,
                       .equipmentAffixes = {{StatType::MaxHealth, 777, StatModType::Flat}}})});
  Tap("黑市");
  Tap("武器装备");
  Tap("#Offer_1/Icon");
  EXPECT_TRUE(See("+777"));
  Tap("武器装备");
  Tap("#Offer_1/Price");
  Restart();
  Tap("#WarehouseButton");
  Tap("装备");
  // Checked before the item is tapped, so that the next sight of +777 can only come from the
  // item's description.
  EXPECT_FALSE(See("+777"));
  Tap("#Item_Weap_045");
  EXPECT_TRUE(See("+777"));
}

TEST_F(MarketScreen, TheAdRefillsTheRefreshesSavesAndStartsTheCooldown) {
  // One refresh is left for today's date. While it lasts the ad button stays hidden; using it
  // takes 100 of the 500 gold.
  Market().RestoreManualRefreshState(1, Clock::LocalDate());
  Tap("黑市");
  EXPECT_FALSE(See("#RefreshAdButton"));
  Tap("刷新:100");
  EXPECT_FALSE(CanTap("#RefreshButton"));
  // Each way of not watching the ad to its end must leave the count at 0, the gold at 400 and the
  // daily ad counter untouched. The loop can reuse one screen because nothing changes.
  for (const auto& [script, toast] : UnwatchedAds("未补充刷新次数")) {
    SCOPED_TRACE(toast);
    Script() = script;
    Tap("观看广告补充20次");
    WaitFor(toast);
    EXPECT_EQ(Market().ManualRefreshCount(), 0);
    EXPECT_EQ(Gold(), 400);
    EXPECT_EQ(Counters().RewardedAdTodayCount(), 0);
  }
  Script() = {.outcome = Outcome::Watch};
  Tap("观看广告补充20次");
  WaitFor("黑市刷新次数已补充，额外获得2000金币。");
  // The reward has to be saved by itself, as no later action follows: 20 refreshes, and 400 + 2000
  // = 2400 gold.
  Kill();
  EXPECT_EQ(Market().ManualRefreshCount(), 20);
  EXPECT_EQ(Gold(), 2400);

  // With the count back at 0 the ad button is offered again, so only the cooldown can keep it from
  // being tapped.
  Market().RestoreManualRefreshState(0, Clock::LocalDate());
  Tap("黑市");
  WaitFor("冷却 ");
  Hold(1);
  EXPECT_FALSE(CanTap("#RefreshAdButton"));
  // The cooldown runs on the wall clock, which the test moves on without playing 180 seconds. The
  // hold then gives the open screen time to update its button.
  AdvanceWallClock(std::chrono::seconds(180));
  Hold(1.1f);
  EXPECT_TRUE(CanTap("观看广告补充20次"));
}

struct BuildingScreen : AdTest {
  static bool IsMarked(const char* id) { return InventoryManager::Require().marks.IsItemMarked(id); }
};

TEST_F(BuildingScreen, ShowsTheCollectionLiveAndWrapsAroundTheBuildings) {
  Tap("#BuildingButton");
  EXPECT_EQ(TextOf("#DetailName"), ItemOf("Bld_101").DisplayName() + "  Lv.0/3");
  // Loaded while the panel is open: the text must follow without opening it again.
  CollectionBuffService::Require().LoadCollectedItems({{"Bld_101", 2}});
  EXPECT_TRUE(See("Lv.2 当前：战斗经验值 +6%"));
  // Stepping back from the first building leads to the last, and one step forward returns to the
  // first.
  Tap("上一个");
  EXPECT_TRUE(See("医疗室 Lv.0"));
  Tap("下一个");
  Tap("#Collectible_2");
  EXPECT_TRUE(See(ItemOf("Bld_102").DisplayName() + "  Lv.0/3"));
}

TEST_F(BuildingScreen, AnUpgradeClearsOnlyItsOwnMarks) {
  Tap("#Building_B_001/Picture");
  EXPECT_FALSE(CanTap("#UpgradeSection/UpgradeButton"));
  Tap("标记材料");
  EXPECT_TRUE(IsMarked("Bld_001") && IsMarked("Bld_100"));
  // Marks are kept per source. B_002 now wants Bld_001 too, so the upgrade of B_001 withdraws its
  // own claim and Bld_001 stays marked, while Bld_100 had no other source and loses its mark.
  InventoryManager::Require().marks.SetItemMarkSource("Bld_001", "building:B_002", true);
  for (const auto& [id, count] : {std::pair{"Mat_012", 10}, {"Mat_022", 10}, {"Bld_001", 3}, {"Bld_100", 2}})
    Gift(id, count);
  Hold(0.1f);
  EXPECT_TRUE(See("#BuildingButton/RedDot"));
  Tap("#UpgradeSection/UpgradeButton");
  EXPECT_TRUE(See("住所 Lv.1"));
  EXPECT_TRUE(IsMarked("Bld_001"));
  EXPECT_FALSE(IsMarked("Bld_100"));
}

TEST_F(BuildingScreen, TheCampsBoardsFollowTheWarehouse) {
  EXPECT_TRUE(See("红砖:0/"));
  Gift("Bld_001", 1);
  Frame();
  EXPECT_TRUE(See("红砖:1/"));
}

TEST_F(BuildingScreen, AnUpgradeOnTheCampsBoardClearsTheMarksToo) {
  Tap("#Building_B_001/Picture");
  Tap("标记材料");
  // The panel is closed to reach the upgrade button on the board in the camp, a second way to the
  // same upgrade that must clear the marks as well.
  Tap("#BuildingCollectionPanel/CloseButton");
  for (const auto& [id, count] : {std::pair{"Mat_012", 10}, {"Mat_022", 10}, {"Bld_001", 3}, {"Bld_100", 2}})
    Gift(id, count);
  Tap("#Building_B_001/Board/UpgradeButton");
  EXPECT_EQ(BuildingManager::Require().GetCurrentLevel("B_001"), 1);
  EXPECT_FALSE(IsMarked("Bld_100"));
}

TEST_F(BuildingScreen, MarksShowOnEveryStackOfTheMaterial) {
  // Two separate runtimes of one item give two stacks in the bag.
  for (int i = 0; i < 2; ++i)
    InventoryManager::Require().TryStoreInBag(std::make_shared<ItemRuntime>(&ItemOf("Bld_001"), 1));
  Tap("#BuildingButton");
  Tap("标记材料");
  Tap("#BuildingCollectionPanel/CloseButton");
  Tap("#InventoryButton");
  Hold(1);
  const auto pictures = ObjectOf("#BagGrid").FindAllInChildren<Image>();
  EXPECT_EQ(std::ranges::count_if(pictures,
                                  [](const Image* picture) {
                                    // A sign may exist in a cell and be hidden, so the name alone
                                    // would count too many.
                                    return picture->Object().Name() == "MarkSign" &&
                                           picture->Object().ActiveInTree();
                                  }),
            2);
}

TEST_F(BuildingScreen, AnAdUpgradesALowestBuildingForFreeAndSaves) {
  Tap("#Building_B_002/Picture");
  for (const auto& [script, toast] : UnwatchedAds("未获得升级")) {
    SCOPED_TRACE(toast);
    Script() = script;
    Tap("广告升级");
    WaitFor(toast);
    EXPECT_EQ(BuildingManager::Require().GetCurrentLevel("B_002"), 0);
    EXPECT_EQ(Counters().RewardedAdTodayCount(), 0);
  }
  Script() = {.outcome = Outcome::Watch};
  Tap("广告升级");
  WaitFor("建筑广告升级成功");
  // B_002 is now at level 1 while others are at 0, so it is no longer among the lowest and loses
  // the offer. The next building is still at 0 and has it.
  EXPECT_FALSE(See("#AdUpgradeButton"));
  Tap("下一个");
  EXPECT_TRUE(CanTap("#AdUpgradeButton"));
  Kill();
  EXPECT_EQ(BuildingManager::Require().GetCurrentLevel("B_002"), 1);
  EXPECT_EQ(Gold(), 500);
}

}  // namespace
