/*
 * Collects the settings and hooks of a helmet trait. Most of its work happens in the hook before
 * damage, which hands the hit to the private method of the selected effect. Whether the first hit
 * was already softened is stored on the wearer, not in this const-used object.
 */
#pragma once
#include "engine/core/name.h"
#include "skills/traits/equipment/exclusive_trait.h"

enum class HelmetExclusiveTraitType {
  CritDamageMitigation,
  LowHealthDodge,
  FirstHitDamageReduction,
  RestoreManaOnDebuff,
  DodgeCapIncrease
};
ENUM_NAMES(HelmetExclusiveTraitType, CritDamageMitigation, LowHealthDodge, FirstHitDamageReduction,
           RestoreManaOnDebuff, DodgeCapIncrease)

// Helmets soften or avoid hits, or turn debuffs into mana.
struct HelmetExclusiveTraitSO : ExclusiveTraitSO {
  using enum HelmetExclusiveTraitType;
  HelmetExclusiveTraitType effectType = CritDamageMitigation;
  // Read only by CritDamageMitigation; the other helmet effects do not roll.
  float triggerChance = 0.5f;
  // With 0.5, a multiplier of 2 has a bonus part of 1 and drops to 1.5.
  float critBonusReductionPercent = 0.5f;  // of the multiplier's part above 1
  float lowHealthThreshold = 0.3f;
  float lowHealthDodgeBonus = 0.1f;
  float firstHitDamageReductionPercent = 0.5f;
  float debuffManaRestorePercent = 0.03f;
  float dodgeCapBonus = 0.1f;

  float GetDodgeRateCapBonus(const CharacterRuntime&) const override;
  void OnBeforeTakeDamage(CharacterRuntime& runtime, DamageInfo& info) const override;
  void OnDebuffApplied(CharacterRuntime& runtime, StatType, const StatModifier&) const override;

  FIELDS_AFTER(ExclusiveTraitSO, effectType, triggerChance, critBonusReductionPercent, lowHealthThreshold,
               lowHealthDodgeBonus, firstHitDamageReductionPercent, debuffManaRestorePercent, dodgeCapBonus)

 private:
  void TryMitigateCriticalDamage(DamageInfo& info) const;
  void ApplyLowHealthDodge(const CharacterRuntime& runtime, DamageInfo& info) const;
  void TryApplyFirstHitDamageReduction(CharacterRuntime& runtime, DamageInfo& info) const;
  // The traitId keeps helmets with different trait ids from using up each other's first-hit
  // reduction.
  Name GetFirstHitConsumedStateKey() const { return "HelmetTrait.FirstHitConsumed." + traitId; }
};
