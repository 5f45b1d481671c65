#pragma once
#include <memory>

#include "battle/battle_result_context.h"
#include "battle/battle_statistics_table.h"
#include "shell/slide_animated_panel.h"

// Closes a battle or a run; also the game's general question. Opened with a BattleResultPanelContext, a
// BattleOutcome, or nothing. One button acts once an opening; while a video is pending none does.
class BattleResultPanel : public SlideAnimatedPanel {
 public:
  bool BlocksWorldInput() const override { return true; }

  static int64_t GetCurrentBagTotalValue();
  static void UpdateBestExtractedBagValueFromCurrentBag();

 protected:
  void OnBuild() override;
  void OnOpen(const std::any& context) override;
  void OnClose() override;
  void OnUpdate() override;  // a shared offer appears once its cooldown is over

 private:
  using Context = std::shared_ptr<const BattleResultPanelContext>;  // a pending video keeps its own
  void Arrange();  // stacked from the lower edge; what is hidden takes no room
  void RefreshRewardedAdButtonState();
  void HandleRewardedAdClicked();
  void HandleRewardedAdCompleted(Context context, const AdRewardOffer& offer, AdRewardResult result);
  void HandleCloseClicked();
  void BackToMainMenu();
  void ClearBagIfFailure();
  void ChangeEndlessStartFloor(int direction);
  bool TakeTurn();  // false when a button of this opening has acted

  Context context_;
  bool acted_ = false, adPending_ = false, adClaimed_ = false, keepBagGranted_ = false;
  int selectedFloor_ = 1;
  double nextAdRefresh_ = 0;
  Ref<Label> title_, description_, floor_;
  Ref<Button> confirm_, secondary_, video_, previousFloor_, nextFloor_;
  Ref<BattleStatisticsTable> table_;
};
