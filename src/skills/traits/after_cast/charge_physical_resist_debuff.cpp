/*
 * Passes the charge's stored hit list to the shared debuff routine, with physical resistance as
 * the stat to lower.
 */
#include "skills/traits/after_cast/charge_physical_resist_debuff.h"

#include "characters/abilities/skill_context.h"
#include "characters/abilities/skill_runtime_keys.h"

void ExplosiveChargePhysicalResistDebuffTraitSO::OnAfterPrimarySkillCast(CharacterRuntime&,
                                                                         SkillContext& context,
                                                                         const DamageResult&) const {
  // Lasts 3 seconds by default, because the constructor replaces the base's 2.
  DebuffHitTargets(context, ExplosiveChargeKeys::RuntimeKeyHitTargets, StatType::PhysicalResist,
                   physicalResistPenalty, "PhysResDown");
}
