#pragma once
#include <string>

#include "engine/core/service.h"
#include "engine/data/fields.h"

// How often the daily boss may be fought. Negative values count as 0.
struct DailyBossLimits {
  int baseAttemptsPerDay = 2, attemptsPerAdRefill = 3, maxAdRefillsPerDay = 3;

  FIELDS(baseAttemptsPerDay, attemptsPerAdRefill, maxAdRefillsPerDay)
};

// The saved state of the daily boss challenge. Attempts and refills restart each local day; the level stays.
// Every Try… that succeeds saves the game, and so does a refill.
class IDailyBossRecord : public Service<IDailyBossRecord> {
 public:
  static constexpr int MaxLevel = 30;

  virtual ~IDailyBossRecord() = default;
  virtual int DailyBossChallengeLevel() const = 0;  // 1 to MaxLevel
  virtual bool TryAdvanceDailyBossChallengeLevel(int maxLevel) = 0;
  virtual bool ClearDailyBossChallengeActiveBossIds(bool saveImmediately) = 0;

  virtual int GetDailyBossChallengeRemainingAttempts(const DailyBossLimits& limits) = 0;
  virtual bool TryConsumeDailyBossChallengeAttempt(const DailyBossLimits& limits, std::string& reason) = 0;
  virtual bool TryRefundDailyBossChallengeAttempt() = 0;

  // A refill can be claimed only when no attempt is left. That is checked before its ad; the watched ad pays
  // even if a new day has begun.
  virtual int GetDailyBossChallengeAdRefillCount() = 0;
  virtual int GetDailyBossChallengeRemainingAdRefills(const DailyBossLimits& limits) = 0;
  virtual bool CanClaimDailyBossChallengeAdRefill(const DailyBossLimits& limits, std::string& reason) = 0;
  virtual void GrantDailyBossChallengeAdRefill() = 0;
};
