/*
 * Follows a cast with a second, true-damage hit that takes all the health its target has left.
 */
#include "skills/traits/after_cast/execute_threshold.h"

#include <algorithm>
#include "characters/abilities/skill_context.h"
#include "characters/abilities/trait_mechanisms.h"
#include "characters/character_runtime.h"
#include "engine/core/vec.h"
#include "skills/unit_choice.h"

void PrimarySkillExecuteThresholdTraitSO::OnAfterPrimarySkillCast(CharacterRuntime& runtime,
                                                                  SkillContext& context,
                                                                  const DamageResult&) const {
  // The mark comes before the target checks, so a copy that then finds nobody to execute has still
  // used it.
  if (!TraitMechanisms::TryMarkAppliedOnce(context, *this, allowDuplicateTraitStacking)) return;
  const CharacterPtr target = context.target;
  if (!target || !target->IsAlive() || runtime.IsOnSideOf(*target)) return;
  if (HealthRatio(*target) > Clamp01(executeHealthPercent)) return;
  // Asks for the health that is left, but at least 1: with 0.4 health remaining, the hit is for 1.
  target->ReceiveDamage(context.BuildDamageInfo(std::max(target->Stats().currentHealth, 1.0f),
                                                DamageType::True, false, 0, 1, "PrimarySkill_Execute"));
}
