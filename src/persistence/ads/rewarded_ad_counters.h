#pragma once
#include <cstdint>
#include <string>
#include <string_view>

struct GameProgressSaveData;
struct ItemData;

// Counts watched ads and turns the day's count into rewards. The day is the local date; a new one is noticed
// by the next call. SaveManager owns it and saves after each change.
class RewardedAdCounters {
 public:
  void Restore(const GameProgressSaveData& saved);  // clamps every value
  void Capture(GameProgressSaveData& saved) const;

  int RewardedAdTodayCount() const { return Today().views; }
  int RewardedAdTotalCount() const { return totalViews_; }
  int64_t RewardedAdSharedOfferLastClaimUnixTime() const { return sharedOfferClaimTime_; }  // 0: never
  void RecordView();
  void RecordSharedOfferClaim();

  // The experience bonus, which outlasts the day. The percent is a fraction: 1 doubles the experience.
  int RewardedAdMapExpBonusRemainingMapEntries() const { return bonusMapEntries_; }
  float RewardedAdMapExpBonusPercent() const { return bonusPercent_; }

 private:
  struct Day {
    std::string date;
    int views = 0;
    int claimedTiers = 0, claimedItems = 0;  // bit masks
  };
  Day Today() const;
  Day& BeginToday() { return day_ = Today(); }

  Day day_;
  int totalViews_ = 0, bonusMapEntries_ = 0;
  float bonusPercent_ = 0;
  int64_t sharedOfferClaimTime_ = 0;
};
