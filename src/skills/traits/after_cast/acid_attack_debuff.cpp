/*
 * After the cast, hands the base class the context key of the acid's hit list, together with the
 * stat to lower and the penalty.
 */
#include "skills/traits/after_cast/acid_attack_debuff.h"

#include "characters/abilities/skill_context.h"
#include "characters/abilities/skill_runtime_keys.h"

void AcidBombAttackDebuffTraitSO::OnAfterPrimarySkillCast(CharacterRuntime&, SkillContext& context,
                                                          const DamageResult&) const {
  DebuffHitTargets(context, AcidBombVolleyKeys::RuntimeKeyHitTargets, StatType::Attack, attackPenaltyPercent,
                   "AttackDown");
}
