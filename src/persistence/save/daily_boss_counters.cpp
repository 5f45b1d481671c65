/*
 * Tracks the daily boss challenge: its level, the day's attempts and ad refills, and the id lists
 * it works with. Attempts, refills and active bosses live in day_, which
 * RefreshDailyBossChallengeState replaces when the local date changes; the level and both snapshot
 * lists stay. Methods that count attempts or refills therefore refresh first, directly or through
 * a getter. Setters compare cleaned input with the stored state and go through Changed when
 * something differs, which saves if asked and returns true.
 */
#include "persistence/save/daily_boss_counters.h"

#include <algorithm>

#include "basics/refusal.h"
#include "engine/core/clock.h"
#include "engine/core/text.h"
#include "persistence/save/save_data.h"

static bool AreStringListsEqual(const DailyBossCounters::IdList& a, const DailyBossCounters::IdList& b) {
  // Case is ignored but order is not: the same ids in another order count as a change.
  return std::ranges::equal(a, b, EqualsIgnoreCase);
}

DailyBossCounters::IdList DailyBossCounters::SanitizeStringList(const IdList& ids) {
  // Keeps the order and the first spelling: "A", " a ", "" and "B" become "A" and "B".
  IdList clean;
  for (const std::string& id : ids) {
    const auto same = [&](const std::string& other) { return EqualsIgnoreCase(other, Trim(id)); };
    if (!IsBlank(id) && std::ranges::none_of(clean, same)) clean.push_back(Trim(id));
  }
  return clean;
}

void DailyBossCounters::Restore(const GameProgressSaveData& saved) {
  // A past date is restored as it is; the first refresh then drops the attempts, refills and
  // bosses together.
  day_ = {saved.dailyBossChallengeDate, std::max(saved.dailyBossChallengeAttemptsUsed, 0),
          std::max(saved.dailyBossChallengeAdRefillCount, 0),
          SanitizeStringList(saved.dailyBossChallengeActiveBossIds)};
  // A saved level of 0 becomes 1.
  level_ = std::clamp(saved.dailyBossChallengeLevel, 1, MaxLevel);
  prerequisiteQuestIds_ = SanitizeStringList(saved.dailyBossChallengePrerequisiteQuestIds);
  bossPoolIds_ = SanitizeStringList(saved.dailyBossChallengeBossPoolSnapshotIds);
}

void DailyBossCounters::Capture(GameProgressSaveData& saved) const {
  // Written without a refresh: an ended day is saved under its own date, so it is still recognised
  // as old after loading.
  saved.dailyBossChallengeDate = day_.date;
  saved.dailyBossChallengeAttemptsUsed = day_.attemptsUsed;
  saved.dailyBossChallengeAdRefillCount = day_.adRefills;
  saved.dailyBossChallengeActiveBossIds = day_.activeBossIds;
  saved.dailyBossChallengeLevel = level_;
  saved.dailyBossChallengePrerequisiteQuestIds = prerequisiteQuestIds_;
  saved.dailyBossChallengeBossPoolSnapshotIds = bossPoolIds_;
}

void DailyBossCounters::RefreshDailyBossChallengeState() {
  std::string today = Clock::LocalDate();
  // Only the date is given, so the other members return to their initial values.
  if (day_.date != today) day_ = {std::move(today)};
}

bool DailyBossCounters::Changed(bool saveImmediately) const {
  if (saveImmediately) save_();
  return true;
}

// Level.

int DailyBossCounters::DailyBossChallengeLevel() const { return std::clamp(level_, 1, MaxLevel); }

bool DailyBossCounters::TryAdvanceDailyBossChallengeLevel(int maxLevel) {
  // std::clamp requires a lower bound that is not above the upper one, hence the maximum of at
  // least 1.
  level_ = std::clamp(level_, 1, std::max(maxLevel, 1));
  if (level_ >= maxLevel) return false;
  ++level_;
  return Changed();
}

bool DailyBossCounters::SetDailyBossChallengeLevel(int level, int maxLevel, bool saveImmediately) {
  level = std::clamp(level, 1, std::max(maxLevel, 1));
  // An unchanged level still counts as a change while bosses are active, because setting a level
  // discards them.
  if (level == level_ && DailyBossChallengeActiveBossIds().empty()) return false;
  level_ = level;
  day_.activeBossIds.clear();
  return Changed(saveImmediately);
}

// Attempts.

int DailyBossCounters::GetDailyBossChallengeRemainingAttempts(const DailyBossLimits& limits) {
  // The getter refreshes the day, so it has to run before attemptsUsed is read. With 3 base
  // attempts, 2 per refill, 1 refill and 4 used, 3 + 2 - 4 leaves 1.
  const int refilled =
      SaturatingMultiply(std::max(limits.attemptsPerAdRefill, 0), GetDailyBossChallengeAdRefillCount());
  const int granted = SaturatingAdd(std::max(limits.baseAttemptsPerDay, 0), refilled);
  // Limits can be lower than when the attempts were used; the result then stops at 0.
  return std::max(granted - day_.attemptsUsed, 0);
}

