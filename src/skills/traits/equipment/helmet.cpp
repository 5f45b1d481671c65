/*
 * Changes an incoming hit before it lands, or restores mana when a debuff arrives. Each effect
 * edits a different part of DamageInfo: the critical bonus, the dodge rate, the base damage or the
 * dodge cap. The first-hit effect also leaves a mark on the wearer, which later hits check.
 */
#include "skills/traits/equipment/helmet.h"

#include <algorithm>
#include "characters/abilities/trait_mechanisms.h"
#include "characters/character_runtime.h"
#include "engine/core/name.h"
#include "engine/core/vec.h"
#include "skills/traits/trait_effects.h"
#include "skills/unit_choice.h"

float HelmetExclusiveTraitSO::GetDodgeRateCapBonus(const CharacterRuntime&) const {
  return BonusIf(effectType == DodgeCapIncrease, dodgeCapBonus);
}

void HelmetExclusiveTraitSO::OnBeforeTakeDamage(CharacterRuntime& runtime, DamageInfo& info) const {
  if (effectType == CritDamageMitigation) TryMitigateCriticalDamage(info);
  if (effectType == LowHealthDodge) ApplyLowHealthDodge(runtime, info);
  if (effectType == FirstHitDamageReduction) TryApplyFirstHitDamageReduction(runtime, info);
  info.targetDodgeRateCapBonus += GetDodgeRateCapBonus(runtime);
}

void HelmetExclusiveTraitSO::OnDebuffApplied(CharacterRuntime& runtime, StatType, const StatModifier&) const {
  if (effectType == RestoreManaOnDebuff) RestoreManaShare(runtime, debuffManaRestorePercent);
}

void HelmetExclusiveTraitSO::TryMitigateCriticalDamage(DamageInfo& info) const {
  // The roll comes second, so hits that cannot be critical never use one.
  if (CanBeCritical(info) && TraitMechanisms::Roll(triggerChance))
    SoftenCriticalBonus(info, critBonusReductionPercent);
}

void HelmetExclusiveTraitSO::ApplyLowHealthDodge(const CharacterRuntime& runtime, DamageInfo& info) const {
  // The comparison is strict: with a threshold of 0.3, a wearer at 25 percent health gets the
  // bonus, and one at exactly the threshold does not.
  if (HealthRatio(runtime) < Clamp01(lowHealthThreshold))
    info.targetBonusDodgeRate += std::max(lowHealthDodgeBonus, 0.0f);
}

void HelmetExclusiveTraitSO::TryApplyFirstHitDamageReduction(CharacterRuntime& runtime,
                                                             DamageInfo& info) const {
  const Name consumed = GetFirstHitConsumedStateKey();
  // A hit without base damage returns before the mark is set, so it does not use up the reduction.
  if (info.baseDamage <= 0 || runtime.HasTimedState(consumed)) return;
  info.baseDamage *= TraitMechanisms::RemainingShare(firstHitDamageReductionPercent);
  // The mark is set before the hit's outcome is known here, and it lasts for the whole battle.
  runtime.AddTimedState(consumed, TimedState::WholeBattle);
}
