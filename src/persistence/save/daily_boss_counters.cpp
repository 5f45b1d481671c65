#include "persistence/save/daily_boss_counters.h"

#include <algorithm>

#include "basics/refusal.h"
#include "engine/core/clock.h"
#include "engine/core/text.h"

static bool AreStringListsEqual(const DailyBossCounters::IdList& a, const DailyBossCounters::IdList& b) {
  return std::ranges::equal(a, b, EqualsIgnoreCase);
}

DailyBossCounters::IdList DailyBossCounters::SanitizeStringList(const IdList& ids) {
  IdList clean;
  for (const std::string& id : ids) {
    const auto same = [&](const std::string& other) { return EqualsIgnoreCase(other, Trim(id)); };
    if (!IsBlank(id) && std::ranges::none_of(clean, same)) clean.push_back(Trim(id));
  }
  return clean;
}

void DailyBossCounters::RefreshDailyBossChallengeState() {
  std::string today = Clock::LocalDate();
  if (record_.dailyBossChallengeDate == today) return;
  record_.dailyBossChallengeDate = std::move(today);
  record_.dailyBossChallengeAttemptsUsed = record_.dailyBossChallengeAdRefillCount = 0;
  record_.dailyBossChallengeActiveBossIds.clear();
}

bool DailyBossCounters::Changed(bool saveImmediately) const {
  if (saveImmediately) save_();
  return true;
}

// Level.

int DailyBossCounters::DailyBossChallengeLevel() const {
  return std::clamp(record_.dailyBossChallengeLevel, 1, MaxLevel);
}

bool DailyBossCounters::TryAdvanceDailyBossChallengeLevel(int maxLevel) {
  int& level = record_.dailyBossChallengeLevel;
  level = std::clamp(level, 1, std::max(maxLevel, 1));
  if (level >= maxLevel) return false;
  ++level;
  return Changed();
}

bool DailyBossCounters::SetDailyBossChallengeLevel(int level, int maxLevel, bool saveImmediately) {
  level = std::clamp(level, 1, std::max(maxLevel, 1));
  if (level == record_.dailyBossChallengeLevel && DailyBossChallengeActiveBossIds().empty()) return false;
  record_.dailyBossChallengeLevel = level;
  record_.dailyBossChallengeActiveBossIds.clear();
  return Changed(saveImmediately);
}

// Attempts.

int DailyBossCounters::GetDailyBossChallengeRemainingAttempts(const DailyBossLimits& limits) {
  const int refilled =
      SaturatingMultiply(std::max(limits.attemptsPerAdRefill, 0), GetDailyBossChallengeAdRefillCount());
  const int granted = SaturatingAdd(std::max(limits.baseAttemptsPerDay, 0), refilled);
  return std::max(granted - record_.dailyBossChallengeAttemptsUsed, 0);
}

bool DailyBossCounters::CanConsumeDailyBossChallengeAttempt(const DailyBossLimits& limits,
                                                            std::string& reason) {
  reason.clear();
  if (GetDailyBossChallengeRemainingAttempts(limits) > 0) return true;
  const bool canRefill = GetDailyBossChallengeRemainingAdRefills(limits) > 0;
  return Refuse(reason, canRefill ? "今日挑战次数已用尽，可观看广告补充次数。" : "今日挑战次数已全部用尽。");
}

bool DailyBossCounters::TryConsumeDailyBossChallengeAttempt(const DailyBossLimits& limits,
                                                            std::string& reason) {
  if (!CanConsumeDailyBossChallengeAttempt(limits, reason)) return false;
  ++record_.dailyBossChallengeAttemptsUsed;
  return Changed();
}

bool DailyBossCounters::TryRefundDailyBossChallengeAttempt() {
  RefreshDailyBossChallengeState();
  if (record_.dailyBossChallengeAttemptsUsed <= 0) return false;
  --record_.dailyBossChallengeAttemptsUsed;
  return Changed();
}

// Refills.

int DailyBossCounters::GetDailyBossChallengeAdRefillCount() {
  RefreshDailyBossChallengeState();
  return record_.dailyBossChallengeAdRefillCount;
}

int DailyBossCounters::GetDailyBossChallengeRemainingAdRefills(const DailyBossLimits& limits) {
  return std::max(std::max(limits.maxAdRefillsPerDay, 0) - GetDailyBossChallengeAdRefillCount(), 0);
}

bool DailyBossCounters::CanClaimDailyBossChallengeAdRefill(const DailyBossLimits& limits,
                                                           std::string& reason) {
  RefreshDailyBossChallengeState();
  reason.clear();
  if (limits.attemptsPerAdRefill <= 0) return Refuse(reason, "未配置额外挑战次数。");
  if (GetDailyBossChallengeRemainingAttempts(limits) > 0) return Refuse(reason, "当前仍有可用挑战次数。");
  return GetDailyBossChallengeRemainingAdRefills(limits) > 0 || Refuse(reason, "今日额外挑战次数已用尽。");
}

bool DailyBossCounters::TryClaimDailyBossChallengeAdRefill(const DailyBossLimits& limits,
                                                           std::string& reason) {
  if (!CanClaimDailyBossChallengeAdRefill(limits, reason)) return false;
  ++record_.dailyBossChallengeAdRefillCount;
  return Changed();
}

// Id lists.

bool DailyBossCounters::EnsureDailyBossChallengeSnapshot(const IdList& prerequisiteQuestIds,
                                                         const IdList& bossPoolSnapshotIds,
                                                         bool saveImmediately) {
  RefreshDailyBossChallengeState();
  const bool stored =
      !DailyBossChallengePrerequisiteQuestIds().empty() && !DailyBossChallengeBossPoolSnapshotIds().empty();
  return !stored &&
         UpdateDailyBossChallengeSnapshot(prerequisiteQuestIds, bossPoolSnapshotIds, false, saveImmediately);
}

bool DailyBossCounters::UpdateDailyBossChallengeSnapshot(const IdList& prerequisiteQuestIds,
                                                         const IdList& bossPoolSnapshotIds,
                                                         bool clearActiveBossIds, bool saveImmediately) {
  RefreshDailyBossChallengeState();
  IdList quests = SanitizeStringList(prerequisiteQuestIds), bosses = SanitizeStringList(bossPoolSnapshotIds);
  if (quests.empty() || bosses.empty()) return false;
  if (AreStringListsEqual(quests, DailyBossChallengePrerequisiteQuestIds()) &&
      AreStringListsEqual(bosses, DailyBossChallengeBossPoolSnapshotIds()))
    return false;
  record_.dailyBossChallengePrerequisiteQuestIds = std::move(quests);
  record_.dailyBossChallengeBossPoolSnapshotIds = std::move(bosses);
  if (clearActiveBossIds) record_.dailyBossChallengeActiveBossIds.clear();
  return Changed(saveImmediately);
}

bool DailyBossCounters::SetDailyBossChallengeActiveBossIds(const IdList& bossIds, bool saveImmediately) {
  RefreshDailyBossChallengeState();
  IdList bosses = SanitizeStringList(bossIds);
  if (AreStringListsEqual(bosses, DailyBossChallengeActiveBossIds())) return false;
  record_.dailyBossChallengeActiveBossIds = std::move(bosses);
  return Changed(saveImmediately);
}
