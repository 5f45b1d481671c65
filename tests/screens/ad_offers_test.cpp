/*
 * Checks what players get for watching rewarded videos: shared offers with their common cooldown,
 * offers on several other screens, and the daily reward panel. A test scripts the outcome and
 * delay of a video, starts a claim by a tap or through the service, and then checks the messages,
 * the counters and the items owned. Random draws are scripted and the wall clock is moved by hand,
 * so choices and cooldowns are repeatable. Several tests use the delay to change the game between
 * the start of a video and its payout.
 */
#include "basics/tutorial_guide.h"
#include "economy/building_manager.h"
#include "economy/market/black_market_manager.h"
#include "engine/core/random.h"
#include "kit/ui_manager.h"
#include "persistence/ads/rewarded_ad_shared_reward_service.h"
#include "screens/ads/rewarded_ad_daily_reward_panel.h"
#include "screens/ads/rewarded_ad_shared_reward_container.h"
#include "support/ad_test.h"

namespace {

using namespace std::chrono_literals;
using SharedOffers = RewardedAdSharedRewardService;

struct SharedOfferTest : AdTest {
  static const RewardedAdRewardDefinition* Reward(const std::string& name) {
    return Definitions::Find<RewardedAdRewardDefinition>("Ads/" + name);
  }
  static RewardedAdRewardDefinition ItemReward(RewardedAdItemGrantMode mode, RewardedAdItemRewards entries) {
    RewardedAdRewardDefinition reward;
    reward.rewardType = RewardedAdRewardContentType::Item;
    reward.itemGrantMode = mode;
    reward.additionalItemRewards = std::move(entries);
    return reward;
  }
  static SceneObject& Host() { return *UIManager::Require().GetLayerRoot(UILayer::Popup); }
  static RewardedAdSharedRewardWidget& AddWidget(const char* name, float y,
                                                 const RewardedAdRewardDefinition* reward) {
    return AddSharedRewardWidget(Host(), name, RectTransform::At(20, y, 1040, OfferStrip::Height), reward);
  }
  // The text of a claim's outcome.
  std::string Claim(const RewardedAdRewardDefinition* reward) {
    // The callback shares ownership of the string, so an outcome that arrives after Claim has
    // returned still writes to a live object. Claim itself then returns an empty text.
    const auto outcome = std::make_shared<std::string>();
    SharedOffers::Require().ClaimReward(reward,
                                        [outcome](auto, const std::string& text) { *outcome = text; });
    Hold(0.1f);
    return *outcome;
  }
};

TEST_F(SharedOfferTest, RewardsDescribeAndPayWhatIsConfigured) {
  using enum RewardedAdItemGrantMode;
  // The entry with amount 0 comes first on purpose: a single fixed reward has to pass over it and
  // pay 3 of St_002, and a random one must not count it among its choices.
  const RewardedAdItemRewards stones{{&ItemOf("St_004"), 0}, {&ItemOf("St_002"), 3}, {&ItemOf("St_003"), 1}};
  RewardedAdRewardDefinition crystals, nothing;
  crystals.resourceType = ResourceType::Diamond;
  crystals.resourceAmount = 50;
  nothing.resourceAmount = 0;
  const struct {
    RewardedAdRewardDefinition reward;
    const char *description, *outcome;
  } cases[] = {
      {crystals, "奖励 50 个 水晶", "获得 50 个 水晶"},
      {nothing, "金币", "广告奖励数量无效"},
      {ItemReward(FixedSingle, {}), "奖励物品", "广告奖励物品未配置"},
      {ItemReward(FixedSingle, stones), "奖励 3 个 响石", "获得 3 个 响石"},
      {ItemReward(GrantAllConfiguredItems, stones), "奖励 3 个 响石、1 个 鸣石", "获得 3 个 响石、1 个 鸣石"},
      {ItemReward(RandomSingleFromConfiguredItems, stones), "随机奖励以下之一: 3 个 响石、1 个 鸣石",
       "获得 1 个 鸣石"},
      {ItemReward(RandomSingleFromConfiguredItems, {stones[0], stones[2]}), "奖励 1 个 鸣石",
       "获得 1 个 鸣石"},
  };
  // A draw of 0.99 takes the last choice. Of the two payable stones that is St_003, so the random
  // row pays 1 of it.
  const Random::Script last({0.99f});
  int videos = 0;
  const int64_t diamonds = ResourceService::Require().Get(ResourceType::Diamond);
  for (const auto& row : cases) {
    EXPECT_EQ(row.reward.DescriptionText(), row.description);
    EXPECT_EQ(Claim(&row.reward), row.outcome);
    const bool pays = std::string(row.outcome).starts_with("获得");
    EXPECT_EQ(SharedOffers::GetRemainingCooldownSeconds() > 0, pays);
    // The expected count grows inside the check itself, by one for a row that pays and by nothing
    // for the others.
    EXPECT_EQ(Counters().RewardedAdTotalCount(), videos += pays) << "a reward that can't be paid shows none";
    // Lets the cooldown of a paying row run out. Without it the next claim would be refused for
    // the cooldown and not give its own outcome.
    AdvanceWallClock(180s);
  }
  EXPECT_EQ(ResourceService::Require().Get(ResourceType::Diamond), diamonds + 50);
  // Two rows paid 3 of these each, the fixed one and the one that grants all. St_003 came three
  // times, once from the row that grants all and once from each random row.
  EXPECT_EQ(Owned("St_002"), 6);
  EXPECT_EQ(Owned("St_003"), 3);
}

TEST_F(SharedOfferTest, AClaimHidesEveryOfferForTheCooldownAlsoAfterARestart) {
  AddWidget("First", 400, Reward("ForgeAnsweringStones"));
  AddWidget("Second", 600, Reward("ForgeEchoStone"));
  // The video has to be still running when the second offer is looked at and claimed.
  Script().delaySeconds = 1;
  Tap("#First/Strip/ClaimOfferButton");
  EXPECT_EQ(TextOf("#Second/Strip/ClaimOfferButton"), "领取中");
  EXPECT_EQ(Claim(Reward("ForgeEchoStone")), "广告奖励领取中，请稍候");
  WaitFor("获得 4 个 响石");
  EXPECT_FALSE(See("#ClaimOfferButton"));

  // The test asks for no save before this, so the payment and the start of the cooldown must
  // already have been written by the claim.
  Kill();
  EXPECT_EQ(Owned("St_002"), 4);
  // Just the first digit of the remaining seconds is compared, because the rest depends on how
  // long the steps since the claim took.
  EXPECT_TRUE(Claim(Reward("ForgeEchoStone")).starts_with("广告奖励冷却中: 1"));
  AddWidget("First", 400, Reward("ForgeAnsweringStones"));
  // With hideDuringCooldown off, the strip stays and counts down with its button disabled, while
  // the first widget disappears.
  AddWidget("Second", 600, Reward("ForgeEchoStone")).hideDuringCooldown = false;
  Hold(1.1f);
  EXPECT_FALSE(See("#First/Strip/ClaimOfferButton"));
  EXPECT_TRUE(See("冷却 1"));
  EXPECT_FALSE(CanTap("#Second/Strip/ClaimOfferButton"));
  // An hour back puts the claim in the future. The cooldown must then count as over, or the offers
  // would stay closed for more than an hour.
  AdvanceWallClock(-1h);
  EXPECT_EQ(SharedOffers::GetRemainingCooldownSeconds(), 0) << "the clock was ahead at the claim";
  // The hour undoes the step back, and the 180 seconds then pass the cooldown in the ordinary way.
  AdvanceWallClock(1h + 180s);
  Hold(1.1f);
  EXPECT_TRUE(CanTap("#First/Strip/ClaimOfferButton"));
  EXPECT_TRUE(CanTap("观看广告领取回声石"));
}

TEST_F(SharedOfferTest, AChoicePaysTheItemShownEvenIfItsWidgetIsGone) {
  const Random::Script first({0});
  auto& widget = AddWidget("Offer", 400, Reward("ReagentCraftingMaterialsReward"));
  EXPECT_TRUE(See("奖励 6 个 " + ItemOf("RG_113").DisplayName()));
  // The neighbours are RG_115, RG_113 and RG_103 in that order. One step back from RG_113 and two
  // forward end on RG_103, the item paid below.
  Tap("#PreviousOfferButton");
  EXPECT_TRUE(See("奖励 1 个 " + ItemOf("RG_115").DisplayName()));
  Tap("#NextOfferButton");
  Tap("#NextOfferButton");

  // A video closed early pays nothing and must not start the cooldown either, since the same offer
  // is claimed again right afterwards.
  Script().outcome = Outcome::CloseEarly;
  Tap("#ClaimOfferButton");
  WaitFor("广告提前关闭，未获得奖励");
  Script() = {.outcome = Outcome::Watch, .delaySeconds = 1};
  Tap("#ClaimOfferButton");
  EXPECT_FALSE(CanTap("#NextOfferButton"));
  // The widget goes while its video is running, so the payout can't depend on it. Browsing is
  // locked until then, which keeps the item shown and the item promised the same.
  widget.Object().Destroy();
  WaitFor("获得 6 个 " + ItemOf("RG_103").DisplayName());
  EXPECT_EQ(Owned("RG_103"), 6);
}

// Registers itself as the tutorial guide on construction. Its visible flag is a plain field, so a
// test that changes it also raises StateChanged to announce the change.
struct PresentingTutorial : ITutorialGuide {
  PresentingTutorial() { Provide(); }
  TutorialStepId CurrentStep() const override { return TutorialStepId::None; }
  bool IsTutorialPresentationVisible() const override { return visible; }
  bool IsRecruitCharacterStepActive() const override { return false; }
  bool CanShowRecruitTemplate(const CharacterStatTemplateSO&) const override { return true; }
  bool IsItemNeeded(std::string_view) const override { return false; }
  bool visible = true;
};

TEST_F(SharedOfferTest, AContainerDealsItsPoolOnceTheTutorialIsGone) {
  PresentingTutorial tutorial;
  const Random::Script last({0.99f});
  const auto *echo = Reward("ForgeEchoStone"), *ringing = Reward("ForgeRingingStones");
  // Without the null and the repeated echo the pool holds two rewards. The draw takes the last
  // one, ringing, for Offer0, the remaining echo goes to Offer1, and Offer2 has nothing to show.
  auto& container =
      AddSharedRewardContainer(Host(), "Offers", RectTransform::At(20, 400, 1040, 420),
                               {.rewardPool = {echo, nullptr, ringing, echo}, .widgetCount = 3});
  Frame();
  EXPECT_FALSE(See("#ClaimOfferButton"));
  EXPECT_EQ(Claim(echo), "新手教程期间暂不开放");

  tutorial.visible = false;
  tutorial.StateChanged.Raise();
  Frame();
  EXPECT_EQ(TextOf("#Offer0/Strip/Description"), "奖励 2 个 鸣石");
  EXPECT_EQ(TextOf("#Offer1/Strip/Description"), "奖励 1 个 回声石");
  EXPECT_FALSE(See("#Offer2/Strip/Description"));
  // The option takes effect with the next deal, which the tap on the button brings about. A
  // repeated reward may then fill the third widget.
  container.options.allowDuplicatesWhenPoolExhausted = true;
  Tap("#NextOfferButton");
  EXPECT_EQ(TextOf("#Offer0/Strip/Description"), "奖励 1 个 回声石");
  EXPECT_TRUE(See("#Offer2/Strip/Description"));

  Tap("#Offer0/Strip/ClaimOfferButton");
  WaitFor("获得 1 个 回声石");
  EXPECT_FALSE(See("#NextOfferButton"));
  Hold(181);
  EXPECT_TRUE(CanTap("#NextOfferButton"));
}

TEST(WatchedVideo, PaysWhatWasPromisedWhateverChangedMeanwhile) {
  // The new day resets the daily counts before the video pays, so the bonus lands on a fresh
  // allowance: 20 + 20 refreshes and 2 + 3 boss attempts.
  const auto beginTomorrow = [](AdRig& game) { game.AdvanceWallClock(24h); };
  const struct {
    const char *screen, *offer;
    void (*prepare)(AdRig&);
    void (*meanwhile)(AdRig&);
    const char* toast;
    int (*count)();
    int countAfterwards;
    int64_t gold;
  } cases[] = {
      {"黑市", "观看广告补充20次",
       [](auto&) { BlackMarketManager::Require().RestoreManualRefreshState(0, Clock::LocalDate()); },
       beginTomorrow, "黑市刷新次数已补充，额外获得2000金币。",
       [] { return BlackMarketManager::Require().ManualRefreshCount(); }, 20 + 20, 2000},
      {"任务", "观看广告补充3次复战",
       [](auto&) {
         SaveManager& saves = SaveManager::Require();
         saves.SetMapQuestProgressState("quest_gyy2_boss001", MapQuestProgressState::BossDefeated);
         // Uses up attempts until one is refused. With none left, the offer for more can be
         // tapped.
         std::string reason;
         while (saves.DailyBoss().TryConsumeDailyBossChallengeAttempt({}, reason)) continue;
       },
       beginTomorrow, "首领复战次数已补充3次。",
       [] { return SaveManager::Require().DailyBoss().GetDailyBossChallengeRemainingAttempts({}); }, 2 + 3},
      {"#ReagentCraftingButton", "观看广告领取材料", [](auto&) {},
       [](AdRig& game) { game.FillStorageWith(game.ItemOf("RG_103")); }, "获得 6 个",
       [] { return AdRig::Owned("RG_113"); }, 6},
      // The tap on the paid upgrade is refused: it would use up the level that the video gives.
      {"#Building_B_001/Picture", "广告升级",
       [](AdRig& game) {
         // Stocks materials for the paid upgrade, so that a lack of them isn't what refuses the
         // tap made during the video.
         for (const char* material : {"Mat_012", "Mat_022", "Bld_001", "Bld_100"}) game.Gift(material, 10);
       },
       [](AdRig& game) { game.Tap("#UpgradeSection/UpgradeButton"); }, "建筑广告升级成功",
       [] { return BuildingManager::Require().GetCurrentLevel("B_001"); }, 1},
  };
  for (const auto& row : cases) {
    SCOPED_TRACE(row.offer);
    AdRig game;
    const Random::Script first({0});
    row.prepare(game);
    const int64_t gold = game.Gold();
    game.Script().delaySeconds = 1;
    game.Tap(row.screen);
    game.Tap(row.offer);
    row.meanwhile(game);
    game.WaitFor(row.toast);
    // The first pass checks the running game and the second one the game after a Kill, so the
    // payout must have been saved, and neither lost nor paid again at the start.
    for (int start = 0; start < 2; ++start) {
      EXPECT_EQ(row.count(), row.countAfterwards);
      EXPECT_EQ(game.Gold(), gold + row.gold);
      game.Kill();
    }
  }
}

TEST_F(AdTest, TheDailyPanelFollowsTheCountAndPaysItsItemsAfterClosing) {
  auto& panel = *FindPanel<RewardedAdDailyRewardPanel>();
  CountViews(2);
  Tap("每日奖励");
  Hold(1);
  EXPECT_FALSE(CanTap("#Tier3/ClaimButton"));
  EXPECT_FALSE(See("#DailyItem1"));
  // The third view is counted while the panel is open, and tier 3 has to open without the panel
  // being shown again.
  SaveManager::Require().RecordRewardedAdViewed(true);
  EXPECT_TRUE(CanTap("#Tier3/ClaimButton"));
  EXPECT_EQ(TextOf("#Tier5/ClaimButton"), "未达成");

  // The item offers are hidden by default. Setting the field redraws nothing, hence the call to
  // RefreshPanel.
  panel.showLegacyDailyItemRewardButtons = true;
  panel.RefreshPanel();
  Script().outcome = Outcome::CloseEarly;
  Tap("#DailyItem1/ClaimOfferButton");
  WaitFor("广告提前关闭，未获得奖励");
  Script() = {.outcome = Outcome::Watch, .delaySeconds = 3};
  Tap("#DailyItem1/ClaimOfferButton");
  // Refused because the first claim is still running. The refusal must not use up this offer: it
  // pays no St_004 and can still be tapped at the end.
  Tap("#DailyItem2/ClaimOfferButton");
  WaitFor("广告奖励领取中，请稍候");
  Tap("关闭");
  WaitFor("获得 回声石 x2");
  EXPECT_EQ(Owned("St_015"), 2);
  EXPECT_EQ(Owned("St_004"), 0);
  Tap("每日奖励");
  Hold(1);
  EXPECT_FALSE(See("#DailyItem1/ClaimOfferButton"));
  EXPECT_TRUE(CanTap("#DailyItem2/ClaimOfferButton"));
}

}  // namespace
