#pragma once
#include <array>
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

struct GameProgressSaveData;

// Counts watched ads and turns the day's count into rewards. The day is the local date; a new one is noticed
// by the next call. Every claim saves.
class RewardedAdCounters {
 public:
  // The ads that each daily tier requires. The first two give the map bonus, the last a collectible.
  static constexpr int RewardedAdDailyRewardThresholdCollectible = 10;
  static constexpr std::array<int, 3> TierThresholds{3, 5, RewardedAdDailyRewardThresholdCollectible};

  explicit RewardedAdCounters(std::function<void()> save) : save_(std::move(save)) {}
  void Restore(const GameProgressSaveData& saved);  // clamps every value
  void Capture(GameProgressSaveData& saved) const;

  int RewardedAdTodayCount() const { return Today().views; }
  int RewardedAdTotalCount() const { return totalViews_; }
  int64_t RewardedAdSharedOfferLastClaimUnixTime() const { return sharedOfferClaimTime_; }  // 0: never
  void RecordRewardedAdViewed(bool saveImmediately);
  void RecordRewardedAdSharedOfferClaim(bool saveImmediately);

  // The daily tiers, named by their thresholds.
  static int GetRewardedAdDailyRewardMask(int requiredAds);  // 0 for an unknown tier
  bool IsRewardedAdDailyRewardClaimed(int requiredAds) const;
  bool CanClaimRewardedAdDailyReward(int requiredAds, std::string& reason) const;
  bool TryClaimRewardedAdDailyReward(int requiredAds, std::string& summary, std::string& reason);

  // The daily items of slots 1 and 2; the caller shows an ad before each claim.
  static int GetRewardedAdDailyItemRewardMask(int rewardSlot);  // 0 for an unknown slot
  static std::string GetRewardedAdDailyItemRewardItemId(int rewardSlot);
  static int GetRewardedAdDailyItemRewardCount(int rewardSlot);
  bool IsRewardedAdDailyItemRewardClaimed(int rewardSlot) const;
  bool CanClaimRewardedAdDailyItemReward(int rewardSlot, std::string& reason) const;
  bool TryClaimRewardedAdDailyItemReward(int rewardSlot, std::string& summary, std::string& reason);

  // The experience bonus, which outlasts the day. The percent is a fraction: 1 doubles the experience.
  int RewardedAdMapExpBonusRemainingMapEntries() const { return bonusMapEntries_; }
  float RewardedAdMapExpBonusPercent() const { return bonusPercent_; }
  // The caller saves.
  bool TryConsumeRewardedAdMapExpBonusForMap(std::string_view mapId, float& bonusPercent);

 private:
  struct Day {
    std::string date;
    int views = 0;
    int claimedTiers = 0, claimedItems = 0;  // bit masks
  };
  Day Today() const;
  Day& BeginToday() { return day_ = Today(); }

  std::function<void()> save_;
  Day day_;
  int totalViews_ = 0, bonusMapEntries_ = 0;
  float bonusPercent_ = 0;
  int64_t sharedOfferClaimTime_ = 0;
};
