/*
 * Computes the chance of an escape from the two teams' combat power and the failed attempts, and
 * rolls against it. In a battle, Reset fixes the power modifier once, and each failed Roll then
 * raises the count and starts the cooldown. Before a battle nothing is stored: the caller passes
 * the teams and the count each time. Both ways share Chance, so the same limits apply.
 */
#include "battle/battle_escape.h"

#include <algorithm>

#include "battle/units/battle_unit_runtime.h"
#include "engine/core/clock.h"
#include "engine/core/random.h"

// The cooldown between attempts.

void BattleEscape::SetCooldownRefreshRateMultiplier(float multiplier) {
  // The floor keeps the division below away from zero, so a cooldown grows to ten times its length
  // at most. A rate of 2 halves it. A cooldown already started keeps its end time.
  cooldownRefreshRate_ = std::max(0.1f, multiplier);
}
float BattleEscape::GetEffectiveEscapeFailCooldownSeconds() const {
  return std::max(0.0f, settings_.escapeFailCooldownSeconds) / cooldownRefreshRate_;
}
void BattleEscape::StartCooldown() {
  nextAllowedTime_ = Clock::Now() + double(GetEffectiveEscapeFailCooldownSeconds());
}
float BattleEscape::CooldownRemaining() const {
  return float(std::max(0.0, nextAllowedTime_ - Clock::Now()));
}

// In a battle.

void BattleEscape::Reset(const BattleUnits& units) {
  failedAttempts_ = 0;
  nextAllowedTime_ = 0;
  openingModifier_ = 0;
  // With one side empty the modifier stays 0; computed, it could reach the full limit, as any
  // positive power against none gives a balance of 1 or -1 once it is at least 1.
  if (!units.player.empty() && !units.enemy.empty())
    openingModifier_ = CalculateOpeningEscapeModifier(units.player, units.enemy);
}

float BattleEscape::CurrentChance() const { return Chance(openingModifier_, failedAttempts_); }

// Checks neither allowed nor the remaining cooldown; that is left to the caller.
bool BattleEscape::Roll() {
  if (Random::Chance(CurrentChance())) return true;
  ++failedAttempts_;
  StartCooldown();
  return false;
}

float BattleEscape::Chance(float powerModifier, int failedAttempts) const {
  const float chance = settings_.baseEscapeChance + powerModifier +
                       settings_.escapeFailChanceBonus * float(std::max(0, failedAttempts));
  // The maximum is applied last, so it wins if the settings put the minimum above it. std::clamp
  // would be undefined in that case.
  return std::min(std::max(chance, settings_.minEscapeChance), settings_.maxEscapeChance);
}

// Before a battle.

float BattleEscape::GetPreBattleEscapeChance(const CharacterList& players, const CharacterList& enemies,
                                             int failedAttempts) const {
  return Chance(CalculateOpeningEscapeModifier(players, enemies), failedAttempts);
}
BattleEscapeAttemptResult BattleEscape::TryEscapePreBattle(const CharacterList& players,
                                                           const CharacterList& enemies,
                                                           int failedAttempts) const {
  using enum BattleEscapeAttemptStatus;
  const float chance = GetPreBattleEscapeChance(players, enemies, failedAttempts);
  return {Random::Chance(chance) ? Success : Failed, chance, 0};
}

// Power.

float BattleEscape::CalculateRuntimeCombatPower(const CharacterRuntime* character) {
  if (!character || character->IsSeriouslyInjured()) return 0;
  const CharacterStats& stats = character->Stats();
  auto value = [](const CharacterStat& stat) { return std::max(0.0f, stat.GetValue()); };
  // Health 100, attack 20, resistance 10, speed 10 and level 3 give 35 + 20 + 6 + 5 + 6 = 72.
  return value(stats.maxHealth) * 0.35f + value(stats.attack) + value(stats.physicalResist) * 0.6f +
         value(stats.speed) * 0.5f + float(std::max(1, character->Level())) * 2;
}
float BattleEscape::CalculateTeamCombatPower(const CharacterList& team) {
  float power = 0;
  for (const CharacterPtr& member : team) power += CalculateRuntimeCombatPower(member.get());
  return power;
}
float BattleEscape::CalculateTeamCombatPower(const BattleUnitList& team) {
  float power = 0;
  for (const BattleUnitPtr& unit : team) power += CalculateRuntimeCombatPower(unit->character.get());
  return power;
}

float BattleEscape::PowerModifier(float playerPower, float enemyPower) const {
  // The lead is measured against the stronger team: 150 against 100 gives 50 / 150, a third of the
  // limit. The 1 avoids a division by zero when both teams have no power.
  const float balance = (playerPower - enemyPower) / std::max({playerPower, enemyPower, 1.0f});
  return settings_.escapePowerModifierLimit * std::clamp(balance, -1.0f, 1.0f);
}
