/*
 * Drives the battle dialogs and the battle HUD through their buttons and checks what the player
 * reads and where each answer leads. Small fakes take the place of host, bag, record store and
 * video service; they keep plain values that a test sets beforehand and reads afterwards. An
 * opened panel takes its context, a tap or a raised click gives the answer, and the effect shows
 * up as a word in the host's log or a changed bag value. Scene time must be run between steps,
 * because panels open, close and refresh over time.
 */
#include <gtest/gtest.h>

#include "basics/extraction_record.h"
#include "battle/arena.h"
#include "battle/battle_services.h"
#include "battle/panels/battle_hud_panel.h"
#include "battle/panels/battle_result_panel.h"
#include "battle/panels/battle_result_texts.h"
#include "battle/panels/battle_start_prompt_panel.h"
#include "items/carried_items.h"
#include "support/screen_test.h"

namespace {

// Logs each exit as a word with a trailing space, so one string comparison shows which way was
// taken, how often and in what order. An empty string means that no way was taken.
struct Host : IBattleHost {
  Host() { Provide(); }
  bool IsEndlessMode() const override { return endless; }
  int ApplyActiveMapRewardedAdExpBonus(int baseExp) const override { return baseExp; }
  void HandleBattleResultPanelClosed() override { ways += "map "; }
  void ExitToMainMenuAfterBattleFailure() override { ways += "home-beaten "; }
  void ExitToMainMenu() override { ways += "home "; }
  bool endless = false;
  std::string ways;  // taken so far
};

// The whole bag is a single number: clearing it sets the value to 0, which is how a test sees that
// the items were lost.
struct Bag : ICarriedItems {
  Bag() { Provide(); }
  bool HasAllowedManaConsumableInBag(const std::vector<std::string>&, const CharacterPtr&) const override {
    return false;
  }
  bool TryConsumeBestAllowedManaConsumableInBag(const std::vector<std::string>&,
                                                const CharacterPtr&) override {
    return false;
  }
  BagValueSummary BuildBagValueSummary() const override { return {1, value}; }
  void ClearBagInventory() override { value = 0; }
  int64_t value = 0;
};

struct Record : IExtractionRecord {
  Record() { Provide(); }
  int64_t BestExtractedBagValue() const override { return best; }
  bool TrySetBestExtractedBagValue(int64_t value) override {
    // A record must be beaten, not just equalled. Offering the same value twice therefore succeeds
    // once.
    if (value <= best) return false;
    best = value;
    return true;
  }
  int64_t best = 0;
};

// Starting a video just stores its ending. The test decides when and how it ends by calling end,
// and can do other things in between.
struct Videos : IRewardedAds {
  Videos() { Provide(); }
  bool ShouldShowRewardedAdButton(const AdRewardOffer& offer) const override { return offer.showButton; }
  void ShowRewardedAd(const AdRewardOffer& offer, Completed completed) override {
    // The capture by value copies the offer and the callback, so both outlive the arguments of
    // this call.
    end = [=](AdRewardResult result) { completed(offer, result); };
  }
  bool IsPending(const AdRewardOffer&) const override { return false; }
  int SharedCooldownSeconds() const override { return cooldown; }
  std::function<void(AdRewardResult)> end;  // of the one that runs
  int cooldown = 0;
};

// The dialog and the world around it.
struct BattleResultDialog : ScreenTest {
  // Members are constructed before this body runs, so host, bag and videos have already provided
  // themselves when the panels are built.
  BattleResultDialog() {
    scene.Load([&](SceneObject&) { BuildBattlePanels(panels); });
    scene.Run(0.1f);
  }
  void Open(const std::any& context) { Panel().Open(context); }
  BattleResultPanel& Panel() { return panels.Registry().Get<BattleResultPanel>(); }
  // Takes the bare object name, without the # that Tap and See use. The result is dereferenced
  // unchecked, so the object must exist.
  Button& ButtonOf(const char* name) { return Panel().Object().FindDescendant(name)->Get<Button>(); }

