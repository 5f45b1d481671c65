#pragma once
#include <optional>
#include <string>

#include "persistence/ads/rewarded_ad_reward_definition.h"
#include "screens/ads/offer_strip.h"
#include "screens/ads/shared_offer_view.h"

enum class RewardedAdSharedRewardBindingMode { Fixed, RuntimeAssigned };

// One offer behind the shared cooldown. Of a random-choice reward it shows one item, with arrows to pick
// another, and the claim pays exactly that item.
class RewardedAdSharedRewardWidget : public SharedOfferView {
 public:
  RewardedAdSharedRewardBindingMode bindingMode = RewardedAdSharedRewardBindingMode::Fixed;
  bool hideWhenRewardMissing = true;
  bool hideDuringCooldown = true;   // else the button shows the seconds left
  bool leaveRoomForArrows = false;  // for those of its container

  // The widget keeps a copy of the definition; null is none.
  void ConfigureFixedRewardDefinition(const RewardedAdRewardDefinition* definition);
  void SetRuntimeRewardDefinition(const RewardedAdRewardDefinition* definition);
  void ClearRuntimeRewardDefinition() { SetRuntimeRewardDefinition(nullptr); }
  bool UsesRuntimeAssignedReward() const {
    return bindingMode == RewardedAdSharedRewardBindingMode::RuntimeAssigned;
  }
  void RefreshView();
  const OfferStrip& Strip();

 private:
  using Reward = std::optional<RewardedAdRewardDefinition>;

  void OnEnable() override;
  void OnOfferStateChanged() override { RefreshView(); }
  void OnTutorialStateChanged() override { RefreshView(); }

  const Reward& BaseReward() const { return UsesRuntimeAssignedReward() ? runtimeReward_ : fixedReward_; }
  RewardedAdItemRewards SelectableItems() const;
  Reward ResolveActiveReward();
  void ShowClaimState(const RewardedAdRewardDefinition* reward);
  void Claim();
  void Step(int step);

  Reward fixedReward_, runtimeReward_;
  int selectedConfiguredRewardIndex_ = -1;
  std::optional<OfferStrip> strip_;  // built on first use, which may precede OnCreate
  OfferArrows arrows_;
};

// `place` is OfferStrip::Height or CardHeight high; arrows need a strip at least 940 wide.
RewardedAdSharedRewardWidget& AddSharedRewardWidget(SceneObject& parent, std::string name,
                                                    const kit::Place& place,
                                                    const RewardedAdRewardDefinition* definition = nullptr);
