/*
 * Merges this trait's chance and multiplier into the context's.
 */
#include "skills/traits/before_cast/dual_cast.h"

#include <algorithm>
#include "characters/abilities/skill_context.h"
#include "engine/core/vec.h"

void PrimarySkillDualCastTraitSO::OnBeforePrimarySkillCast(CharacterRuntime&, SkillContext& context) const {
  context.dualCastChance = Clamp01(std::max(context.dualCastChance, triggerChance));
  // A merged value of 0 counts as unset: 0 and 0.8 give 0.8, then 0.6 lowers it to 0.6.
  const float lowest = std::min(context.dualCastEffectMultiplier, effectMultiplier);
  context.dualCastEffectMultiplier = Clamp01(lowest > 0 ? lowest : effectMultiplier);
}
