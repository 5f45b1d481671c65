/*
 * After a cast, cuts the remaining cooldown through the caster's view if the context reports a
 * heal on a badly hurt primary target.
 */
#include "skills/traits/after_cast/cooldown_reduce_on_critical_heal.h"

#include "characters/abilities/skill_context.h"
#include "characters/character_runtime.h"
#include "characters/character_view.h"

void PrimarySkillCooldownReduceOnCriticalHealTraitSO::OnAfterPrimarySkillCast(CharacterRuntime& runtime,
                                                                              SkillContext& context,
                                                                              const DamageResult&) const {
  ICharacterView* view = runtime.OwnerCharacter();
  // The comparison is strict: at a threshold of 0.1, a recorded ratio of exactly 0.1 gives no
  // reduction.
  if (view && context.healedPrimaryTarget && context.healedTargetHealthRatio < criticalHealthThreshold)
    view->ReducePrimarySkillCooldownRemaining(cooldownReductionPercent);
}
