/*
 * Checks that a request for a rewarded ad gets one answer, and that a watched video is counted
 * once whether its end comes in time, twice or late. Tests script the local ad SDK or report its
 * events by hand, call Show, let time pass with Hold or Frame and compare the collected results
 * with the ad counters. Reported events take effect in a later frame, so results are read after
 * one has run.
 */
#include "engine/core/app.h"
#include "engine/core/log.h"
#include "support/ad_test.h"

namespace {

using Results = std::vector<AdRewardResult>;

struct AdRequests : AdRig {
  void Show(const AdRewardOffer& offer = {}) {
    AdService::Require().ShowRewardedAd(offer, [this](const AdRewardOffer&, AdRewardResult result) {
      EXPECT_TRUE(App::OnMainThread());
      results.push_back(result);
    });
  }
  static void Report(AdEvent event, const std::optional<AdEventData>& data) {
    LocalAnyThinkSdk::Require().Report(event, data);
  }
  Results results;
};
struct AdServiceTest : testing::Test, AdRequests {};

TEST(AdService, AnswersEveryRequestOnceAndCountsOnlyWatchedAds) {
  using enum AdRewardResult;
  using Script = LocalAnyThinkSdk::Script;
  const struct {
    const char* what;
    // Prepares the condition of its row. Without a default placement the first auto-load placement
    // is used, and the request is unavailable once both are empty.
    void (*arrange)(Script&, AdServiceConfig&, AdRewardOffer&);
    AdRewardResult result;
    bool atOnce;
  } cases[] = {
      {"watched", [](auto&, auto&, auto&) {}, Rewarded, false},
      {"watched, on the main thread", [](auto& s, auto&, auto&) { s.fromOtherThread = false; }, Rewarded,
       false},
      {"closed early", [](auto& s, auto&, auto&) { s.outcome = AdRig::Outcome::CloseEarly; }, Closed, false},
      {"playing fails", [](auto& s, auto&, auto&) { s.outcome = AdRig::Outcome::Fail; }, Failed, false},
      {"showing throws", [](auto& s, auto&, auto&) { s.showError = "no activity"; }, Failed, true},
      {"not loaded", [](auto& s, auto&, auto&) { s.ready = false; }, NotReady, true},
      {"unknown placement", [](auto&, auto&, auto& o) { o.placementId = "other"; }, NotReady, true},
      {"offer hidden", [](auto&, auto&, auto& o) { o.showButton = false; }, NotAvailable, true},
      {"ads off", [](auto&, auto& c, auto&) { c.showRewardedAdButtons = false; }, NotAvailable, true},
      {"no key", [](auto&, auto& c, auto&) { c.appKey = " "; }, NotAvailable, true},
      {"first auto-load placement", [](auto&, auto& c, auto&) { c.defaultRewardedPlacementId = ""; },
       Rewarded, false},
      {"no placement",
       [](auto&, auto& c, auto&) { c.defaultRewardedPlacementId = c.autoLoadRewardedPlacementIds[0] = ""; },
       NotAvailable, true},
  };
  for (const auto& row : cases) {
    SCOPED_TRACE(row.what);
    AdRequests game;
    AdRewardOffer offer;
    // The delay separates the two kinds of answer: a refusal or a failed start is there right
    // after Show, an ad's end comes 0.1 seconds later, within the Hold of 0.3.
    game.Script().delaySeconds = 0.1f;
    row.arrange(game.Script(), AdService::Require().config, offer);
    game.Show(offer);
    EXPECT_EQ(game.results.size(), row.atOnce ? 1u : 0u);
    game.Hold(0.3f);
    EXPECT_EQ(game.results, Results{row.result});
    EXPECT_EQ(game.Counters().RewardedAdTodayCount(), row.result == Rewarded ? 1 : 0);
  }
}

TEST_F(AdServiceTest, OnlyAnEventOfThePendingPlacementEndsTheRequest) {
  using enum AdRewardResult;
  Script().outcome = Outcome::Never;
  Show();
  // The first request stays pending, so this one is refused at once with NotReady.
  Show();
  Report(AdEvent::Closed, AdEventData{"other"});
  Report(AdEvent::LoadFailed, std::nullopt);
  Frame();
  EXPECT_EQ(results, Results{NotReady});

  // A close that carries the earned flag counts as Rewarded, even with no Rewarded event before
  // it.
  Report(AdEvent::Closed, AdEventData{.rewardEarned = true});
  Report(AdEvent::Rewarded, std::nullopt);  // late
  EXPECT_EQ(results.size(), 1u) << "events of other threads wait for the frame";
  Frame();
  EXPECT_EQ(results, (Results{NotReady, Rewarded}));
  EXPECT_EQ(Counters().RewardedAdTotalCount(), 1);
}

TEST_F(AdServiceTest, AVideoThatPlaysAfterItsRequestWasGivenUpPaysTheNextRequestOfItsOffer) {
  using enum AdRewardResult;
  // The first video ends 2 seconds before the limit and is Rewarded; the second ends 2 seconds
  // after it, when its request has already been answered Failed, but the view still counts.
  for (const float seconds : {AdService::AnswerSeconds - 2, AdService::AnswerSeconds + 2}) {
    Script().delaySeconds = seconds;
    Show({.rewardId = "gold"});
    Hold(AdService::AnswerSeconds + 3);
  }
  EXPECT_EQ(results, (Results{Rewarded, Failed}));
  EXPECT_EQ(Counters().RewardedAdTodayCount(), 2);
  EXPECT_TRUE(See("广告已看完，再次点击即可领取奖励"));

  // With no ad ready, a reward can come just from the late view. It belongs to "gold", so "bag"
  // gets nothing, the first "gold" uses it up and the second is NotReady.
  Script().ready = false;
  for (const char* offer : {"bag", "gold", "gold"}) Show({.rewardId = offer});
  EXPECT_EQ(results, (Results{Rewarded, Failed, NotReady, Rewarded, NotReady}));
  EXPECT_EQ(Counters().RewardedAdTodayCount(), 2);
}

TEST_F(AdServiceTest, TheLateEndOfAnUnansweredAdLeavesTheNextOneItsReward) {
  using enum AdRewardResult;
  for (const Outcome late : {Outcome::CloseEarly, Outcome::Fail}) {
    for (const Outcome next : {Outcome::Watch, Outcome::CloseEarly}) {
      results.clear();
      Script().outcome = late;
      // The given-up ad ends 1 second into the next request, whose own end comes after 2 seconds;
      // the earlier end must not be taken for it.
      Script().delaySeconds = AdService::AnswerSeconds + 2;
      Show();
      Hold(AdService::AnswerSeconds + 1);
      Script().outcome = next;
      Script().delaySeconds = 2;
      Show();
      Hold(2.5f);
      EXPECT_EQ(results, (Results{Failed, next == Outcome::Watch ? Rewarded : Closed}));
    }
  }
  Script() = {.outcome = Outcome::Never};
  Show();
  Hold(AdService::AnswerSeconds + 1);
  Script().outcome = Outcome::CloseEarly;  // no late end comes before this one
  Show();
  // This close could be the late end of the ad given up before, so the answer may take until
  // DoubtfulEndSeconds have passed.
  Hold(AdService::DoubtfulEndSeconds + 1);
  EXPECT_EQ(results.back(), Closed);
}

TEST_F(AdServiceTest, AWatchedVideoPaysOnceThoughItReportsTwice) {
  const auto giveUp = [this] {
    Script() = {.outcome = Outcome::Never};
    Show({.rewardId = "gold"});
    Hold(AdService::AnswerSeconds + 1);
  };
  const AdEventData earned{.rewardEarned = true};
  giveUp();
  Show({.rewardId = "gold"});
  for (int views : {1, 2}) {  // of the second request, then of one that was given up
    Report(AdEvent::Closed, earned);
    Report(AdEvent::Rewarded, earned);
    Frame();
    EXPECT_EQ(Counters().RewardedAdTotalCount(), views);
    // Gives up another request, so the second pass reports for an ad already answered Failed, and
    // its two events still add one view.
    if (views == 1) giveUp();
  }
}

TEST_F(AdServiceTest, TheViewIsSavedBeforeTheAnswer) {
  // Starts non-empty, so finding it empty proves that a save ran and that no answer had arrived by
  // then.
  Results answersAtSave{AdRewardResult::None};
  const Subscription saved = SaveManager::Require().SaveCompleted.Subscribe([&] { answersAtSave = results; });
  Show();
  Hold(0.1f);
  EXPECT_TRUE(answersAtSave.empty());
  Kill();
  EXPECT_EQ(Counters().RewardedAdTodayCount(), 1);
}

TEST(AdService, RetriesAFailedInitializationAndNeverLogsTheKey) {
  // Login waits until the log capture and the failing script are in place, because the service
  // initializes during it.
  GameRig game({.logIn = false});
  Log::Capture log;
  AdRig::Script() = {.initializationError = "no network", .outcome = AdRig::Outcome::Watch};
  game.LogIn();
  EXPECT_TRUE(log.Contains("AnyThink initialization failed"));
  Results results;
  for (const char* error : {"no network", ""}) {
    AdRig::Script().initializationError = error;
    AdService::Require().ShowRewardedAd({}, [&](auto&, AdRewardResult result) { results.push_back(result); });
    game.Hold(0.1f);
  }
  EXPECT_EQ(results, (Results{AdRewardResult::NotReady, AdRewardResult::Rewarded}));
  EXPECT_FALSE(log.Contains(AdService::Require().config.appKey));
}

TEST_F(AdServiceTest, TheVideoStopsGameTimeAndTakesAllTaps) {
  Script().outcome = Outcome::AskPlayer;
  // A scale other than 1 shows that the old value comes back after the video, not a fixed one.
  Clock::SetScale(2);
  Show();
  Frame();
  const double stoppedAt = Clock::Now();
  EXPECT_FALSE(CanTap("#MapsButton"));
  Hold(4.5f);
  EXPECT_FALSE(See("#CloseVideoButton"));
  Hold(60);
  EXPECT_EQ(Clock::Now(), stoppedAt);
  Tap("#CloseVideoButton");
  Frame();
  EXPECT_EQ(results, Results{AdRewardResult::Rewarded});
  EXPECT_EQ(Clock::Scale(), 2);
}

}  // namespace
