#include "battle/battle_manager.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

bool BattleManager::PrepareBattle() { Unwritten("BattleManager::PrepareBattle"); }
void BattleManager::StartPreparedBattle() { Unwritten("BattleManager::StartPreparedBattle"); }
void BattleManager::StartBattle() { Unwritten("BattleManager::StartBattle"); }
void BattleManager::StopBattle() { Unwritten("BattleManager::StopBattle"); }
void BattleManager::ApplyCollectionRecoveryToActivePlayerTeam() {
  Unwritten("BattleManager::ApplyCollectionRecoveryToActivePlayerTeam");
}
void BattleManager::SetBattleSpeedLevel(int level) { Unwritten("BattleManager::SetBattleSpeedLevel"); }
void BattleManager::RestoreDefaultTimeScale() { Unwritten("BattleManager::RestoreDefaultTimeScale"); }
void BattleManager::SetEnemyCharacterList(const CharacterList& enemies) {
  Unwritten("BattleManager::SetEnemyCharacterList");
}
BattleEscapeAttemptResult BattleManager::TryEscapeBattle() { Unwritten("BattleManager::TryEscapeBattle"); }
float BattleManager::EscapeCooldownRemaining() const { Unwritten("BattleManager::EscapeCooldownRemaining"); }
bool BattleManager::CanAttemptEscape() const { Unwritten("BattleManager::CanAttemptEscape"); }
void BattleManager::SetEscapeAllowedForCurrentBattle(bool allowed) {
  Unwritten("BattleManager::SetEscapeAllowedForCurrentBattle");
}
void BattleManager::ResolvePendingPlayerRevivesBeforeEscape() {
  Unwritten("BattleManager::ResolvePendingPlayerRevivesBeforeEscape");
}
void BattleManager::GetVisualRowRange(int& minRow, int& maxRow) const {
  Unwritten("BattleManager::GetVisualRowRange");
}
void BattleManager::OnCreated() { Unwritten("BattleManager::OnCreated"); }
void BattleManager::OnEnable() { Unwritten("BattleManager::OnEnable"); }
void BattleManager::OnDisable() { Unwritten("BattleManager::OnDisable"); }
void BattleManager::OnDestroy() { Unwritten("BattleManager::OnDestroy"); }
void BattleManager::BecomePrepared() { Unwritten("BattleManager::BecomePrepared"); }
void BattleManager::BecomeIdle() { Unwritten("BattleManager::BecomeIdle"); }
Routine BattleManager::BattleResultLoop() { Unwritten("BattleManager::BattleResultLoop"); }
BattleEndKind BattleManager::EvaluateImmediateBattleEnd() const {
  Unwritten("BattleManager::EvaluateImmediateBattleEnd");
}
BattleEndKind BattleManager::RequestBattleEnd(BattleEndKind requested) {
  Unwritten("BattleManager::RequestBattleEnd");
}
void BattleManager::EnterResolvingPhase() { Unwritten("BattleManager::EnterResolvingPhase"); }
bool BattleManager::CanFinalizePendingBattleEnd() const {
  Unwritten("BattleManager::CanFinalizePendingBattleEnd");
}
void BattleManager::FinalizePendingBattleEnd() { Unwritten("BattleManager::FinalizePendingBattleEnd"); }
void BattleManager::EndBattle(BattleOutcome outcome) { Unwritten("BattleManager::EndBattle"); }
void BattleManager::FinishBattleByEscape() { Unwritten("BattleManager::FinishBattleByEscape"); }
void BattleManager::StopProcessing() { Unwritten("BattleManager::StopProcessing"); }
void BattleManager::ApplyBattleTimeScale() { Unwritten("BattleManager::ApplyBattleTimeScale"); }
