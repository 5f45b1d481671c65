/*
 * Rolls for a stun on the target once a basic attack has resolved, after the result has passed the
 * dodge and damage filters.
 */
#include "skills/traits/general/basic_attack_stun.h"

#include "characters/abilities/basic_attack_trait_context.h"
#include "characters/abilities/trait_mechanisms.h"
#include "characters/character_runtime.h"
#include "skills/traits/trait_effects.h"

void BasicAttackStunTraitSO::OnAfterBasicAttack(CharacterRuntime& runtime, BasicAttackTraitContext& context,
                                                const DamageResult& result) const {
  if (!context.canTriggerTraitEffects) return;
  if ((ignoreDodgedDamage && result.isDodged) || (requireActualDamage && result.finalDamage <= 0)) return;
  // The roll comes last, so no chance is drawn for a missing or dead target or for the carrier
  // itself.
  if (IsLivingOther(context.targetRuntime, runtime) && TraitMechanisms::Roll(triggerChance))
    context.targetRuntime->ApplyStun(stunDurationSeconds, popupText);
}
