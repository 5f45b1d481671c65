#include "persistence/ads/rewarded_ad_counters.h"

#include <algorithm>

#include "engine/core/clock.h"
#include "engine/core/text.h"
#include "persistence/save/save_data.h"

void RewardedAdCounters::Restore(const GameProgressSaveData& saved) {
  day_ = {saved.rewardedAdCountDate, std::max(saved.rewardedAdTodayCount, 0),
          std::max(saved.rewardedAdDailyRewardClaimMask, 0), std::max(saved.rewardedAdDailyItemClaimMask, 0)};
  totalViews_ = std::max(saved.rewardedAdTotalCount, 0);
  bonusMapEntries_ = std::max(saved.rewardedAdMapExpBonusRemainingMapEntries, 0);
  bonusPercent_ = std::max(saved.rewardedAdMapExpBonusPercent, 0.0f);
  sharedOfferClaimTime_ = std::max<int64_t>(saved.rewardedAdSharedOfferLastClaimUnixTime, 0);
}

void RewardedAdCounters::Capture(GameProgressSaveData& saved) const {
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
  return day_.date == date ? day_ : Day{date};
}

void RewardedAdCounters::RecordView() {
  Day& today = BeginToday();
  today.views = SaturatingAdd(today.views, 1);
  totalViews_ = SaturatingAdd(totalViews_, 1);
}

void RewardedAdCounters::RecordSharedOfferClaim() { sharedOfferClaimTime_ = Clock::UnixSeconds(); }