bool DailyBossCounters::CanConsumeDailyBossChallengeAttempt(const DailyBossLimits& limits,
                                                            std::string& reason) {
  reason.clear();
  if (GetDailyBossChallengeRemainingAttempts(limits) > 0) return true;
  // Decides only the wording: whether watching an ad could still help today.
  const bool canRefill = GetDailyBossChallengeRemainingAdRefills(limits) > 0;
  return Refuse(reason, canRefill ? "今日挑战次数已用尽，可观看广告补充次数。" : "今日挑战次数已全部用尽。");
}

bool DailyBossCounters::TryConsumeDailyBossChallengeAttempt(const DailyBossLimits& limits,
                                                            std::string& reason) {
  if (!CanConsumeDailyBossChallengeAttempt(limits, reason)) return false;
  // The check has already refreshed the day, so the attempt counts for the current date.
  ++day_.attemptsUsed;
  return Changed();
}

bool DailyBossCounters::TryRefundDailyBossChallengeAttempt() {
  RefreshDailyBossChallengeState();
  // After a date change the count is 0, so an attempt begun yesterday does not add one to today.
  if (day_.attemptsUsed <= 0) return false;
  --day_.attemptsUsed;
  return Changed();
}

// Refills.

int DailyBossCounters::GetDailyBossChallengeAdRefillCount() {
  RefreshDailyBossChallengeState();
  return day_.adRefills;
}

int DailyBossCounters::GetDailyBossChallengeRemainingAdRefills(const DailyBossLimits& limits) {
  // A limit of 1 with 2 refills already taken gives 0, not -1.
  return std::max(std::max(limits.maxAdRefillsPerDay, 0) - GetDailyBossChallengeAdRefillCount(), 0);
}

bool DailyBossCounters::CanClaimDailyBossChallengeAdRefill(const DailyBossLimits& limits,
                                                           std::string& reason) {
  RefreshDailyBossChallengeState();
  reason.clear();
  if (limits.attemptsPerAdRefill <= 0) return Refuse(reason, "未配置额外挑战次数。");
  // Refills cannot be stacked: the next one is offered only when no attempt is left.
  if (GetDailyBossChallengeRemainingAttempts(limits) > 0) return Refuse(reason, "当前仍有可用挑战次数。");
  return GetDailyBossChallengeRemainingAdRefills(limits) > 0 || Refuse(reason, "今日额外挑战次数已用尽。");
}

void DailyBossCounters::GrantDailyBossChallengeAdRefill() {
  RefreshDailyBossChallengeState();
  // Raises only the refill count, which GetDailyBossChallengeRemainingAttempts turns into
  // attempts. The limits are left to CanClaimDailyBossChallengeAdRefill.
  ++day_.adRefills;
  save_();
}

// Id lists.

bool DailyBossCounters::EnsureDailyBossChallengeSnapshot(const IdList& prerequisiteQuestIds,
                                                         const IdList& bossPoolSnapshotIds,
                                                         bool saveImmediately) {
  RefreshDailyBossChallengeState();
  const bool stored =
      !DailyBossChallengePrerequisiteQuestIds().empty() && !DailyBossChallengeBossPoolSnapshotIds().empty();
  // A complete snapshot is kept even if the given lists differ; only a missing list leads to an
  // update, which leaves the active bosses alone.
  return !stored &&
         UpdateDailyBossChallengeSnapshot(prerequisiteQuestIds, bossPoolSnapshotIds, false, saveImmediately);
}

bool DailyBossCounters::UpdateDailyBossChallengeSnapshot(const IdList& prerequisiteQuestIds,
                                                         const IdList& bossPoolSnapshotIds,
                                                         bool clearActiveBossIds, bool saveImmediately) {
  RefreshDailyBossChallengeState();
  IdList quests = SanitizeStringList(prerequisiteQuestIds), bosses = SanitizeStringList(bossPoolSnapshotIds);
  // Both lists are required, since EnsureDailyBossChallengeSnapshot takes an empty one as not
  // stored.
  if (quests.empty() || bosses.empty()) return false;
  if (AreStringListsEqual(quests, DailyBossChallengePrerequisiteQuestIds()) &&
      AreStringListsEqual(bosses, DailyBossChallengeBossPoolSnapshotIds()))
    return false;
  prerequisiteQuestIds_ = std::move(quests);
  bossPoolIds_ = std::move(bosses);
  if (clearActiveBossIds) day_.activeBossIds.clear();
  return Changed(saveImmediately);
}

bool DailyBossCounters::SetDailyBossChallengeActiveBossIds(const IdList& bossIds, bool saveImmediately) {
  RefreshDailyBossChallengeState();
  IdList bosses = SanitizeStringList(bossIds);
  // An empty list is valid here and clears the active bosses, unless there are none already.
  if (AreStringListsEqual(bosses, DailyBossChallengeActiveBossIds())) return false;
  day_.activeBossIds = std::move(bosses);
  return Changed(saveImmediately);
}
