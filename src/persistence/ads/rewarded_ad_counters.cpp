/*
 * Keeps the ad view counts and the rewards earned with them, and moves both to and from
 * GameProgressSaveData. Readers go through Today, which yields an empty day when the stored date
 * is not the current one and changes nothing; writers go through BeginToday, which stores that day
 * before they change it. A claim checks with its CanClaim method, grants, sets its bit in the
 * day's mask and then calls save_. The total, the map bonus and the shared offer's claim time lie
 * outside Day and so outlast midnight.
 */
#include "persistence/ads/rewarded_ad_counters.h"

#include <fmt/format.h>

#include <algorithm>

#include "basics/refusal.h"
#include "engine/core/clock.h"
#include "engine/core/text.h"
#include "inventory/inventory_manager.h"
#include "persistence/ads/reward_items.h"
#include "persistence/save/save_data.h"

namespace {

constexpr int RewardedAdDailyRewardMapExpEntriesPerClaim = 5;
constexpr float RewardedAdDailyRewardMapExpPercentPerClaim = 1;
// The index is the slot minus 1, so the order ties slots to items: slot 1 gives St_015, slot 2
// gives St_004.
constexpr std::array<const char*, 2> RewardedAdDailyItemRewardIds{"St_015", "St_004"};
constexpr int RewardedAdDailyItemRewardCount = 2;
constexpr const char* MapWithoutExpBonus = "tutorial_intro";

bool IsDailyItemSlot(int slot) { return slot >= 1 && slot <= int(RewardedAdDailyItemRewardIds.size()); }

}  // namespace

void RewardedAdCounters::Restore(const GameProgressSaveData& saved) {
  // The date is taken as saved. If it is not today's, Today ignores the counts restored with it.
  day_ = {saved.rewardedAdCountDate, std::max(saved.rewardedAdTodayCount, 0),
          std::max(saved.rewardedAdDailyRewardClaimMask, 0), std::max(saved.rewardedAdDailyItemClaimMask, 0)};
  totalViews_ = std::max(saved.rewardedAdTotalCount, 0);
  bonusMapEntries_ = std::max(saved.rewardedAdMapExpBonusRemainingMapEntries, 0);
  bonusPercent_ = std::max(saved.rewardedAdMapExpBonusPercent, 0.0f);
  sharedOfferClaimTime_ = std::max<int64_t>(saved.rewardedAdSharedOfferLastClaimUnixTime, 0);
}

void RewardedAdCounters::Capture(GameProgressSaveData& saved) const {
  // Written instead of day_, so that a save made after midnight but before the next view carries
  // the new date with zero views and no claims.
  const Day today = Today();
  saved.rewardedAdCountDate = today.date;
  saved.rewardedAdTodayCount = today.views;
  saved.rewardedAdDailyRewardClaimMask = today.claimedTiers;
  saved.rewardedAdDailyItemClaimMask = today.claimedItems;
  saved.rewardedAdTotalCount = totalViews_;
  saved.rewardedAdMapExpBonusRemainingMapEntries = bonusMapEntries_;
  saved.rewardedAdMapExpBonusPercent = bonusPercent_;
  saved.rewardedAdSharedOfferLastClaimUnixTime = sharedOfferClaimTime_;
}

RewardedAdCounters::Day RewardedAdCounters::Today() const {
  const std::string date = Clock::LocalDate();
  // Day{date} leaves the views and both masks at 0. The old day stays in day_ until BeginToday
  // overwrites it.
  return day_.date == date ? day_ : Day{date};
}

void RewardedAdCounters::RecordRewardedAdViewed(bool saveImmediately) {
  // Today returns a copy, on which the increment would be lost; BeginToday refers to day_ itself.
  Day& today = BeginToday();
  today.views = SaturatingAdd(today.views, 1);
  totalViews_ = SaturatingAdd(totalViews_, 1);
  if (saveImmediately) save_();
}

void RewardedAdCounters::RecordRewardedAdSharedOfferClaim(bool saveImmediately) {
  // The cooldown of the shared offers is counted from this time.
  sharedOfferClaimTime_ = Clock::UnixSeconds();
  if (saveImmediately) save_();
}

// Tiers.

int RewardedAdCounters::GetRewardedAdDailyRewardMask(int requiredAds) {
  const auto tier = std::ranges::find(TierThresholds, requiredAds);
  // The bit is the tier's index: 3 ads give 1, 5 give 2 and 10 give 4. Saves hold these bits, so
  // reordering TierThresholds would reassign claims already stored.
  return tier == TierThresholds.end() ? 0 : 1 << (tier - TierThresholds.begin());
}

bool RewardedAdCounters::IsRewardedAdDailyRewardClaimed(int requiredAds) const {
  return (Today().claimedTiers & GetRewardedAdDailyRewardMask(requiredAds)) != 0;
}

