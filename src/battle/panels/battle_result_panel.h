#pragma once
#include <functional>
#include <memory>

#include "battle/panels/battle_result_context.h"
#include "battle/panels/battle_statistics_table.h"
#include "kit/slide_animated_panel.h"

// Ends a battle or a run; also the general confirmation dialog. Opened with a BattleResultPanelContext, a
// BattleOutcome, or nothing. Only one button acts per opening, and none while a video is pending.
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
  void BuildFloorChooser();
  Routine PlayOutcomeSounds(Context shown);
  void Arrange();  // stacks from the lower edge; hidden elements take no space

  void ShowTexts();
  void RefreshButtons();
  Routine LetRead(Context shown);
  void RefreshRewardedAdButtonState();
  bool ShowsRewardedAdButton() const;
  void HandleRewardedAdClicked();
  void HandleRewardedAdCompleted(const Context& context, const AdRewardOffer& offer, AdRewardResult result);

  void HandleCloseClicked();
  void RunDefaultCloseBehavior();
  void BackToMainMenu();
  void ClearBagIfFailure();
  // Runs a button's action, once per opening, then closes unless the action has reopened the dialog.
  void Act(const std::function<void()>& action);

  void SelectFloor(int floor);
  void ChangeEndlessStartFloor(int direction);

  Context context_;  // while open
  bool acted_ = false, adPending_ = false, adClaimed_ = false, keepBagGranted_ = false;
  bool readable_ = true;
  int selectedFloor_ = 1;
  double nextAdRefresh_ = 0;
  Ref<RectTransform> frame_, titlePlate_, floorChooser_;
  Ref<Label> title_, description_, floor_;
  Ref<Button> confirm_, secondary_, video_, previousFloor_, nextFloor_;
  Ref<BattleStatisticsTable> table_;
};