  Host host;
  Bag bag;
  Videos videos;
};

TEST(BattleResultTexts, DescribeTheOutcome) {
  using enum BattleOutcome;
  Bag bag;
  Record record;
  bag.value = 150'000;
  BattleResultPanelContext won{.outcome = PlayerWin, .extractionStartBagValue = 151'500};
  EXPECT_EQ(BattleResultTexts::Title(won), "胜利");
  // The loss is computed from the exact values, 150,000 - 151,500 = -1,500, while 151,500 is
  // displayed rounded as 152K. This first call also stores 150,000 as the record, which had been
  // 0; that is why the same call below no longer announces one.
  EXPECT_EQ(BattleResultTexts::Description(won, false),
            "带出背包价值: 150K - 152K = -1.5K\n历史最高: 150K\n已突破最高带出价值记录");
  EXPECT_EQ(BattleResultTexts::Description(won, false), "带出背包价值: 150K - 152K = -1.5K\n历史最高: 150K")
      << "a record is one once";

  // An empty reward list is not the same as no list: it replaces the bag text with the message
  // that nobody gained experience.
  won.expRewards.emplace();
  EXPECT_EQ(BattleResultTexts::Description(won, false), "本场战斗未获得经验");
  EXPECT_EQ(BattleResultTexts::Description(won, true), "") << "the table tells it";
  // Going from level 4 to 5 adds the level-up words, staying at 6 does not. A blank name is
  // replaced by a general word.
  won.expRewards = {{"A", "夜枭", 54, 4, 5}, {"B", " ", 42, 6, 6}};
  EXPECT_EQ(BattleResultTexts::Description(won, false), "夜枭 获得 54 经验，升级到5级\n角色 获得 42 经验");

  // A draw reads like a defeat, and the flag that silences the experience text leaves the warning
  // about the bag in place.
  const BattleResultPanelContext draw{.outcome = Draw};
  EXPECT_EQ(BattleResultTexts::Title(draw), "失败");
  EXPECT_EQ(BattleResultTexts::Description(draw, true), "背包价值: 150K\n背包中的物品会丢失");
  EXPECT_EQ(BattleResultTexts::Description({.outcome = None}, false), "");
}

TEST_F(BattleResultDialog, RunsTheActionOfItsOutcome) {
  const struct {
    // The panel accepts a bare outcome as well as a full context, so both kinds are in the table.
    std::any context;
    const char* way;
    // The bag starts each round at 7. Among these cases just the plain draw empties it; preserving
    // the bag or suppressing the default behaviour keeps the 7, and the latter also leaves the
    // host uncalled.
    int64_t bagAfterwards;
  } cases[] = {
      {BattleOutcome::PlayerWin, "map ", 7},
      {BattleOutcome::Draw, "home-beaten ", 0},
      {BattleResultPanelContext{.outcome = BattleOutcome::EnemyWin, .preserveBagOnFailure = true},
       "home-beaten ", 7},
      {BattleResultPanelContext{.outcome = BattleOutcome::EnemyWin, .suppressDefaultCloseBehavior = true}, "",
       7},
  };
  for (const auto& c : cases) {
    bag.value = 7;
    host.ways.clear();
    Open(c.context);
    Tap("#ConfirmButton");
    // Gives the panel time to finish closing before its state is read.
    scene.Run(0.5f);
    EXPECT_FALSE(Panel().IsOpen());
    EXPECT_EQ(host.ways, c.way);
    EXPECT_EQ(bag.value, c.bagAfterwards) << c.way;
  }
}

// One opening takes one answer. The clicks are raised directly on the buttons, so it is the
// panel's own handling, not the input path, that has to ignore the second and third.
TEST_F(BattleResultDialog, AcceptsOneButtonPerOpening) {
  int paid = 0;
  BattleResultPanelContext question{.confirmAction = [&] { ++paid; }};
  question.showSecondaryButton = true;
  Open(question);
  Button &pay = ButtonOf("ConfirmButton"), &leave = ButtonOf("BackToMainMenuButton");
  pay.OnClick.Raise();
  pay.OnClick.Raise();  // also past the locks of a panel that slides out
  leave.OnClick.Raise();
  EXPECT_EQ(paid, 1);
  // The confirm action replaces the default way out, and the late click on the other button must
  // not lead home either.
  EXPECT_EQ(host.ways, "");
  scene.Run(0.5f);

  // An answer that leads to the next question keeps it open.
  question.confirmAction = [&] { Open(BattleResultPanelContext{.overrideText = "再来"}); };
  // Opening again makes the panel ready for a new answer, although the last opening has used up
  // its own.
  Open(question);
  Tap("#ConfirmButton");
  scene.Run(0.5f);
  // The confirm action opens the next question while the first is still being answered. Closing
  // the first afterwards would take the new one away with it.
  EXPECT_TRUE(Panel().IsOpen());
  EXPECT_EQ(TextOf("#Title"), "再来");
}

TEST_F(BattleResultDialog, TheSecondButtonLeadsHomeUnlessItHasAnAction) {
  int refused = 0;
  BattleResultPanelContext question{.secondaryAction = [&] { ++refused; }};
  question.showSecondaryButton = true;
  Open(question);
  Tap("#BackToMainMenuButton");
  scene.Run(0.5f);
  EXPECT_EQ(refused, 1);
  EXPECT_EQ(host.ways, "");

  // Without an action of its own the same button falls back to the main menu, which the host logs
  // as "home ".
  question.secondaryAction = nullptr;
  Open(question);
  Tap("#BackToMainMenuButton");
  EXPECT_EQ(host.ways, "home ");
}

TEST_F(BattleResultDialog, AVideoSavesTheBag) {
  bag.value = 7;
  Open(BattleResultPanelContext{.outcome = BattleOutcome::EnemyWin,
                                .adRewardOffer = AdRewardOffer{.kind = AdRewardKind::BattleFailureKeepBag}});
  Tap("#RewardedAdButton");
  // The tap lands on the confirm button while the video is still running. Leaving now would settle
  // the fate of the bag before the reward is known.
  driver.Tap(PointOf("#ConfirmButton"));
  EXPECT_EQ(host.ways, "") << "the answer waits for the video";
  // A video closed early earns nothing, but the offer stays open for another try.
  videos.end(AdRewardResult::Closed);
  EXPECT_TRUE(ButtonOf("RewardedAdButton").CanBePressed());
  Tap("#RewardedAdButton");
  // The reward withdraws the offer and keeps the bag: the defeat still leads home, yet the value
  // stays 7.
  videos.end(AdRewardResult::Rewarded);
  EXPECT_FALSE(See("#RewardedAdButton"));
  Tap("#ConfirmButton");
  EXPECT_EQ(host.ways, "home-beaten ");
  EXPECT_EQ(bag.value, 7);
}

TEST_F(BattleResultDialog, AWatchedVideoAlwaysPays) {
  int rewards = 0;
  BattleResultPanelContext home{
      .outcome = BattleOutcome::PlayerWin,
      .adRewardOffer = AdRewardOffer{.kind = AdRewardKind::SuccessfulEvacuationReward},
      .adRewardGrantedAction = [&](const AdRewardOffer&) { ++rewards; }};
  // While the shared cooldown runs the offer is hidden, even on a panel that has been open for a
  // while.
  videos.cooldown = 30;
  Open(home);
  scene.Run(1.5f);
  EXPECT_FALSE(See("#RewardedAdButton"));
  videos.cooldown = 0;
  // The panel notices the end of the cooldown by itself, without being reopened; 1.1 s of running
  // is enough.
  scene.Run(1.1f);
  ASSERT_TRUE(See("#RewardedAdButton"));
  Tap("#RewardedAdButton");
  // The second opening replaces the context on screen while the video runs. The reward must still
  // reach the action of the context that started it, and the new dialog must not stay locked by
  // the old video.
  Open(BattleOutcome::EnemyWin);  // something else came between
  videos.end(AdRewardResult::Rewarded);
  EXPECT_EQ(rewards, 1);
  EXPECT_TRUE(ButtonOf("ConfirmButton").CanBePressed());
}

// Start floors are 1, 6, 11 and so on. The initial 14 exceeds the maximum of 13, so the choice
// begins at 11, and the next button is off because 16 would be too high. Two steps back reach 1,
// where the previous button goes off; one step forward gives the 6 that is confirmed.
TEST_F(BattleResultDialog, OffersEveryFifthFloor) {
  int chosen = 0;
  EndlessStartFloorSelectionContext floors{
      .maximumFloor = 13, .initialFloor = 14, .confirmAction = [&](int floor) { chosen = floor; }};
  Open(BattleResultPanelContext{.endlessStartFloorSelection = floors});
  Button &previous = ButtonOf("PreviousFloorButton"), &next = ButtonOf("NextFloorButton");
  Hold(0.5f);
  EXPECT_EQ(TextOf("#Floor"), "起始层：11 层");
  EXPECT_FALSE(next.CanBePressed());
  Tap("#PreviousFloorButton");
  EXPECT_EQ(TextOf("#Floor"), "起始层：6 层");
  Tap("#PreviousFloorButton");
  EXPECT_FALSE(previous.CanBePressed());
  Tap("#NextFloorButton");
  Tap("#ConfirmButton");
  EXPECT_EQ(chosen, 6);
}

TEST_F(BattleResultDialog, ListsEachRewardOnce) {
  BattleDamageStatistics statistics;
  // Two players and one enemy share a name, so a name alone does not identify a row.
  for (BattleSide side : {BattleSide::Player, BattleSide::Player, BattleSide::Enemy})
    statistics.characterStatistics.push_back({.characterName = "双胞胎", .side = side});
  BattleResultPanelContext won{.outcome = BattleOutcome::PlayerWin, .damageStatistics = statistics};
  // The ids are empty, which leaves the name to match by. Each reward must be used up once
  // matched, or both twins would show +10.
  won.expRewards = {{"", "双胞胎", 10, 1, 1}, {"", "双胞胎", 20, 1, 2}};
  Open(won);
  scene.Run(0.5f);
  auto gains = [&] {
    std::string told;
    for (const Label* label : Panel().Object().FindAllInChildren<Label>())
      if (label->Text().starts_with("+")) told += label->Text() + " ";
    return told;
  };
  EXPECT_EQ(gains(), "+10 +20\n升级至2级 ");
  // The other side lists the enemy of the same name, who must not inherit a gain.
  Tap("#BattleStatisticsSideToggleButton");
  EXPECT_EQ(gains(), "");
}

// Reuses the fixture under a suite name of its own.
struct BattleStartPrompt : BattleResultDialog {};

TEST_F(BattleStartPrompt, PlaysAnewAndClosesItself) {
  auto& prompt = panels.Registry().Get<BattleStartPromptPanel>();
  prompt.Play();
  scene.Run(0.9f);
  // The prompt lasts between 0.9 s and 1.3 s. Had this call not restarted it, it would be gone
  // after 1.8 s in all; instead it is still open then and closes within the next 0.4 s.
  prompt.Play();  // from the beginning
  scene.Run(0.9f);
  EXPECT_TRUE(prompt.IsOpen());
  EXPECT_TRUE(panels.IsWorldInputBlocked());
  scene.Run(0.4f);
  EXPECT_FALSE(prompt.IsOpen());
}

TEST(BattleHUD, OffersEscapeOnlyWhereThereIsOne) {
  ScreenRigWith<Arena> arena;
  Host host;
  auto& hud = AddPanel<BattleHUDPanel>(arena.panels, UILayer::Base);
  hud.Open();
  auto find = [&](const char* name) -> SceneObject& { return *hud.Object().FindDescendant(name); };
  auto& escape = find("EscapeButton").Get<Button>();
  auto& speed = find("BattleSpeedButton").Get<Button>();
  // Before a battle starts there is no speed to change.
  EXPECT_FALSE(speed.CanBePressed());

  ASSERT_TRUE(arena.Start({arena.Hero("A")}, {arena.Hero("B")}));
  arena.scene.Run(0.5f);
  EXPECT_FALSE(escape.CanBePressed());
  // After 0.5 s of battle 1.5 s remain, so escape opens 2 s in.
  EXPECT_EQ(find("EscapeCooldownText").Get<Label>().Text(), "1.5s");
  arena.Tap("#BattleSpeedButton");
  EXPECT_EQ(arena.battle.BattleSpeedLevel(), 2);
  // At speed level 2 one second of running covers the 1.5 s that were left.
  arena.scene.Run(1);
  EXPECT_TRUE(escape.CanBePressed());
  EXPECT_EQ(find("EscapeCooldownText").Get<Label>().Text(), "");
  EXPECT_EQ(find("EscapeButton").FindDescendant("Text")->Get<Label>().Text(), "逃跑 50%");
  host.endless = true;
  arena.scene.Run(0.1f);
  // Endless mode takes the button off the screen instead of just disabling it.
  EXPECT_FALSE(escape.Object().ActiveInTree());
}

}  // namespace
