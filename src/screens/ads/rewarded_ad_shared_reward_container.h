#pragma once
#include <string>
#include <vector>

#include "screens/ads/rewarded_ad_shared_reward_widget.h"

// Hands its widgets different rewards from a pool, starting at a random one, and lets the player page through
// the pool with arrows on the first widget.
class RewardedAdSharedRewardContainer : public SharedOfferView {
 public:
  using Pool = std::vector<const RewardedAdRewardDefinition*>;
  struct Options {
    Pool rewardPool;
    int widgetCount = 1;                            // one below the other
    bool allowDuplicatesWhenPoolExhausted = false;  // else widgets beyond the pool's size stay empty
    bool reshuffleOnEnable = true;
  };
  explicit RewardedAdSharedRewardContainer(Options options) : options(std::move(options)) {}
  Options options;

  void RefreshContainer() { RefreshContainer(!hasAssignedRuntimeRewards_); }
  void RefreshContainer(bool forceReassign);
  const std::vector<Ref<RewardedAdSharedRewardWidget>>& Widgets();

 private:
  void OnEnable() override;
  void OnOfferStateChanged() override { RefreshNavigation(); }
  void OnTutorialStateChanged() override { RefreshContainer(true); }

  Pool UniquePool() const;
  std::vector<RewardedAdSharedRewardWidget*> RuntimeWidgets();
  void AssignFrom(const Pool& pool, int firstIndex);
  void Step(int step);
  void RefreshNavigation();

  Ref<SceneObject> contentRoot_;
  std::vector<Ref<RewardedAdSharedRewardWidget>> widgets_;
  OfferArrows arrows_;
  bool hasAssignedRuntimeRewards_ = false;
  int selectedRewardIndex_ = -1;
};

// `place` is at least 940 wide, and OfferStrip::Height high for one widget.
RewardedAdSharedRewardContainer& AddSharedRewardContainer(SceneObject& parent, std::string name,
                                                          const kit::Place& place,
                                                          RewardedAdSharedRewardContainer::Options options);