bool RewardedAdCounters::CanClaimRewardedAdDailyReward(int requiredAds, std::string& reason) const {
  reason.clear();
  // Must come before the claimed test: mask 0 never reads as claimed, so an unknown tier such as 4
  // would pass once there are 4 views.
  if (GetRewardedAdDailyRewardMask(requiredAds) == 0) return Refuse(reason, "无效的广告奖励档位");
  // Views are compared, not spent: at 5 views the tiers 3 and 5 can both be claimed.
  if (RewardedAdTodayCount() < requiredAds) return Refuse(reason, "今日广告次数不足");
  if (IsRewardedAdDailyRewardClaimed(requiredAds)) return Refuse(reason, "该档广告奖励今日已领取");
  return requiredAds != RewardedAdDailyRewardThresholdCollectible ||
         CanGrantRandomUncollectedCollectibleReward(reason);
}

bool RewardedAdCounters::TryClaimRewardedAdDailyReward(int requiredAds, std::string& summary,
                                                       std::string& reason) {
  summary.clear();
  if (!CanClaimRewardedAdDailyReward(requiredAds, reason)) return false;
  if (requiredAds == RewardedAdDailyRewardThresholdCollectible) {
    summary = GrantRandomUncollectedCollectibleReward();
  } else {
    // Entries add up while the percent keeps its maximum: claiming the tiers 3 and 5 from zero
    // gives 10 entries at 1, not 5 entries at 2.
    bonusMapEntries_ = SaturatingAdd(bonusMapEntries_, RewardedAdDailyRewardMapExpEntriesPerClaim);
    bonusPercent_ = std::max(bonusPercent_, RewardedAdDailyRewardMapExpPercentPerClaim);
    summary = fmt::format("获得{}次地图经验加成", RewardedAdDailyRewardMapExpEntriesPerClaim);
  }
  // Set after the grant and before save_, so that one save holds both.
  BeginToday().claimedTiers |= GetRewardedAdDailyRewardMask(requiredAds);
  save_();
  return true;
}

bool RewardedAdCounters::TryConsumeRewardedAdMapExpBonusForMap(std::string_view mapId, float& bonusPercent) {
  bonusPercent = 0;
  // Neither a blank id nor the intro map uses up an entry.
  if (IsBlank(mapId) || EqualsIgnoreCase(mapId, MapWithoutExpBonus)) return false;
  if (bonusMapEntries_ <= 0 || bonusPercent_ <= 0) return false;
  // The percent stays when the entries reach 0; the test above then withholds it until another
  // claim adds entries.
  --bonusMapEntries_;
  bonusPercent = bonusPercent_;
  return true;
}

// Daily items.

int RewardedAdCounters::GetRewardedAdDailyItemRewardMask(int rewardSlot) {
  // Slots count from 1 and bits from 0: slot 1 has mask 1, slot 2 has mask 2.
  return IsDailyItemSlot(rewardSlot) ? 1 << (rewardSlot - 1) : 0;
}

std::string RewardedAdCounters::GetRewardedAdDailyItemRewardItemId(int rewardSlot) {
  return IsDailyItemSlot(rewardSlot) ? RewardedAdDailyItemRewardIds[size_t(rewardSlot - 1)] : "";
}

int RewardedAdCounters::GetRewardedAdDailyItemRewardCount(int rewardSlot) {
  return IsDailyItemSlot(rewardSlot) ? RewardedAdDailyItemRewardCount : 0;
}

bool RewardedAdCounters::IsRewardedAdDailyItemRewardClaimed(int rewardSlot) const {
  return (Today().claimedItems & GetRewardedAdDailyItemRewardMask(rewardSlot)) != 0;
}

bool RewardedAdCounters::CanClaimRewardedAdDailyItemReward(int rewardSlot, std::string& reason) const {
  reason.clear();
  if (!IsDailyItemSlot(rewardSlot)) return Refuse(reason, "无效的每日广告物品奖励");
  if (IsRewardedAdDailyItemRewardClaimed(rewardSlot)) return Refuse(reason, "该每日广告奖励今日已领取");
  const InventoryManager* inventory = InventoryManager::Instance();
  if (!inventory) return Refuse(reason, "奖励系统未初始化");
  const std::string itemId = GetRewardedAdDailyItemRewardItemId(rewardSlot);
  // Finding the item here is what lets the claim dereference the result of FindItemById.
  return inventory->FindItemById(itemId) || Refuse(reason, "奖励物品未配置: " + itemId);
}

bool RewardedAdCounters::TryClaimRewardedAdDailyItemReward(int rewardSlot, std::string& summary,
                                                           std::string& reason) {
  summary.clear();
  if (!CanClaimRewardedAdDailyItemReward(rewardSlot, reason)) return false;
  const ItemData& item =
      *InventoryManager::Require().FindItemById(GetRewardedAdDailyItemRewardItemId(rewardSlot));
  StoreRewardItems(item, RewardedAdDailyItemRewardCount);
  summary = fmt::format("获得 {} x{}", item.DisplayName(), RewardedAdDailyItemRewardCount);
  BeginToday().claimedItems |= GetRewardedAdDailyItemRewardMask(rewardSlot);
  save_();
  return true;
}
