#pragma once
#include <functional>
#include <string>
#include <vector>

#include "basics/daily_boss_record.h"

struct GameProgressSaveData;

// Counts the daily boss challenge's attempts and keeps its level and bosses. The first attempt, refill or id
// list operation of a new day resets the day's counters.
class DailyBossCounters : public IDailyBossRecord {
 public:
  using IdList = std::vector<std::string>;

  explicit DailyBossCounters(std::function<void()> save) : save_(std::move(save)) {}
  using IDailyBossRecord::Provide;
  void Restore(const GameProgressSaveData& saved);  // clamps every value
  void Capture(GameProgressSaveData& saved) const;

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
  void GrantDailyBossChallengeAdRefill() override;

  // The id lists. The setters return whether something changed; a snapshot needs ids in both lists.
  const IdList& DailyBossChallengePrerequisiteQuestIds() const { return prerequisiteQuestIds_; }
  const IdList& DailyBossChallengeBossPoolSnapshotIds() const { return bossPoolIds_; }
  const IdList& DailyBossChallengeActiveBossIds() const { return day_.activeBossIds; }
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
  struct Day {
    std::string date;
    int attemptsUsed = 0, adRefills = 0;
    IdList activeBossIds;
  };
  void RefreshDailyBossChallengeState();
  bool Changed(bool saveImmediately = true) const;  // always true

  std::function<void()> save_;
  Day day_;
  int level_ = 1;
  IdList prerequisiteQuestIds_, bossPoolIds_;
};
