#include "battle/battle_escape.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

void BattleEscape::SetCooldownRefreshRateMultiplier(float multiplier) {
  Unwritten("BattleEscape::SetCooldownRefreshRateMultiplier");
}
float BattleEscape::GetEffectiveEscapeFailCooldownSeconds() const {
  Unwritten("BattleEscape::GetEffectiveEscapeFailCooldownSeconds");
}
void BattleEscape::Reset(const BattleUnits& units) { Unwritten("BattleEscape::Reset"); }
void BattleEscape::StartCooldown() { Unwritten("BattleEscape::StartCooldown"); }
float BattleEscape::CooldownRemaining() const { Unwritten("BattleEscape::CooldownRemaining"); }
float BattleEscape::CurrentChance() const { Unwritten("BattleEscape::CurrentChance"); }
bool BattleEscape::Roll() { Unwritten("BattleEscape::Roll"); }
float BattleEscape::GetPreBattleEscapeChance(const CharacterList& players, const CharacterList& enemies,
                                             int failedAttempts) const {
  Unwritten("BattleEscape::GetPreBattleEscapeChance");
}
BattleEscapeAttemptResult BattleEscape::TryEscapePreBattle(const CharacterList& players,
                                                           const CharacterList& enemies,
                                                           int failedAttempts) const {
  Unwritten("BattleEscape::TryEscapePreBattle");
}
float BattleEscape::CalculateRuntimeCombatPower(const CharacterRuntime* character) {
  Unwritten("BattleEscape::CalculateRuntimeCombatPower");
}
float BattleEscape::CalculateTeamCombatPower(const CharacterList& team) {
  Unwritten("BattleEscape::CalculateTeamCombatPower");
}
float BattleEscape::CalculateTeamCombatPower(const BattleUnitList& team) {
  Unwritten("BattleEscape::CalculateTeamCombatPower");
}
float BattleEscape::PowerModifier(float playerPower, float enemyPower) const {
  Unwritten("BattleEscape::PowerModifier");
}
