/*
 * Answers a hit on the carrier with a chance to stun whoever dealt it.
 */
#include "skills/traits/general/retaliate_stun.h"

#include "characters/abilities/trait_mechanisms.h"
#include "characters/character_runtime.h"
#include "skills/traits/trait_effects.h"

void RetaliateStunTraitSO::OnAfterTakeDamage(CharacterRuntime& runtime, const DamageInfo& info,
                                             const DamageResult& result) const {
  // A carrier killed by the hit doesn't retaliate, and damage taken over for an ally never
  // triggers the stun, whatever the flags say.
  if (!runtime.IsAlive() || info.isSharedDamage || (ignoreReflectedDamage && info.isReflectedDamage)) return;
  if ((ignoreDodgedDamage && result.isDodged) || (requireActualDamage && result.finalDamage <= 0)) return;
  if (IsLivingOther(info.sourceRuntime, runtime) && TraitMechanisms::Roll(triggerChance))
    info.sourceRuntime->ApplyStun(stunDurationSeconds, popupText);
}
