/*
 * Raises the share of physical resistance that the cast ignores.
 */
#include "skills/traits/before_cast/ignore_physical_resist.h"

#include <algorithm>
#include "characters/abilities/skill_context.h"
#include "engine/core/vec.h"

void PrimarySkillIgnorePhysicalResistTraitSO::OnBeforePrimarySkillCast(CharacterRuntime&,
                                                                       SkillContext& context) const {
  float& ignored = context.ignorePhysicalResistPercent;
  // From 0.8, a copy of 0.3 gives 1 when added, otherwise 0.8 stays.
  ignored = Clamp01(stackAdditively ? ignored + ignorePercent : std::max(ignored, ignorePercent));
}
