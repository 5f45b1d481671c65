#pragma once
#include "battle/battle_settings.h"
#include "battle/battle_types.h"

enum class BattleEscapeAttemptStatus { None, Success, Failed, Cooldown, BattleNotRunning, Disabled };

struct BattleEscapeAttemptResult {
  BattleEscapeAttemptStatus status = BattleEscapeAttemptStatus::None;
  float escapeChance = 0;  // after a failure, the chance of the next attempt
  float cooldownRemaining = 0;
};

// The escape chance, from the teams' power and the attempts so far, and the cooldown between attempts.
// BattleManager decides whether the battle's phase allows an escape.
class BattleEscape {
 public:
  explicit BattleEscape(const BattleSettings& settings) : settings_(settings) {}

  bool allowed = true;  // stays until it is set again
  void SetCooldownRefreshRateMultiplier(float multiplier);
  float GetEffectiveEscapeFailCooldownSeconds() const;

  void Reset(const BattleUnits& units);  // fixes the balance of power for the whole battle
  void StartCooldown();
  float CooldownRemaining() const;
  float CurrentChance() const;
  bool Roll();  // a failure counts, and starts the cooldown

  // On the map, before a battle begins.
  float GetPreBattleEscapeChance(const CharacterList& players, const CharacterList& enemies,
                                 int failedAttempts) const;
  BattleEscapeAttemptResult TryEscapePreBattle(const CharacterList& players, const CharacterList& enemies,
                                               int failedAttempts) const;

  static float CalculateRuntimeCombatPower(const CharacterRuntime* character);
  static float CalculateTeamCombatPower(const CharacterList& team);
  static float CalculateTeamCombatPower(const BattleUnitList& team);
  // Added to the escape chance; positive when the player's team is the stronger one.
  template <class Team>
  float CalculateOpeningEscapeModifier(const Team& players, const Team& enemies) const {
    return PowerModifier(CalculateTeamCombatPower(players), CalculateTeamCombatPower(enemies));
  }

 private:
  float PowerModifier(float playerPower, float enemyPower) const;
  float Chance(float powerModifier, int failedAttempts) const;

  const BattleSettings& settings_;
  float openingModifier_ = 0;
  int failedAttempts_ = 0;
  double nextAllowedTime_ = 0;
  float cooldownRefreshRate_ = 1;
};
