/*
 * Applies one selected bag effect, either by answering stat queries or by acting in combat hooks.
 * The queries answer 0 unless their effect is selected. A primary skill is handled at both ends:
 * its mana cost is changed in the context before the cast, and its damage result is read
 * afterwards. Basic attacks and primary skills pass their results to the same mana-restoring
 * helper.
 */
#include "skills/traits/equipment/bag.h"

#include <algorithm>
#include "characters/abilities/basic_attack_trait_context.h"
#include "characters/abilities/skill_context.h"
#include "characters/abilities/trait_mechanisms.h"
#include "characters/character_runtime.h"

int BagExclusiveTraitSO::GetSearchDropRarityTierOffsetBonus(const CharacterRuntime&) const {
  return BonusIf(effectType == SearchDropRarityBoost, searchDropRarityTierOffsetBonus);
}

float BagExclusiveTraitSO::GetCriticalRateCapBonus(const CharacterRuntime&) const {
  return BonusIf(effectType == CriticalRateCapIncrease, criticalRateCapBonus);
}

void BagExclusiveTraitSO::OnBeforePrimarySkillCast(CharacterRuntime&, SkillContext& context) const {
  if (effectType != PrimarySkillManaCostReduction) return;
  // Scales the cost already in the context, so earlier changes to it are kept and compounded. The
  // floor keeps a negative cost from leaving this hook.
  context.manaCost = std::max(
      context.manaCost * TraitMechanisms::RemainingShare(primarySkillManaCostReductionPercent), 0.0f);
}

void BagExclusiveTraitSO::OnAfterBasicAttack(CharacterRuntime& runtime, BasicAttackTraitContext&,
                                             const DamageResult& result) const {
  if (effectType == RestoreManaOnCritical) TryRestoreManaOnCritical(runtime, result);
}

void BagExclusiveTraitSO::OnAfterPrimarySkillCast(CharacterRuntime& runtime, SkillContext&,
                                                  const DamageResult& result) const {
  if (effectType == RestoreManaOnCritical) TryRestoreManaOnCritical(runtime, result);
}

void BagExclusiveTraitSO::TryRestoreManaOnCritical(CharacterRuntime& runtime,
                                                   const DamageResult& result) const {
  // A critical hit whose final damage is 0 restores nothing. A setting of 4 restores 4 per
  // qualifying result, while a negative setting becomes 0 and cannot drain mana.
  if (result.isCritical && result.finalDamage > 0)
    runtime.Stats().RestoreMana(std::max(restoreManaOnCritical, 0.0f));
}
