/*
 * Scales the context's mana cost before the cast.
 */
#include "skills/traits/before_cast/mana_cost_multiplier.h"

#include <algorithm>
#include "characters/abilities/skill_context.h"

void PrimarySkillManaCostMultiplierTraitSO::OnBeforePrimarySkillCast(CharacterRuntime&,
                                                                     SkillContext& context) const {
  // A cost of 50 at 0.7 becomes 35; a negative multiplier counts as 0 and makes the cast free.
  if (TryMarkTraitApplication(context))
    context.manaCost = std::max(context.manaCost * std::max(manaCostMultiplier, 0.0f), 0.0f);
}
