#pragma once
#include <vector>

#include "basics/ad_reward.h"
#include "engine/ui/scroll.h"
#include "engine/ui/widgets.h"
#include "kit/ui_panel.h"
#include "map_screens/quest_panel_item_view.h"

// The quest log: the accepted quests of all maps, the daily boss, and the ad that refills its attempts.
class QuestPanel : public UIPanel {
 public:
  Ref<MapController> mapController;  // filled by the scene; its object is inactive in the camp

  bool BlocksWorldInput() const override { return true; }

 protected:
  void OnBuild() override;
  void OnOpen(const std::any& context) override;

 private:
  void RefreshView();
  void RefreshDailyBossChallengeRefillButton();
  AdRewardOffer BuildDailyBossChallengeAdRefillOffer() const;
  bool CanShowRefillAd() const;
  void HandleClickDailyBossChallengeRefillButton();
  void HandleDailyBossChallengeRefillAdCompleted(AdRewardResult result);

  Ref<SceneObject> content_, listFrame_, emptyStateRoot_;
  Ref<ScrollView> list_;
  std::vector<Ref<QuestPanelItemView>> itemPool_;  // grows with the log
  Ref<Button> dailyBossChallengeRefillButton_;
};
