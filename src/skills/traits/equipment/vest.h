/*
 * Holds the settings of a vest trait and the hooks through which its effect works. The start and
 * tick hooks serve regeneration, and the hooks around a hit serve the other effects. Cooldowns and
 * used-up marks live as timed states on the wearer, since the hooks are const and the settings
 * stay unchanged during battle. effectType also sets the trait's place among the after-damage
 * hooks.
 */
#pragma once
#include "engine/core/name.h"
#include "skills/traits/equipment/exclusive_trait.h"

enum class VestExclusiveTraitType {
  PeriodicRegen,
  HighHealthDamageReduction,
  CritDamageReduction,
  DeathProtection,
  RetaliateSlow
};
ENUM_NAMES(VestExclusiveTraitType, PeriodicRegen, HighHealthDamageReduction, CritDamageReduction,
           DeathProtection, RetaliateSlow)

// Vests heal, soften hits, prevent one death or slow attackers.
struct VestExclusiveTraitSO : ExclusiveTraitSO {
  using enum VestExclusiveTraitType;
  VestExclusiveTraitType effectType = PeriodicRegen;
  // Counts both before the first heal and between later heals.
  float regenIntervalSeconds = 10;
  // A fraction of maximum health, so 0.05 is 5 percent; a negative value heals 0.
  float regenPercentOfMaxHealth = 0.05f;
  float highHealthThreshold = 0.8f;
  float highHealthDamageReductionPercent = 0.1f;
  float critDamageReductionPercent = 0.4f;  // of the whole multiplier
  // Starts only after a successful recovery, and is separate from the mark that lasts the whole
  // battle.
  float deathProtectionInvulnerableDuration = 1;
  float retaliateSlowChance = 0.1f;
  // The sign does not matter, because the slow uses the negated absolute value.
  float retaliateAttackSpeedPenalty = 0.5f;
  float retaliateSlowDurationSeconds = 2;

  // Death protection runs first, so that the other traits see the wearer alive.
  int AfterTakeDamagePriority() const override { return effectType == DeathProtection ? -100 : 0; }
  void OnBattleStarted(CharacterRuntime& runtime) const override;
  void OnBattleTick(CharacterRuntime& runtime, float) const override;
  void OnBeforeTakeDamage(CharacterRuntime& runtime, DamageInfo& info) const override;
  void OnAfterTakeDamage(CharacterRuntime& runtime, const DamageInfo& info,
                         const DamageResult& result) const override;

  FIELDS_AFTER(ExclusiveTraitSO, effectType, regenIntervalSeconds, regenPercentOfMaxHealth,
               highHealthThreshold, highHealthDamageReductionPercent, critDamageReductionPercent,
               deathProtectionInvulnerableDuration, retaliateSlowChance, retaliateAttackSpeedPenalty,
               retaliateSlowDurationSeconds)

 private:
  void StartRegenCooldown(CharacterRuntime& runtime) const;
  void ApplyHighHealthDamageReduction(const CharacterRuntime& runtime, DamageInfo& info) const;
  void ApplyCritDamageReduction(DamageInfo& info) const;
  void TryApplyDeathProtection(CharacterRuntime& runtime, const DamageResult& result) const;
  void TryApplyRetaliateSlow(const DamageInfo& info, const DamageResult& result) const;
  // While this state is present, ticks do not heal.
  Name GetPeriodicRegenCooldownStateKey() const { return "VestTrait.PeriodicRegenCooldown." + traitId; }
  // Built from a different prefix than the regeneration key, so the two states cannot be confused
  // for the same traitId.
  Name GetDeathProtectionConsumedStateKey() const { return "VestTrait.DeathProtectionConsumed." + traitId; }
};
