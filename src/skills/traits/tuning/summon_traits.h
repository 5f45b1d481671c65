/*
 * Declares traits that act before the primary skill is cast and leave their settings in the cast's
 * store. None of them changes the carrier itself. Two have a switch for duplicate copies; the
 * other three act with every copy.
 */
#pragma once
#include "basics/trait_definition.h"

// Traits that tune the drones of their carrier's cast, through the cast's store.

enum class SummonScaledStat { MaxHealth, Attack };
// Keep in step with the enum above.
ENUM_NAMES(SummonScaledStat, MaxHealth, Attack)

struct PrimarySkillSummonCountTraitSO : CharacterTraitDefinitionSO {
  // The largest count among the copies wins, so two traits of 2 still summon 2.
  int summonCount = 2;
  // Raised to summonCount if it is smaller.
  int maxLivingSummonCount = 2;
  // The price of more drones: 0.7 leaves each with 70 percent of its attack. Negative values count
  // as 0.
  float attackScaleMultiplier = 0.7f;
  bool allowDuplicateTraitStacking = true;

  void OnBeforePrimarySkillCast(CharacterRuntime&, SkillContext& context) const override;

  FIELDS_AFTER(CharacterTraitDefinitionSO, summonCount, maxLivingSummonCount, attackScaleMultiplier,
               allowDuplicateTraitStacking)
};

struct PrimarySkillSummonEntryResistTraitSO : CharacterTraitDefinitionSO {
  // Added as given, so a negative bonus lowers the resist.
  float physicalResistBonus = 20;
  float magicResistBonus = 20;

  void OnBeforePrimarySkillCast(CharacterRuntime&, SkillContext& context) const override;

  FIELDS_AFTER(CharacterTraitDefinitionSO, physicalResistBonus, magicResistBonus)
};

struct PrimarySkillSummonHitDodgeDebuffTraitSO : CharacterTraitDefinitionSO {
  // Negative because it is a reduction; a positive value would raise dodge.
  float dodgeDebuffPercent = -0.8f;
  // Negative durations count as 0.
  float durationSeconds = 3;

  void OnBeforePrimarySkillCast(CharacterRuntime&, SkillContext& context) const override;

  FIELDS_AFTER(CharacterTraitDefinitionSO, dodgeDebuffPercent, durationSeconds)
};

struct PrimarySkillSummonOwnerManaRestoreTraitSO : CharacterTraitDefinitionSO {
  // A value of 0 or less turns the trait off.
  float manaRestoreOnHit = 1;
  bool allowDuplicateTraitStacking = true;

  void OnBeforePrimarySkillCast(CharacterRuntime&, SkillContext& context) const override;

  FIELDS_AFTER(CharacterTraitDefinitionSO, manaRestoreOnHit, allowDuplicateTraitStacking)
};

struct PrimarySkillSummonStatScaleTraitSO : CharacterTraitDefinitionSO {
  // One trait scales one stat; scaling both takes two traits.
  SummonScaledStat scaledStat = SummonScaledStat::MaxHealth;
  // Goes under an additive key, apart from the attackScaleMultiplier product, so 0.3 twice adds
  // 0.6.
  float scaleAddPercent = 0.3f;

  void OnBeforePrimarySkillCast(CharacterRuntime&, SkillContext& context) const override;

  FIELDS_AFTER(CharacterTraitDefinitionSO, scaledStat, scaleAddPercent)
};
