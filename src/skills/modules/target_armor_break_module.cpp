/*
 * Replaces a skill's hit with a temporary cut of the target's physical resistance. It finds a
 * living target, refreshes one modifier on it, shows the status text and then rewrites the context
 * so that later steps see this target and no damage.
 */
#include "skills/modules/target_armor_break_module.h"

#include <algorithm>

#include "characters/character_runtime.h"
#include "skills/skill_targets.h"
#include "skills/timed_effects.h"

bool PrimarySkillTargetArmorBreakModuleSO::ExecuteImpact(SkillContext& context, DamageResult& result) const {
  result = {};
  const CharacterPtr target = FindTarget(context);
  if (!target || !target->IsAlive()) return false;

  // The id holds no caster, so two casters of the same skill renew one effect on a target instead
  // of stacking two. The module's name stands in for a blank skill id.
  const std::string source =
      (context.SkillId().IsBlank() ? name : context.SkillId().Text()) + "|TargetArmorBreak";
  // A percentage of 0.3 becomes a modifier of -0.3, and one above 1 counts as 1. At 0 the old
  // modifier is still removed and none is added.
  RefreshTimedModifier(target->Stats().physicalResist, {.value = -Clamp01(armorBreakPercent),
                                                        .type = StatModType::Percent,
                                                        .sourceType = StatModSourceType::Debuff,
                                                        .sourceId = source,
                                                        .seconds = std::max(durationSeconds, 0.1f)});
  ShowStatus(*target, popupText);

  // FindTarget may have picked another opponent than the cast's, so the context must be updated.
  // The false flag keeps effects that need a damaged primary target from firing.
  context.target = context.damagedTarget = target;
  context.damagedPrimaryTarget = false;
  context.skipDefaultImpact = true;
  return true;
}
