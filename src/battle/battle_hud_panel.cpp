#include "battle/battle_hud_panel.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

void BattleHUDPanel::OnBuild() { Unwritten("BattleHUDPanel::OnBuild"); }
void BattleHUDPanel::OnOpen(const std::any& context) { Unwritten("BattleHUDPanel::OnOpen"); }
void BattleHUDPanel::OnUpdate() { Unwritten("BattleHUDPanel::OnUpdate"); }
void BattleHUDPanel::RefreshEscape() { Unwritten("BattleHUDPanel::RefreshEscape"); }
void BattleHUDPanel::RefreshBattleSpeed() { Unwritten("BattleHUDPanel::RefreshBattleSpeed"); }
void BattleHUDPanel::HandleEscapeClicked() { Unwritten("BattleHUDPanel::HandleEscapeClicked"); }
void BattleHUDPanel::HandleBattleSpeedClicked() { Unwritten("BattleHUDPanel::HandleBattleSpeedClicked"); }
