/*
 * On a kill, clears the primary skill's cooldown and asks the caster's view for another cast.
 */
#include "skills/traits/after_cast/refresh_cooldown_on_kill.h"

#include "characters/abilities/skill_context.h"
#include "characters/abilities/trait_mechanisms.h"
#include "characters/character_runtime.h"
#include "characters/character_view.h"

void PrimarySkillRefreshCooldownOnKillTraitSO::OnKilledTarget(CharacterRuntime& runtime, CharacterRuntime&,
                                                              SkillContext& context,
                                                              const DamageResult&) const {
  ICharacterView* view = runtime.OwnerCharacter();
  // The mark is made even if there is no view.
  if (!TraitMechanisms::TryMarkAppliedOnce(context, *this, allowDuplicateTraitStacking) || !view) return;
  // Clear first, so the requested cast doesn't meet the cooldown of the one that killed.
  view->ResetPrimarySkillCooldown();
  view->RequestImmediatePrimarySkillCast();
}
