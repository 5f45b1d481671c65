/*
 * Runs a hero module's Act as the impact of a cast, and provides helpers for casts on the caster
 * and for buffs that last until the battle ends.
 */
#include "skills/modules/hero/hero_skill_module.h"

#include <utility>

#include "skills/skill_targets.h"

bool HeroImpactModuleSO::ExecuteImpact(SkillContext& context, DamageResult& result) const {
  const BattleUnitPtr caster = UnitOf(context.caster);
  const bool acted = caster && Act(context, caster);
  // A result is passed on only when Act succeeded and left one in the context; otherwise the
  // caller's result is overwritten with an empty one.
  result = acted && context.hasExecutedDamageResult ? context.executedDamageResult : DamageResult{};
  return acted;
}

bool HeroSelfCastModuleSO::TryResolveTarget(BattleUnitRuntime& caster, const SkillResolvedData&,
                                            BattleUnitPtr& target, int& requiredRange) const {
  target = caster.shared_from_this();
  requiredRange = 0;
  return true;
}

void HeroSelfCastModuleSO::AimAtCaster(SkillContext& context) {
  context.skipDefaultImpact = true;
  context.target = context.caster;
}

StatModifier BuffUntilBattleEnd(float value, StatModType type, std::string sourceId) {
  return {.value = value,
          .type = type,
          .sourceType = StatModSourceType::Buff,
          .sourceID = std::move(sourceId),
          .cleanupPolicy = StatModCleanupPolicy::BattleEnd};
}
