/*
 * Passes the charge's stored hit list to the shared debuff routine, with attack speed as the stat
 * to lower.
 */
#include "skills/traits/after_cast/charge_attack_speed_debuff.h"

#include "characters/abilities/skill_context.h"
#include "characters/abilities/skill_runtime_keys.h"

void ExplosiveChargeAttackSpeedDebuffTraitSO::OnAfterPrimarySkillCast(CharacterRuntime&,
                                                                      SkillContext& context,
                                                                      const DamageResult&) const {
  // The routine drops the sign, so -0.2 and 0.2 both take off 20 percent.
  DebuffHitTargets(context, ExplosiveChargeKeys::RuntimeKeyHitTargets, StatType::AttackSpeedMultiplier,
                   attackSpeedMultiplierPenalty, "ASDown");
}
