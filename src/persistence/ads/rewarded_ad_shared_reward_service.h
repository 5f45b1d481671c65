#pragma once
#include <functional>
#include <optional>
#include <string>

#include "basics/ad_reward.h"
#include "engine/core/object.h"
#include "persistence/ads/rewarded_ad_reward_definition.h"

// Runs the claims of the offers that share one cooldown: check, ad, grant, cooldown. It shows nothing itself.
class RewardedAdSharedRewardService : public Singleton<RewardedAdSharedRewardService> {
 public:
  static constexpr int CooldownSeconds = 180;
  using Completed = std::function<void(AdRewardResult, const std::string& text)>;

  Event<> StateChanged;  // a claim started or ended

  bool IsClaimInProgress() const { return pendingDefinition_.has_value(); }
  const RewardedAdRewardDefinition* PendingDefinition() const {
    return pendingDefinition_ ? &*pendingDefinition_ : nullptr;
  }
  static int GetRemainingCooldownSeconds();  // derived from the last claim time in the save

  bool CanClaimReward(const RewardedAdRewardDefinition* definition, std::string& reason,
                      AdRewardResult& blockedResult) const;
  // Completes exactly once, with the summary of the grant or the reason why there is none.
  void ClaimReward(const RewardedAdRewardDefinition* definition, Completed completed);

  // Part of CanClaimReward, so that nothing refuses the reward of a watched ad.
  static bool CanGrantReward(const RewardedAdRewardDefinition& definition, std::string& reason);
  static std::string GrantReward(const RewardedAdRewardDefinition& definition);  // returns the summary
  static AdRewardOffer BuildAdOffer(const RewardedAdRewardDefinition* definition);
  static std::string GetRewardedAdResultMessage(AdRewardResult result) {
    return AdFailureText(result, "未获得奖励");
  }

 private:
  void FinishClaim(AdRewardResult result, const Completed& completed);

  std::optional<RewardedAdRewardDefinition> pendingDefinition_;
};
