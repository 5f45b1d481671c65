/*
 * Builds one magical hit per cast and hands it to FireVolley, whose callback then lowers both
 * resistances of the target it is given.
 */
#include "skills/modules/enemy/nearest_dual_hex.h"

#include <fmt/format.h>

#include <algorithm>

#include "characters/character_runtime.h"
#include "skills/skill_hits.h"
#include "skills/timed_effects.h"

bool EnemyNearestDualHexSkillModuleSO::Act(SkillContext& context, const BattleUnitPtr& caster) const {
  const DamageInfo hit =
      BuildSkillHit(context, context.ComputeFinalDamage(), DamageType::Magical, "EnemyNearestDualHex");
  return FireVolley(context, VolleyTargets(context, *caster), hit, RuntimeKeyHitTargets,
                    [this](SkillContext& cast, const CharacterPtr& target, const DamageResult&) {
                      ApplyHex(cast, *target);
                    });
}

// A caster refreshes its own hex; those of several casters add up.
void EnemyNearestDualHexSkillModuleSO::ApplyHex(const SkillContext& context, CharacterRuntime& target) const {
  // A reduction of zero or less skips the popup as well as the modifiers.
  if (resistReductionPercent <= 0) return;
  const std::string& skill = context.SkillId().IsBlank() ? name : context.SkillId().Text();
  // Each resistance gets its own modifier, with the stat's name in the source id to keep the two
  // apart. The value is negative and capped: 0.25 gives -0.25, and 1.5 gives -1. The duration is
  // at least 0.1 seconds.
  for (CharacterStat* resist : {&target.Stats().physicalResist, &target.Stats().magicResist})
    RefreshTimedModifier(
        *resist, {.value = -std::min(resistReductionPercent, 1.0f),
                  .type = StatModType::Percent,
                  .sourceType = StatModSourceType::Debuff,
                  .sourceId = fmt::format("{}|NearestDualHex|{}|{}", skill, context.caster->InstanceNumber(),
                                          NameOf(resist->Type())),
                  .seconds = std::max(debuffDurationSeconds, 0.1f)});
  ShowStatus(target, debuffPopupText);
}
