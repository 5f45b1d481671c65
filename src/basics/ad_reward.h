#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "basics/resources.h"
#include "engine/core/service.h"

enum class AdRewardKind {
  None,
  BattleVictoryDoubleReward,
  BattleFailureKeepBag,
  SearchDoubleLoot,
  FreeRefreshShop,
  SuccessfulEvacuationReward,
  BuildingUpgrade,
  DailyItemReward,
  SharedOfferReward,
  EndlessRevive
};
enum class AdRewardResult { None, Rewarded, Closed, Failed, NotReady, NotAvailable };
// The player's text for a missing reward; `missed` names what closing early cost: "未获得奖励".
std::string AdFailureText(AdRewardResult result, std::string_view missed);
inline constexpr const char* AdRewardSound = "sfx_reveal_rare";  // played with the toast of a granted reward

// One request to watch a rewarded advertisement. The requesting screen grants the reward.
struct AdRewardOffer {
  std::string rewardId;
  std::string placementId;  // blank: the default placement
  AdRewardKind kind = AdRewardKind::None;
  bool showButton = true;
  std::string buttonText = "观看广告领取奖励";
  std::string claimedButtonText = "已领取";
  bool hideButtonAfterRewarded = true;
  ResourceType resourceType = ResourceType::Gold;
  int64_t resourceAmount = 0;
  float multiplier = 1;
  std::string sourceId;
};

// Shows rewarded advertisements.
class IRewardedAds : public Service<IRewardedAds> {
 public:
  using Completed = std::function<void(const AdRewardOffer&, AdRewardResult)>;

  virtual ~IRewardedAds() = default;
  virtual bool ShouldShowRewardedAdButton(const AdRewardOffer& offer) const = 0;
  virtual void ShowRewardedAd(const AdRewardOffer& offer, Completed completed) = 0;  // completes once
  virtual bool IsPending(const AdRewardOffer& offer) const = 0;  // requested, and not completed yet
  virtual int SharedCooldownSeconds() const = 0;                 // until the shared cooldown of offers ends

  // ShouldShowRewardedAdButton, and false without a provider.
  static bool CanOffer(const AdRewardOffer& offer) {
    return Current() && Current()->ShouldShowRewardedAdButton(offer);
  }
};
