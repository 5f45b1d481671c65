/*
 * Runs the daily boss counters on a fixed wall clock and counts their saves through the callback
 * they are built with. The tests cover attempts and ad refills over a change of day, the rising
 * level and the stored snapshot of quests and bosses; an accepted change is expected to save once
 * and a refusal not at all.
 */
#include "persistence/save/daily_boss_counters.h"

#include <gtest/gtest.h>

#include "engine/core/clock.h"
#include "persistence/save/save_data.h"

namespace {

struct DailyBossCountersTest : testing::Test {
  using Ids = DailyBossCounters::IdList;
  DailyBossCountersTest() { Clock::SetWall(std::chrono::sys_days{std::chrono::year{2031} / 4 / 9}); }
  ~DailyBossCountersTest() override { Clock::Reset(); }

  int saves = 0;
  DailyBossCounters counters{[this] { ++saves; }};
  DailyBossLimits limits{.baseAttemptsPerDay = 1, .attemptsPerAdRefill = 2, .maxAdRefillsPerDay = 1};
  std::string reason;
};

TEST_F(DailyBossCountersTest, AttemptsAndRefillsAlternateUntilTheNextDay) {
  const auto fight = [this] { return counters.TryConsumeDailyBossChallengeAttempt(limits, reason); };
  const auto refill = [this] {
    const bool allowed = counters.CanClaimDailyBossChallengeAdRefill(limits, reason);
    if (allowed) counters.GrantDailyBossChallengeAdRefill();
    return allowed;
  };
  // One base attempt and one refill of 2 give three fights a day. A refill is refused while an
  // attempt is left, and again once the single refill is spent.
  const std::pair<std::function<bool()>, std::string> steps[] = {
      {refill, "当前仍有可用挑战次数。"},
      {fight, ""},
      {fight, "今日挑战次数已用尽，可观看广告补充次数。"},
      {refill, ""},
      {fight, ""},
      {fight, ""},
      {fight, "今日挑战次数已全部用尽。"},
      {refill, "今日额外挑战次数已用尽。"}};
  for (int day = 0; day < 2; ++day) {
    for (const auto& [step, refusal] : steps) {
      const int before = saves;
      EXPECT_EQ(step(), refusal.empty());
      EXPECT_EQ(reason, refusal);
      EXPECT_EQ(saves - before, refusal.empty());
    }
    counters.SetDailyBossChallengeActiveBossIds({"boss"}, false);
    Clock::SetWall(Clock::Wall() + std::chrono::hours(24));
    // Yesterday's attempt can't be returned on the new day, and the active bosses are gone too.
    EXPECT_FALSE(counters.TryRefundDailyBossChallengeAttempt());
    EXPECT_EQ(counters.DailyBossChallengeActiveBossIds(), Ids());
  }
  counters.TryConsumeDailyBossChallengeAttempt(limits, reason);
  EXPECT_TRUE(counters.TryRefundDailyBossChallengeAttempt());
  EXPECT_EQ(counters.GetDailyBossChallengeRemainingAttempts(limits), 1);
}

TEST_F(DailyBossCountersTest, TheLevelRisesToItsMaximumAndSavesOnlyWhenItRose) {
  for (const auto& [from, to, saved] : {std::tuple{0, 2, 1}, {29, 30, 1}, {30, 30, 0}, {99, 30, 0}}) {
    counters.Restore({.dailyBossChallengeLevel = from});
    // Cleared after Restore so that just the advance is counted. A stored 99 ends at the maximum
    // of 30 without counting as a rise.
    saves = 0;
    EXPECT_EQ(counters.TryAdvanceDailyBossChallengeLevel(30), saved == 1) << from;
    EXPECT_EQ(std::pair(counters.DailyBossChallengeLevel(), saves), std::pair(to, saved));
  }
}

TEST_F(DailyBossCountersTest, SnapshotsAreCleanedAndReplacedOnlyWhenTheyDiffer) {
  EXPECT_FALSE(counters.EnsureDailyBossChallengeSnapshot({" "}, {"x"}, true));
  // Blank ids are dropped, the others trimmed, and "a" repeats "A" because case is ignored: A and
  // B remain.
  EXPECT_TRUE(counters.EnsureDailyBossChallengeSnapshot({"", "A", "a", " B "}, {"x"}, true));
  EXPECT_FALSE(counters.EnsureDailyBossChallengeSnapshot({"C"}, {"y"}, true));
  // The same ids in another case are no difference, so nothing is replaced or saved.
  EXPECT_FALSE(counters.UpdateDailyBossChallengeSnapshot({"a", "b"}, {"X"}, true, true));
  EXPECT_EQ(counters.DailyBossChallengePrerequisiteQuestIds(), (Ids{"A", "B"}));
  EXPECT_EQ(saves, 1);
  counters.SetDailyBossChallengeActiveBossIds({"x"}, false);
  EXPECT_TRUE(counters.UpdateDailyBossChallengeSnapshot({"a", "b"}, {"y"}, true, false));
  EXPECT_EQ(counters.DailyBossChallengeActiveBossIds(), Ids());
}

}  // namespace
