/*
 * After a primary skill cast in the required state, adds a stack to a chosen stat of the caster.
 */
#include "skills/traits/fortify/buff_caster_stat.h"

#include "characters/abilities/skill_context.h"
#include "characters/character_runtime.h"
#include "skills/traits/trait_effects.h"

void PrimarySkillBuffCasterStatWhileStateTraitSO::OnAfterPrimarySkillCast(CharacterRuntime& runtime,
                                                                          SkillContext& context,
                                                                          const DamageResult&) const {
  // The state is checked before the cast is marked.
  if (!IsInState(runtime) || !TryMarkTraitApplication(context)) return;
  // Reading the remaining time at the cast makes later stacks shorter, so they end together with
  // the state.
  AddStack(*this, runtime.Stats().GetStat(statType),
           {.tag = "StateBuff", .cap = maxSimultaneousStacksOnCaster},
           {.value = value, .type = modType, .seconds = StateSecondsLeft(runtime)});
}
