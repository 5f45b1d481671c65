/*
 * Carries out whichever accessory effect the trait object is set to. The game's hooks arrive here
 * for every accessory, and each compares effectType before it acts. Mana is watched on every
 * battle tick, wounds are weighed as an attack or cast begins, and kills by skill or basic attack
 * lead to the same buff. What must outlast a single call is kept on the character as timed states
 * and modifiers.
 */
#include "skills/traits/equipment/accessory.h"

#include <algorithm>
#include "characters/abilities/basic_attack_trait_context.h"
#include "characters/abilities/skill_context.h"
#include "characters/character_runtime.h"
#include "engine/core/name.h"
#include "engine/core/vec.h"
#include "skills/timed_effects.h"
#include "skills/traits/trait_effects.h"
#include "skills/unit_choice.h"

float AccessoryExclusiveTraitSO::GetCriticalDamageCapBonus(const CharacterRuntime&) const {
  return BonusIf(effectType == CriticalDamageCapIncrease, criticalDamageCapBonus);
}

float AccessoryExclusiveTraitSO::GetCriticalRateCapBonus(const CharacterRuntime&) const {
  return BonusIf(effectType == CriticalRateCapIncrease, criticalRateCapBonus);
}

void AccessoryExclusiveTraitSO::OnBattleTick(CharacterRuntime& runtime, float) const {
  if (effectType == LowManaRestoreOnce) TryRestoreLowManaOnce(runtime);
}

void AccessoryExclusiveTraitSO::OnBeforeBasicAttack(CharacterRuntime& runtime,
                                                    BasicAttackTraitContext& context) const {
  // Multiplies what is already in the context, so this bonus compounds with those of other traits.
  if (effectType == MissingHealthDamageBoost)
    context.damageMultiplier *= 1 + GetMissingHealthDamageBonus(runtime);
}

void AccessoryExclusiveTraitSO::OnBeforePrimarySkillCast(CharacterRuntime& runtime,
                                                         SkillContext& context) const {
  // Health is read before the cast, so wounds taken during it don't raise the bonus.
  if (effectType == MissingHealthDamageBoost)
    context.finalDamageMultiplier *= 1 + GetMissingHealthDamageBonus(runtime);
}

void AccessoryExclusiveTraitSO::OnKilledTarget(CharacterRuntime& runtime, CharacterRuntime&, SkillContext&,
                                               const DamageResult&) const {
  if (effectType == KillAttackSpeedBoost) ApplyKillAttackSpeedBuff(runtime);
}

void AccessoryExclusiveTraitSO::OnKilledTargetByBasicAttack(CharacterRuntime& runtime, CharacterRuntime&,
                                                            BasicAttackTraitContext&,
                                                            const DamageResult&) const {
  // Basic attacks report kills through their own hook, so without this one only skill kills would
  // give the buff.
  if (effectType == KillAttackSpeedBoost) ApplyKillAttackSpeedBuff(runtime);
}

void AccessoryExclusiveTraitSO::TryRestoreLowManaOnce(CharacterRuntime& runtime) const {
  const float maximum = runtime.Stats().maxMana.GetValue();
  // A character without mana is left out first, which also avoids dividing by zero. With 200
  // maximum mana and a threshold of 0.3, the restore comes at 60 or less.
  if (maximum <= 0 || Clamp01(runtime.Stats().currentMana / maximum) > Clamp01(manaThreshold)) return;
  const Name consumed = GetLowManaRestoreConsumedStateKey();
  if (runtime.HasTimedState(consumed)) return;
  RestoreManaShare(runtime, manaRestorePercent);
  // Lasts the whole battle, so later ticks at low mana stop at the check above.
  runtime.AddTimedState(consumed, TimedState::WholeBattle);
}

void AccessoryExclusiveTraitSO::ApplyKillAttackSpeedBuff(CharacterRuntime& runtime) const {
  // The source id is the same for every kill, so another kill refreshes this buff instead of
  // adding a second one. A negative bonus counts as 0.
  RefreshTimedModifier(runtime.Stats().attackSpeedMultiplier,
                       {.value = std::max(killAttackSpeedBonusPercent, 0.0f),
                        .type = StatModType::Percent,
                        .sourceId = GetKillAttackSpeedBuffSourceId(),
                        .seconds = TraitDuration(killAttackSpeedDurationSeconds)});
}

float AccessoryExclusiveTraitSO::GetMissingHealthDamageBonus(const CharacterRuntime& runtime) const {
  // Grows evenly with lost health: at 40 percent health and a maximum of 0.3, the bonus is 0.3 *
  // 0.6 = 0.18, so damage is multiplied by 1.18.
  return std::max(maxMissingHealthDamageBonusPercent, 0.0f) * (1 - HealthRatio(runtime));
}
