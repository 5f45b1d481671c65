/*
 * Shortens or lengthens the context's cooldown before the cast.
 */
#include "skills/traits/before_cast/cooldown_multiplier.h"

#include <algorithm>
#include "characters/abilities/skill_context.h"

void PrimarySkillCooldownMultiplierTraitSO::OnBeforePrimarySkillCast(CharacterRuntime&,
                                                                     SkillContext& context) const {
  // Two copies of 0.7 turn 10 seconds into 7, then 4.9.
  if (TryMarkTraitApplication(context))
    context.cooldown = std::max(context.cooldown * std::max(cooldownMultiplier, 0.0f), 0.0f);
}
