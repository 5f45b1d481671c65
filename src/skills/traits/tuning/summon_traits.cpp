/*
 * Prepares the drone parameters of a cast by writing them to its runtime store, where the
 * summoning skill picks them up. Several traits may touch one key, so each value has its own way
 * to combine: counts and durations keep the largest, bonuses add up, and the attack multiplier is
 * a product.
 */
#include "skills/traits/tuning/summon_traits.h"

#include <algorithm>

#include "characters/abilities/skill_context.h"
#include "characters/abilities/skill_runtime_keys.h"
#include "characters/abilities/trait_mechanisms.h"
#include "engine/core/text.h"

// Raises a stored value but never lowers it: with 3 stored, a least of 2 leaves 3.
template <class T>
static void RaiseStoredTo(SkillContext& context, Name key, T least) {
  T present;
  context.TryGetRuntimeValue(key, present);
  context.SetRuntime(key, std::max(present, least));
}

// Negative amounts pass and lower the total; an amount near 0 doesn't create the key.
static void AddUnlessZero(SkillContext& context, Name key, float amount) {
  if (!Approximately(amount, 0)) context.AddRuntime(key, amount);
}

void PrimarySkillSummonCountTraitSO::OnBeforePrimarySkillCast(CharacterRuntime&,
                                                              SkillContext& context) const {
  // Marked before the writes because the multiplier below isn't idempotent: a copy that acts again
  // lowers attack again.
  if (!TraitMechanisms::TryMarkAppliedOnce(context, *this, allowDuplicateTraitStacking)) return;
  // At least one drone, even if the setting is 0 or negative.
  const int count = std::max(summonCount, 1);
  RaiseStoredTo(context, SummonDroneKeys::RuntimeKeySummonCount, count);
  // The living limit never falls below the count, so all drones of one cast fit: a count of 3 with
  // a limit of 2 stores 3.
  RaiseStoredTo(context, SummonDroneKeys::RuntimeKeyMaxLivingSummonCount,
                std::max(maxLivingSummonCount, count));
  float scale;
  // A missing multiplier counts as 1, the neutral factor.
  if (!context.TryGetRuntimeValue(SummonDroneKeys::RuntimeKeyAttackScaleMultiplier, scale)) scale = 1;
  // Two accepted copies at 0.7 store 0.49, while the count stays at 2.
  context.SetRuntime(SummonDroneKeys::RuntimeKeyAttackScaleMultiplier,
                     scale * std::max(attackScaleMultiplier, 0.0f));
}

void PrimarySkillSummonEntryResistTraitSO::OnBeforePrimarySkillCast(CharacterRuntime&,
                                                                    SkillContext& context) const {
  AddUnlessZero(context, SummonDroneKeys::RuntimeKeyPhysicalResistBonus, physicalResistBonus);
  AddUnlessZero(context, SummonDroneKeys::RuntimeKeyMagicResistBonus, magicResistBonus);
}

void PrimarySkillSummonHitDodgeDebuffTraitSO::OnBeforePrimarySkillCast(CharacterRuntime&,
                                                                       SkillContext& context) const {
  // The percentage adds up across copies, but the duration doesn't: two copies of 3 s still last 3
  // s.
  context.AddRuntime(SummonDroneKeys::RuntimeKeyHitDodgeDebuffPercent, dodgeDebuffPercent);
  RaiseStoredTo(context, SummonDroneKeys::RuntimeKeyHitDodgeDebuffDuration, std::max(durationSeconds, 0.0f));
}

void PrimarySkillSummonOwnerManaRestoreTraitSO::OnBeforePrimarySkillCast(CharacterRuntime&,
                                                                         SkillContext& context) const {
  // The amount is tested first, so a trait that restores nothing doesn't take the mark.
  if (manaRestoreOnHit > 0 &&
      TraitMechanisms::TryMarkAppliedOnce(context, *this, allowDuplicateTraitStacking))
    context.AddRuntime(SummonDroneKeys::RuntimeKeyOwnerManaRestoreOnHit, manaRestoreOnHit);
}

void PrimarySkillSummonStatScaleTraitSO::OnBeforePrimarySkillCast(CharacterRuntime&,
                                                                  SkillContext& context) const {
  // Attack has its own key; any other value of scaledStat goes to health.
  AddUnlessZero(context,
                scaledStat == SummonScaledStat::Attack ? SummonDroneKeys::RuntimeKeyAttackScaleAdd
                                                       : SummonDroneKeys::RuntimeKeyHealthScaleAdd,
                scaleAddPercent);
}
