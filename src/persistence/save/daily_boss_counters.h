#pragma once
#include <functional>
#include <string>
#include <vector>

#include "basics/daily_boss_record.h"
#include "persistence/save/save_data.h"

// Keeps the daily boss challenge's fields of the progress record. The first attempt, refill or id list
// operation of a new day resets the day's counters.
class DailyBossCounters : public IDailyBossRecord {
 public:
  using IdList = std::vector<std::string>;

  DailyBossCounters(GameProgressSaveData& record, std::function<void()> save)
      : record_(record), save_(std::move(save)) {}
  using IDailyBossRecord::Provide;

  int DailyBossChallengeLevel() const override;
  bool TryAdvanceDailyBossChallengeLevel(int maxLevel) override;
  bool SetDailyBossChallengeLevel(int level, int maxLevel, bool saveImmediately);  // clears the active bosses

  int GetDailyBossChallengeRemainingAttempts(const DailyBossLimits& limits) override;
  bool CanConsumeDailyBossChallengeAttempt(const DailyBossLimits& limits, std::string& reason);
  bool TryConsumeDailyBossChallengeAttempt(const DailyBossLimits& limits, std::string& reason) override;
  bool TryRefundDailyBossChallengeAttempt() override;

  int GetDailyBossChallengeAdRefillCount() override;
  int GetDailyBossChallengeRemainingAdRefills(const DailyBossLimits& limits) override;
  bool CanClaimDailyBossChallengeAdRefill(const DailyBossLimits& limits, std::string& reason) override;
  bool TryClaimDailyBossChallengeAdRefill(const DailyBossLimits& limits, std::string& reason) override;

  // The id lists. The setters return whether something changed; a snapshot needs ids in both lists.
  const IdList& DailyBossChallengePrerequisiteQuestIds() const {
    return record_.dailyBossChallengePrerequisiteQuestIds;
  }
  const IdList& DailyBossChallengeBossPoolSnapshotIds() const {
    return record_.dailyBossChallengeBossPoolSnapshotIds;
  }
  const IdList& DailyBossChallengeActiveBossIds() const { return record_.dailyBossChallengeActiveBossIds; }
  bool EnsureDailyBossChallengeSnapshot(const IdList& prerequisiteQuestIds, const IdList& bossPoolSnapshotIds,
                                        bool saveImmediately);  // keeps a stored one
  bool UpdateDailyBossChallengeSnapshot(const IdList& prerequisiteQuestIds, const IdList& bossPoolSnapshotIds,
                                        bool clearActiveBossIds, bool saveImmediately);
  bool SetDailyBossChallengeActiveBossIds(const IdList& bossIds, bool saveImmediately);
  bool ClearDailyBossChallengeActiveBossIds(bool saveImmediately) override {
    return SetDailyBossChallengeActiveBossIds({}, saveImmediately);
  }

  // Trims the ids and drops blanks and repeats, ignoring case.
  static IdList SanitizeStringList(const IdList& ids);

 private:
  void RefreshDailyBossChallengeState();
  bool Changed(bool saveImmediately = true) const;  // always true

  GameProgressSaveData& record_;  // a load has clamped its counts and sanitized its lists
  std::function<void()> save_;
};
