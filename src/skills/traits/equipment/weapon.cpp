/*
 * Shapes basic attacks by writing into the attack context or by weakening the target. Before the
 * attack, the selected effect can request extra shots or raise the damage multiplier. After it,
 * the damage result decides whether armor break or knockback may happen. Shots and knockback are
 * only requested through context fields, whereas armor break changes the target's resistance
 * directly.
 */
#include "skills/traits/equipment/weapon.h"

#include <fmt/format.h>
#include <algorithm>
#include <string>
#include "battle/units/battle_unit_runtime.h"
#include "characters/abilities/basic_attack_trait_context.h"
#include "characters/abilities/trait_mechanisms.h"
#include "characters/character_runtime.h"
#include "engine/core/random.h"
#include "engine/core/text.h"
#include "skills/skill_hits.h"
#include "skills/timed_effects.h"
#include "skills/traits/trait_effects.h"

float WeaponExclusiveTraitSO::GetBasicAttackManaCostFlatReduction(const CharacterRuntime&) const {
  return BonusIf(effectType == ReduceManaCost, manaCostReduction);
}

void WeaponExclusiveTraitSO::OnBeforeBasicAttack(CharacterRuntime&, BasicAttackTraitContext& context) const {
  // A blocked attack leaves before any roll or request. The mana cost query gets no context, so
  // this flag does not affect it.
  if (!context.canTriggerTraitEffects) return;
  if (effectType == DoubleShot) TryRequestDoubleShot(context);
  if (effectType == ChainShot) TryRequestChainShot(context);
  if (effectType == BonusEliteBossDamage) ApplyEliteBossDamageBonus(context);
}

void WeaponExclusiveTraitSO::OnAfterBasicAttack(CharacterRuntime&, BasicAttackTraitContext& context,
                                                const DamageResult& result) const {
  if (!context.canTriggerTraitEffects) return;
  if (effectType == ArmorBreak) TryApplyArmorBreak(context, result);
  if (effectType == Knockback) TryRequestKnockback(context, result);
}

void WeaponExclusiveTraitSO::TryRequestDoubleShot(BasicAttackTraitContext& context) const {
  // An attack that is not a ranged shot returns before the roll.
  if (!IsRangedShot(context) || !TraitMechanisms::Roll(procChance)) return;
  context.requestRepeatShot = true;
  // A repeated shot has a multiplier of 1, unlike a chain shot, which takes its own from
  // followUpDamageMultiplier.
  context.repeatShotDamageMultiplier = 1;
}

void WeaponExclusiveTraitSO::TryRequestChainShot(BasicAttackTraitContext& context) const {
  if (!IsRangedShot(context)) return;
  // Makes no roll: procChance plays no part, so every eligible ranged shot asks for a chain.
  context.requestChainShot = true;
  context.chainShotDamageMultiplier = std::max(followUpDamageMultiplier, 0.0f);
}

void WeaponExclusiveTraitSO::ApplyEliteBossDamageBonus(BasicAttackTraitContext& context) const {
  // Any rank other than Normal qualifies, and a missing target is skipped. Multiplying keeps
  // earlier bonuses: a multiplier of 1.5 with the default 0.1 becomes 1.65.
  if (context.targetRuntime && context.targetRuntime->Template().enemyRank != EnemyRank::Normal)
    context.damageMultiplier *= 1 + std::max(eliteBossDamageBonusPercent, 0.0f);
}

void WeaponExclusiveTraitSO::TryApplyArmorBreak(const BasicAttackTraitContext& context,
                                                const DamageResult& result) const {
  // Only a dodge rules out the break here; final damage is not checked.
  if (result.isDodged || !TraitMechanisms::Roll(procChance) || !context.targetRuntime) return;
  // Accepts the two bounds in either order. std::minmax returns references to its arguments, which
  // here are fields that outlive the bindings; passing temporaries instead would leave them
  // dangling.
  const auto [least, most] =
      std::minmax(physicalResistReductionPercentMin, physicalResistReductionPercentMax);
  const float reduction = Random::Range(least, most);
  // A draw of 0 or less stops here, as negating it below would otherwise raise the resistance or
  // add an empty debuff.
  if (reduction <= 0) return;
  RefreshTimedModifier(context.targetRuntime->Stats().physicalResist,
                       {.value = -reduction,
                        .type = StatModType::Percent,
                        .sourceType = StatModSourceType::Debuff,
                        .sourceId = BuildArmorBreakSourceId(context),
                        .seconds = TraitDuration(armorBreakDurationSeconds)});
}

void WeaponExclusiveTraitSO::TryRequestKnockback(BasicAttackTraitContext& context,
                                                 const DamageResult& result) const {
  if (!IsEffectiveHit(result) || !TraitMechanisms::Roll(procChance)) return;
  context.requestKnockback = true;
  // A granted knockback has a distance of at least 1, even if the setting is 0 or negative.
  context.knockbackDistance = std::max(knockbackDistance, 1);
}

std::string WeaponExclusiveTraitSO::BuildArmorBreakSourceId(const BasicAttackTraitContext& context) const {
  const CharacterRuntime* attacker = context.attackerUnit ? context.attackerUnit->character.get() : nullptr;
  // A missing attacker and a blank character id both give "Unknown". Trait "t" used by character
  // "c" with instance number 2 gives "t|ArmorBreak|c|2"; with no attacker it gives
  // "t|ArmorBreak|Unknown|0", an id that all such breaks of this trait share.
  const bool hasId = attacker && !IsBlank(attacker->CharacterId());
  return fmt::format("{}|ArmorBreak|{}|{}", traitId, hasId ? attacker->CharacterId() : "Unknown",
                     attacker ? attacker->InstanceNumber() : 0);
}
