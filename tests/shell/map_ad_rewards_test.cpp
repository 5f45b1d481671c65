/*
 * Checks what rewarded ads give around a map: gold for an evacuation, the bag or captured beasts
 * after a time-out, a warehouse page, and extra experience. A test scripts how the ad will end,
 * brings about the offer through the mode controller, taps it and waits for the message. Gold,
 * items or pages are then compared, often once more after Kill to show that the result was saved.
 * The script has to be set before the ad is tapped.
 */
#include "battle/panels/battle_result_panel.h"
#include "characters/player_manager.h"
#include "driver/battle_steps.h"
#include "engine/core/log.h"
#include "map/map_controller.h"
#include "persistence/save/save_data.h"
#include "shell/modes/battle_mode_controller.h"
#include "support/ad_test.h"

namespace {

// Kept apart from testing::Test so that the table tests can build a new game for each row, while
// MapAdRewardsTest uses the same helpers as a fixture.
struct MapAdRig : AdRig {
  static BattleModeController& Modes() { return BattleModeController::Require(); }
  void EnterPark() {
    Modes().EnterMap("park");
    Hold(0.5f);
  }
  // Returns what the bag is worth afterwards.
  static int64_t Carry(int count) {
    // Adds to what the bag already holds, so the result is the value of the whole bag. It returns
    // a value, which rules out ASSERT here.
    InventoryManager& inventory = InventoryManager::Require();
    for (int i = 0; i < count; ++i)
      EXPECT_TRUE(inventory.TryStoreInBag(inventory.catalogue.CreateRuntimeForDrop(&ItemOf("St_015"))));
    return BattleResultPanel::GetCurrentBagTotalValue();
  }
};
struct MapAdRewardsTest : testing::Test, MapAdRig {};

TEST_F(MapAdRewardsTest, EvacuationPaysTheGainOfTheBagButAtLeastTheMinimum) {
  // One item goes in before the map and eight more inside it. Only those eight count as gain, so a
  // payment for the whole bag would be too high.
  const int64_t atEntry = Carry(1);
  EnterPark();
  const int64_t gain = Carry(8) - atEntry, before = Gold();
  // The gain has to exceed the minimum of 2000, or the test couldn't tell which of the two was
  // paid.
  ASSERT_GT(gain, 2000);
  Modes().returns.StartEvacuation("exit");
  Tap("观看广告获得带出价值的金币");
  WaitFor(fmt::format("额外获得{}金币", gain));
  EXPECT_FALSE(See("观看广告"));
  Kill();
  EXPECT_EQ(Gold(), before + gain);

  // The offer waits for the shared cooldown, which the restart hasn't ended.
  Script().outcome = Outcome::Watch;
  EnterPark();
  InventoryManager::Require().ClearBagInventory();
  // The bag is empty, so the minimum is paid. The blank exit id must appear in the log as unknown.
  Modes().returns.StartEvacuation(" ");
  Hold(2);
  EXPECT_FALSE(See("观看广告"));
  AdvanceWallClock(std::chrono::seconds(180));
  // Capturing starts before the tap, because the line is written while the ad is being handled.
  Log::Capture log;
  Tap("观看广告获得带出价值的金币");
  WaitFor("额外获得2000金币");
  EXPECT_TRUE(log.Contains("successful_evacuation:unknown"));
}

TEST_F(MapAdRewardsTest, TheFinalVictoryOffersNoAdButCountsForTheBagRecord) {
  Modes().EnterMap("7dixiacheng1");
  const int64_t carried = Carry(3);
  // Has to come before the evacuation, which then ends in the final victory instead of an ordinary
  // return.
  Modes().returns.NoteFinalBossDefeated("boss");
  Modes().returns.StartEvacuation("exit");
  WaitFor("游戏胜利");
  EXPECT_FALSE(See("观看广告"));
  Kill();
  // Read after the restart, so the record must have been saved although no ad was offered.
  EXPECT_EQ(SaveManager::Require().BestExtractedBagValue(), carried);
}

TEST(MapAdRewards, OnlyAWatchedAdKeepsTheBagAfterATimeOut) {
  using enum LocalAnyThinkSdk::Outcome;
  const struct {
    LocalAnyThinkSdk::Script script;
    const char* toast;
    int kept;
  } cases[] = {{{.outcome = Watch}, "已保留背包物品", 2},
               {{.outcome = CloseEarly}, "广告提前关闭，未获得奖励", 0},
               {{.outcome = Fail}, "广告播放失败，请稍后重试", 0},
               {{.ready = false}, "广告加载中，请稍后再试", 0}};
  for (const auto& row : cases) {
    SCOPED_TRACE(row.toast);
    // A new game per row keeps the bag, the ad cooldown and the saved items of one row out of the
    // next.
    MapAdRig game;
    game.Script() = row.script;
    game.EnterPark();
    game.Carry(2);
    game.Modes().returns.HandleMapTimeExpired();
    game.Tap("观看广告保留背包物品");
    game.WaitFor(row.toast);
    game.Tap("确认");
    EXPECT_EQ(game.Owned("St_015"), row.kept);
    game.Kill();
    // The second look, after the restart, shows that neither the kept nor the lost items change
    // when the save is loaded.
    EXPECT_EQ(game.Owned("St_015"), row.kept);
  }
}

TEST_F(MapAdRewardsTest, ADefeatIsNotConfirmedByAFingerThatKeepsTapping) {
  EnterPark();
  Carry(1);
  Modes().returns.HandleMapTimeExpired();
  // The taps land roughly 0.4, 0.65 and 0.9 after the defeat and must all be ignored. The
  // deliberate tap that follows confirms, and the item is lost.
  Hold(0.4f);
  const Vec2 confirm = PointOf("确认");
  for (int i = 0; i < 3; ++i, Hold(0.25f)) driver.TapAtOnce(confirm);
  EXPECT_EQ(Owned("St_015"), 1);
  Tap("确认");
  EXPECT_EQ(Owned("St_015"), 0);
}

TEST(MapAdRewards, AnUnwatchedAdPaysNoWarehousePageOrEvacuationGoldAndCanBeRetried) {
  using enum LocalAnyThinkSdk::Outcome;
  const struct {
    LocalAnyThinkSdk::Script script;
    const char *pageToast, *goldToast;
  } cases[] = {{{.outcome = CloseEarly}, "广告提前关闭，未获得扩容", "广告提前关闭，未获得奖励"},
               {{.outcome = Fail}, "广告播放失败，请稍后重试", "广告播放失败，请稍后重试"},
               {{.ready = false}, "广告加载中，请稍后再试", "广告加载中，请稍后再试"}};
  const auto purchasedPages = [] {
    // Adds up the pages of all warehouse types, so it doesn't matter which type the screen has
    // open.
    int pages = 0;
    for (ItemType type : WarehouseTypes)
      pages += InventoryManager::Require().capacity.purchases.GetPurchasedWarehousePageCount(type);
    return pages;
  };
  for (const auto& row : cases) {
    SCOPED_TRACE(row.pageToast);
    MapAdRig game;
    // Pays for the pages at 1000 and 3000 exactly, which leaves the third page to the ad.
    game.Gift("Gold", 4000);
    for (const char* button : {"#WarehouseButton", "1000G", "3000G"}) game.Tap(button);
    game.Script() = row.script;
    game.Tap("观看广告扩容");
    game.WaitFor(row.pageToast);
    EXPECT_EQ(purchasedPages(), 2);
    game.Script() = {.outcome = Watch};
    game.Tap("观看广告扩容");
    game.Hold(0.5f);
    game.Kill();  // also clears the toast, which the evacuation repeats
    EXPECT_EQ(purchasedPages(), 3);

    const int64_t before = game.Gold();
    game.EnterPark();
    game.Modes().returns.StartEvacuation("exit");
    game.Script() = row.script;
    game.Tap("观看广告获得带出价值的金币");
    game.WaitFor(row.goldToast);
    // The unwatched ad paid nothing, yet both the confirm button and the offer remain, so the same
    // offer can be tapped again.
    EXPECT_EQ(game.Gold(), before);
    EXPECT_TRUE(game.CanTap("确认"));
    game.Script() = {.outcome = Watch};
    game.Tap("观看广告获得带出价值的金币");
    game.WaitFor("额外获得2000金币");
    EXPECT_EQ(game.Gold(), before + 2000);
    // One page and one evacuation were rewarded. The two unwatched attempts don't count towards
    // the day.
    EXPECT_EQ(game.Counters().RewardedAdTodayCount(), 2);
  }
}

TEST_F(MapAdRewardsTest, AnEmptyBagGetsNoOffer) {
  EnterPark();
  Modes().returns.HandleMapTimeExpired();
  Hold(1);
  // The defeat screen is checked first, as a missing offer proves nothing before the screen is
  // there.
  EXPECT_TRUE(See("超时失败"));
  EXPECT_FALSE(See("观看广告"));
}

// The list is full at 100. With 99 owned, one of two beasts can be kept and the message tells of
// the other. With 100 owned a beast alone brings no offer, but an item in the bag still does.
TEST(MapAdRewards, ACapturedBeastWithoutRoomIsNotOfferedAndItsLossIsTold) {
  const struct {
    int owned, items, beasts;
    const char *offer, *toast;
  } cases[] = {{99, 0, 1, "观看广告保留捕获异兽", "已保留异兽"},
               {99, 0, 2, "观看广告保留1只捕获异兽", "异兽列表已满，未能带回1只"},
               {100, 0, 1, nullptr, nullptr},
               {100, 1, 1, "观看广告保留背包物品", "异兽列表已满，未能带回新的异兽"}};
  for (const auto& row : cases) {
    SCOPED_TRACE(row.owned + row.items + row.beasts);
    MapAdRig game;
    game.Gift("VH_001", row.owned);
    game.EnterPark();
    game.Carry(row.items);
    // Writes the captured beasts straight into the run, so no capture has to be played.
    game.Modes().mapController->run.claimedBeastTrapVehicles.assign(
        size_t(row.beasts), {.vehicleId = "VH_001", .variantId = "normal"});
    game.Modes().returns.HandleMapTimeExpired();
    game.WaitFor("超时失败");
    game.Hold(1);
    EXPECT_EQ(game.See("观看广告"), row.offer != nullptr);
    // The row without an offer ends here, since its null texts can't be tapped or waited for.
    if (!row.offer) continue;
    game.Tap(row.offer);
    game.WaitFor(row.toast);
  }
}

TEST_F(MapAdRewardsTest, TheFirstTierDoublesTheExperienceOfTheNextFiveMaps) {
  CountViews(3);
  Tap("每日奖励");
  Tap("#Tier3/ClaimButton");
  // Five doubled maps, then a plain one. The restart at the start of each pass shows that the
  // claimed bonus and the number of maps left are both saved.
  for (int expected : {20, 20, 20, 20, 20, 10}) {
    Kill();
    EnterPark();
    EXPECT_EQ(IBattleHost::Current()->ApplyActiveMapRewardedAdExpBonus(10), expected);
    Modes().ExitToMainMenu();
    // Outside a map the bonus doesn't apply, even while entries remain.
    EXPECT_EQ(IBattleHost::Current()->ApplyActiveMapRewardedAdExpBonus(10), 10);
  }
}

TEST_F(MapAdRewardsTest, ABattleOnABonusMapPaysTwiceTheExperience) {
  std::string reason;
  ASSERT_TRUE(BattleSteps::Squad({"P_001"}, reason)) << reason;
  Gift("Level", 20);  // high enough that the hero doesn't gain a level
  Gift("Might", 100);
  const CharacterPtr hero = PlayerManager::Require().GetRuntimeByCharacterId("P_001");
  // Returns the experience gained by one battle against the same enemy, measured from before the
  // map is entered until after it is left.
  const auto fightInPark = [&] {
    const int before = hero->CurrentExperience();
    EnterPark();
    EXPECT_TRUE(BattleSteps::Battle({"E211"}, reason)) << reason;
    WaitFor("#BattleResultPanel", 120);
    Tap("确认");
    Modes().ExitToMainMenu();
    return hero->CurrentExperience() - before;
  };
  const int plain = fightInPark();
  // With no experience at all, the comparison with twice the amount would pass without proving
  // anything.
  ASSERT_GT(plain, 0);
  CountViews(3);
  Tap("每日奖励");
  Tap("#Tier3/ClaimButton");
  Tap("关闭");
  EXPECT_EQ(fightInPark(), 2 * plain);
}

// 101 at half extra makes 151.5 and goes up to 152, while 10 at a quarter extra makes 12.5 and
// goes down to 12. A negative amount gives 0.
TEST_F(MapAdRewardsTest, TheBonusRoundsHalvesToEven) {
  const struct {
    float bonus;
    int base, result;
  } cases[] = {{0.5f, 101, 152}, {0.25f, 10, 12}, {0.1f, 105, 116}, {1, -5, 0}};
  for (const auto& row : cases) {
    // One remaining entry is enough, as it is restored for each row before the park is entered and
    // the bonus becomes active.
    Counters().Restore(
        {.rewardedAdMapExpBonusRemainingMapEntries = 1, .rewardedAdMapExpBonusPercent = row.bonus});
    EnterPark();
    EXPECT_EQ(Modes().adRewards.ApplyCurrentMapRewardedAdExpBonus(row.base), row.result);
  }
}

}  // namespace
