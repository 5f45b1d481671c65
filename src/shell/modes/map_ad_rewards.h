#pragma once
#include <cstdint>
#include <string>

struct AdRewardOffer;
struct BattleResultPanelContext;
class BattleModeController;

// What rewarded ads add to a map visit: the experience bonus, gold after an evacuation, and the bag after a
// failure.
class MapAdRewards {
 public:
  explicit MapAdRewards(BattleModeController& modes) : modes_(modes) {}

  bool showRewardedAdOnSuccessfulEvacuation = true;
  std::string successfulEvacuationRewardButtonText = "观看广告获得带出价值的金币";
  std::string successfulEvacuationRewardClaimedText = "额外金币已领取";
  bool showRewardedAdOnBattleFailureKeepBag = true;
  std::string battleFailureKeepBagRewardButtonText = "观看广告保留背包物品";
  std::string battleFailureKeepBagRewardClaimedText = "背包物品已保留";

  // These add the offer and its handler to a result dialog, unless there is nothing to offer.
  void OfferEvacuationGold(BattleResultPanelContext& result, const std::string& nodeId) const;
  void OfferKeepingBag(BattleResultPanelContext& result) const;

  // The experience bonus of the current visit. The percent is a fraction: 0.2 adds a fifth.
  // Uses up one of the saved bonus entries. Called before the entry's save, which has to include that.
  void ActivateRewardedAdMapExpBonusForCurrentMap(const std::string& mapId);
  void ClearExpBonus() { expBonusPercent_ = 0; }
  bool HasCurrentMapRewardedAdExpBonus() const { return expBonusPercent_ > 0; }
  float CurrentMapRewardedAdExpBonusPercent() const { return expBonusPercent_; }
  int ApplyCurrentMapRewardedAdExpBonus(int baseExp) const;  // never below 0

 private:
  void HandleSuccessfulEvacuationAdRewardGranted(const AdRewardOffer& offer, int64_t entryBagValue) const;
  void HandleBattleFailureKeepBagAdRewardGranted() const;

  BattleModeController& modes_;
  float expBonusPercent_ = 0;
};
