/*
 * Declares traits that share one hook, OnBeforePrimarySkillCast, and differ in the store key they
 * write and the amount they add. Those built on CastLimitedTraitSO inherit its limit on
 * applications; the diagonal trait, which sets a flag, has its own switch.
 */
#pragma once
#include <string>

#include "skills/traits/cast_limited_trait.h"

// Traits that raise a parameter of the acid volley, the charge or the fortify stance in the cast's store.

struct AcidBombProjectileCountTraitSO : CastLimitedTraitSO {
  // Negative values count as 0.
  int additionalProjectileCount = 1;

  void OnBeforePrimarySkillCast(CharacterRuntime&, SkillContext& context) const override;

  FIELDS_AFTER(CastLimitedTraitSO, additionalProjectileCount)
};

struct ExplosiveChargeCenterDamageTraitSO : CastLimitedTraitSO {
  // Added to the multiplier, not multiplied with it: two accepted copies of 0.25 add 0.5.
  float centerDamageMultiplierAdd = 0.25f;

  void OnBeforePrimarySkillCast(CharacterRuntime&, SkillContext& context) const override;

  FIELDS_AFTER(CastLimitedTraitSO, centerDamageMultiplierAdd)
};

struct ExplosiveChargeCrossRangeTraitSO : CastLimitedTraitSO {
  int crossRangeBonus = 1;

  void OnBeforePrimarySkillCast(CharacterRuntime&, SkillContext& context) const override;

  FIELDS_AFTER(CastLimitedTraitSO, crossRangeBonus)
};

// Turns an option on, so it has no amount.
struct ExplosiveChargeDiagonalTraitSO : CharacterTraitDefinitionSO {
  // Passed to the once-per-cast mark.
  bool allowDuplicateTraitStacking = true;

  void OnBeforePrimarySkillCast(CharacterRuntime&, SkillContext& context) const override;

  FIELDS_AFTER(CharacterTraitDefinitionSO, allowDuplicateTraitStacking)
};

struct ExplosiveChargeSplashDamageTraitSO : CastLimitedTraitSO {
  // Stored under a different key from the centre bonus, so the two can be tuned separately.
  float splashDamageMultiplierAdd = 0.2f;

  void OnBeforePrimarySkillCast(CharacterRuntime&, SkillContext& context) const override;

  FIELDS_AFTER(CastLimitedTraitSO, splashDamageMultiplierAdd)
};

struct PrimarySkillDurationBonusTraitSO : CastLimitedTraitSO {
  // Must match the key the skill reads, or the bonus has no effect. A blank key disables the
  // trait.
  std::string runtimeKey = "HeavyFortify.DurationBonus";
  // In seconds; a negative value adds nothing.
  float bonusDurationSeconds = 2;

  void OnBeforePrimarySkillCast(CharacterRuntime&, SkillContext& context) const override;

  FIELDS_AFTER(CastLimitedTraitSO, runtimeKey, bonusDurationSeconds)
};
