/*
 * Raises the context's heal multiplier for a badly hurt target.
 */
#include "skills/traits/before_cast/low_health_heal_bonus.h"

#include <algorithm>
#include "characters/abilities/skill_context.h"
#include "engine/core/vec.h"
#include "skills/unit_choice.h"

void PrimarySkillLowHealthHealBonusTraitSO::OnBeforePrimarySkillCast(CharacterRuntime&,
                                                                     SkillContext& context) const {
  // Health exactly at the threshold earns nothing. Two copies of 0.3 multiply to 1.69, not 1.6.
  if (context.target && HealthRatio(*context.target) < Clamp01(healthThreshold))
    context.finalHealMultiplier *= 1 + std::max(bonusMultiplier, 0.0f);
}
