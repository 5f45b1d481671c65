/*
 * Tests the countdown of a map's time limit against a simulated clock. Initialising takes the
 * limit from the land, extended by any collection bonus, and shows the panel; each update then
 * subtracts elapsed time unless the run is paused or resolving its result. Reaching zero, by
 * waiting or by adjustment, calls the expiry callback once. A limit of zero means that no
 * countdown runs.
 */
#include <gtest/gtest.h>

#include "engine/core/clock.h"
#include "items/exploration_bonuses.h"
#include "map/lands.h"
#include "map/map_countdown.h"
#include "map/map_services.h"

namespace {

struct Panel : IMapCountdownPanel {
  Panel() { Provide(); }
  void SetVisible(bool now) override { visible = now; }
  void SetCountdown(std::string_view, int totalSeconds, Color, Color, bool isDanger) override {
    seconds = totalSeconds;
    danger = isDanger;
  }
  bool visible = false, danger = false;
  int seconds = -1;
};

class MapCountdownTest : public ::testing::Test {
 protected:
  MapCountdownTest() { land.timeLimitSeconds = 90; }
  // The clock is global, so time advanced here would otherwise leak into later tests.
  ~MapCountdownTest() override { Clock::Reset(); }
  void Pass(float seconds) {
    Clock::Advance(seconds);
    countdown.HandleMapCountdownUpdate();
    Clock::EndFrame();
  }

  MapDefinitionSO land = Land("a-b");
  MapRun run = RunOn(land);
  MapSettings settings;
  Panel panel;
  int expired = 0;
  // Holds on to the run and settings declared above, so it must come after them.
  MapCountdown countdown{run, settings, [this] { ++expired; }};
};

TEST_F(MapCountdownTest, ShowsWholeSecondsAndWarnsInTheLastMinute) {
  countdown.InitializeMapCountdown();
  EXPECT_TRUE(panel.visible);
  struct {
    float remaining;
    int shown;
    bool danger;
  } cases[] = {{90, 90, false}, {60.4f, 61, false}, {60, 60, true}, {0.2f, 1, true}};
  for (const auto& c : cases) {
    float applied;
    // The adjustment is the difference to the wanted value: from 90 to 60.4 it is -29.6.
    countdown.TryAdjustRemainingTimeSeconds(c.remaining - run.remainingTimeSeconds, applied);
    // Seconds are rounded up, so 60.4 shows 61 and 0.2 still shows 1, while the warning begins at
    // exactly 60.
    EXPECT_EQ(panel.seconds, c.shown) << c.remaining;
    EXPECT_EQ(panel.danger, c.danger) << c.remaining;
  }
}

TEST_F(MapCountdownTest, ExpiresOnceAndStopsWhilePaused) {
  countdown.InitializeMapCountdown();
  run.isPaused = true;
  // Longer than the whole 90-second limit, so a pause that let time run would expire at once.
  Pass(100);
  run.isPaused = false;
  run.isResolvingResult = true;
  Pass(100);
  run.isResolvingResult = false;
  Pass(89.5f);
  EXPECT_EQ(expired, 0);
  Pass(1);
  // The first of these two updates crosses zero, and the second must not report it again.
  Pass(1);
  EXPECT_EQ(expired, 1);
  EXPECT_TRUE(run.timeExpired);
  EXPECT_TRUE(panel.visible);
  EXPECT_EQ(panel.seconds, 0);

  // Starts at 1 to show that a refused adjustment writes 0.
  float applied = 1;
  EXPECT_FALSE(countdown.TryAdjustRemainingTimeSeconds(30, applied));
  EXPECT_EQ(applied, 0);
  countdown.InitializeMapCountdown();
  EXPECT_EQ(run.remainingTimeSeconds, 90);
  EXPECT_FALSE(run.timeExpired);
}

TEST_F(MapCountdownTest, RemainingTimeCanBeAdjusted) {
  countdown.InitializeMapCountdown();
  float applied;
  // Added time isn't capped at the limit: 90 + 600 = 690.
  EXPECT_TRUE(countdown.TryAdjustRemainingTimeSeconds(600, applied));
  EXPECT_EQ(run.remainingTimeSeconds, 690);
  EXPECT_FALSE(countdown.TryAdjustRemainingTimeSeconds(0, applied));
  // A cut stops at zero, so only -690 is applied, and expiry follows without waiting for an
  // update.
  EXPECT_TRUE(countdown.TryAdjustRemainingTimeSeconds(-1000, applied));
  EXPECT_EQ(applied, -690);
  EXPECT_EQ(expired, 1);
}

TEST_F(MapCountdownTest, CollectionBonusExtendsOnlyExistingLimits) {
  struct Collection : IExplorationBonuses {
    Collection() { Provide(); }
    const ExplorationBonuses& Values() const override { return values; }
    ExplorationBonuses values{.mapExplorationTimePercent = 0.5f};
  } collection;
  land.timeLimitSeconds = 600;
  // 600 seconds plus 50 percent.
  EXPECT_EQ(countdown.GetEffectiveMapTimeLimitSeconds(), 900);

  // A bonus can't turn an unlimited map into a limited one.
  land.timeLimitSeconds = 0;
  countdown.InitializeMapCountdown();
  EXPECT_FALSE(panel.visible);
  Pass(10);
  float applied;
  EXPECT_FALSE(countdown.TryAdjustRemainingTimeSeconds(30, applied));
  EXPECT_EQ(expired, 0);
}

}  // namespace
