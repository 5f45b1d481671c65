/*
 * Writes trait bonuses into the cast's runtime store before the primary skill runs, so that the
 * skill can read them from there by key. The additive traits first ask TryMarkTraitApplication
 * whether this copy may act on the cast, then add an amount that is never negative.
 */
#include "skills/traits/tuning/cast_parameter_traits.h"

#include <algorithm>

#include "characters/abilities/skill_context.h"
#include "characters/abilities/skill_runtime_keys.h"
#include "characters/abilities/trait_mechanisms.h"
#include "engine/core/text.h"

void AcidBombProjectileCountTraitSO::OnBeforePrimarySkillCast(CharacterRuntime&,
                                                              SkillContext& context) const {
  // The mark comes before the write, so a refused copy leaves the store untouched.
  if (TryMarkTraitApplication(context))
    context.AddRuntime(AcidBombVolleyKeys::RuntimeKeyAdditionalProjectileCount,
                       std::max(additionalProjectileCount, 0));
}

void ExplosiveChargeCenterDamageTraitSO::OnBeforePrimarySkillCast(CharacterRuntime&,
                                                                  SkillContext& context) const {
  // A negative setting adds 0, so the trait can't weaken the centre.
  if (TryMarkTraitApplication(context))
    context.AddRuntime(ExplosiveChargeKeys::RuntimeKeyCenterDamageMultiplierAdd,
                       std::max(centerDamageMultiplierAdd, 0.0f));
}

void ExplosiveChargeCrossRangeTraitSO::OnBeforePrimarySkillCast(CharacterRuntime&,
                                                                SkillContext& context) const {
  // Two copies with a bonus of 1 add 2 in total if both pass the mark.
  if (TryMarkTraitApplication(context))
    context.AddRuntime(ExplosiveChargeKeys::RuntimeKeyCrossRangeBonus, std::max(crossRangeBonus, 0));
}

void ExplosiveChargeDiagonalTraitSO::OnBeforePrimarySkillCast(CharacterRuntime&,
                                                              SkillContext& context) const {
  // Uses the mechanism directly, since this class doesn't derive from CastLimitedTraitSO. Setting
  // true again changes nothing, so further copies have no added effect.
  if (TraitMechanisms::TryMarkAppliedOnce(context, *this, allowDuplicateTraitStacking))
    context.SetRuntime(ExplosiveChargeKeys::RuntimeKeyIncludeDiagonals, true);
}

void ExplosiveChargeSplashDamageTraitSO::OnBeforePrimarySkillCast(CharacterRuntime&,
                                                                  SkillContext& context) const {
  if (TryMarkTraitApplication(context))
    context.AddRuntime(ExplosiveChargeKeys::RuntimeKeySplashDamageMultiplierAdd,
                       std::max(splashDamageMultiplierAdd, 0.0f));
}

void PrimarySkillDurationBonusTraitSO::OnBeforePrimarySkillCast(CharacterRuntime&,
                                                                SkillContext& context) const {
  // The key is tested first, so a trait with a blank key doesn't use up an application. The key is
  // data, so this trait can lengthen whatever duration a skill reads under that name.
  if (!IsBlank(runtimeKey) && TryMarkTraitApplication(context))
    context.AddRuntime(Name(runtimeKey), std::max(bonusDurationSeconds, 0.0f));
}
