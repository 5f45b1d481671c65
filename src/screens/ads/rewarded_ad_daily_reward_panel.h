#pragma once
#include <string>
#include <vector>

#include "basics/ad_reward.h"
#include "engine/ui/canvas.h"
#include "kit/slide_animated_panel.h"
#include "screens/ads/offer_strip.h"

class RewardedAdCounters;

// Shows the day's count of watched ads and lets the player claim the rewards that it opens.
class RewardedAdDailyRewardPanel : public SlideAnimatedPanel {
 public:
  bool showLegacyDailyItemRewardButtons = false;  // unused: two more daily rewards, each for one ad

  bool BlocksWorldInput() const override { return true; }
  void OpenPanel() { Open(); }
  void RefreshPanel();

 protected:
  void OnBuild() override;
  void OnOpen(const std::any& context) override;

 private:
  struct Tier {
    int requiredAds = 0;
    Ref<CanvasGroup> pictures;
    Ref<Label> status;
    Ref<Button> claim;
    Ref<SceneObject> claimed;  // shown in place of the button
  };

  void BuildCounters(SceneObject& dialog);
  void BuildTier(SceneObject& dialog, size_t index);
  void RefreshCounters(const RewardedAdCounters& counters);
  void RefreshTier(const Tier& tier, const RewardedAdCounters& counters);
  void RefreshItemSlot(int slot, const RewardedAdCounters& counters);
  void ClaimTier(int requiredAds);
  void ClaimItemSlot(int slot);
  std::string FindItemSlotRefusal(int slot, const AdRewardOffer& offer) const;
  void HandleItemAdCompleted(int slot, AdRewardResult result);
  void ShowOutcome(bool granted, const std::string& message);

  Ref<SceneObject> dialog_;
  Ref<Label> dailyAdCountText_, totalAdCountText_, remainingMapExpEntriesText_;
  std::vector<Ref<Image>> viewSigns_;
  std::vector<Tier> tiers_;
  std::vector<OfferStrip> itemSlots_;   // slot 1 first
  int pendingDailyItemRewardSlot_ = 0;  // whose ad is showing; 0: none
};
