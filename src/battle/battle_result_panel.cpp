#include "battle/battle_result_panel.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// Has no return statement, so it relies on Unwritten not coming back: running off the end of a
// function that has a result is undefined in C++. TakeTurn at the end depends on the same.
int64_t BattleResultPanel::GetCurrentBagTotalValue() {
  Unwritten("BattleResultPanel::GetCurrentBagTotalValue");
}
void BattleResultPanel::UpdateBestExtractedBagValueFromCurrentBag() {
  Unwritten("BattleResultPanel::UpdateBestExtractedBagValueFromCurrentBag");
}
void BattleResultPanel::OnBuild() { Unwritten("BattleResultPanel::OnBuild"); }
void BattleResultPanel::OnOpen(const std::any& context) { Unwritten("BattleResultPanel::OnOpen"); }
void BattleResultPanel::OnClose() { Unwritten("BattleResultPanel::OnClose"); }
void BattleResultPanel::OnUpdate() { Unwritten("BattleResultPanel::OnUpdate"); }
void BattleResultPanel::Arrange() { Unwritten("BattleResultPanel::Arrange"); }
void BattleResultPanel::RefreshRewardedAdButtonState() {
  Unwritten("BattleResultPanel::RefreshRewardedAdButtonState");
}
void BattleResultPanel::HandleRewardedAdClicked() { Unwritten("BattleResultPanel::HandleRewardedAdClicked"); }
void BattleResultPanel::HandleRewardedAdCompleted(Context context, const AdRewardOffer& offer,
                                                  AdRewardResult result) {
  Unwritten("BattleResultPanel::HandleRewardedAdCompleted");
}
void BattleResultPanel::HandleCloseClicked() { Unwritten("BattleResultPanel::HandleCloseClicked"); }
void BattleResultPanel::BackToMainMenu() { Unwritten("BattleResultPanel::BackToMainMenu"); }
void BattleResultPanel::ClearBagIfFailure() { Unwritten("BattleResultPanel::ClearBagIfFailure"); }
void BattleResultPanel::ChangeEndlessStartFloor(int direction) {
  Unwritten("BattleResultPanel::ChangeEndlessStartFloor");
}
bool BattleResultPanel::TakeTurn() { Unwritten("BattleResultPanel::TakeTurn"); }
