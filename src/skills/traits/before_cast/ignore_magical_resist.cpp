/*
 * Raises the share of magic resistance that the cast ignores.
 */
#include "skills/traits/before_cast/ignore_magical_resist.h"

#include <algorithm>
#include "characters/abilities/skill_context.h"
#include "engine/core/vec.h"

void PrimarySkillIgnoreMagicalResistTraitSO::OnBeforePrimarySkillCast(CharacterRuntime&,
                                                                      SkillContext& context) const {
  float& ignored = context.ignoreMagicalResistPercent;
  const float share = Clamp01(ignorePercent);
  // Two copies of 0.3 give 0.6 when added, otherwise 0.3; the sum stops at 1.
  ignored = Clamp01(stackAdditively ? ignored + share : std::max(ignored, share));
}
