/*
 * Adjusts how the carrier fights at the moment the trait is applied.
 */
#include "skills/traits/general/battle_behavior.h"

#include <string>
#include "characters/character_runtime.h"
#include "engine/core/vec.h"

void BattleBehaviorTraitSO::OnApplied(CharacterRuntime& runtime, const std::string&) const {
  // The sum is clamped, not the bonus: 0.9 plus 0.3 gives 1.
  runtime.SetCurrentSkillCastChance(Clamp01(runtime.CurrentSkillCastChance() + addSkillCastChance));
  if (overrideTargetPolicy) runtime.SetCurrentTargetPolicy(targetPolicy);
}
