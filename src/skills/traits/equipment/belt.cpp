/*
 * Turns the selected belt effect into a cap bonus, a timed attack boost or restored mana. The
 * boost is applied once from the battle-start hook and then runs on its own timer. The dodge cap
 * bonus is both a query answer and an addition to each incoming hit.
 */
#include "skills/traits/equipment/belt.h"

#include <algorithm>
#include "characters/character_runtime.h"
#include "skills/timed_effects.h"
#include "skills/traits/trait_effects.h"

float BeltExclusiveTraitSO::GetDodgeRateCapBonus(const CharacterRuntime&) const {
  return BonusIf(effectType == DodgeCapIncrease, dodgeCapBonus);
}

float BeltExclusiveTraitSO::GetCriticalDamageCapBonus(const CharacterRuntime&) const {
  return BonusIf(effectType == CriticalDamageCapIncrease, criticalDamageCapBonus);
}

void BeltExclusiveTraitSO::OnBattleStarted(CharacterRuntime& runtime) const {
  if (effectType != OpeningAttackBoost) return;
  // The fixed source id lets a repeated start renew this boost instead of stacking a second one. A
  // negative percentage becomes 0, so it cannot weaken the wearer.
  RefreshTimedModifier(runtime.Stats().attack, {.value = std::max(openingAttackBoostPercent, 0.0f),
                                                .type = StatModType::Percent,
                                                .sourceId = GetOpeningAttackBoostSourceId(),
                                                .seconds = TraitDuration(openingAttackBoostDurationSeconds)});
}

void BeltExclusiveTraitSO::OnBeforeTakeDamage(CharacterRuntime& runtime, DamageInfo& info) const {
  // Adds to the hit's bonus so that amounts from other sources survive. It is 0 unless
  // DodgeCapIncrease is selected.
  info.targetDodgeRateCapBonus += GetDodgeRateCapBonus(runtime);
}

void BeltExclusiveTraitSO::OnAfterTakeDamage(CharacterRuntime& runtime, const DamageInfo&,
                                             const DamageResult& result) const {
  if (effectType == RestoreManaOnDodge && result.isDodged) RestoreManaShare(runtime, dodgeManaRestorePercent);
}
