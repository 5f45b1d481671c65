/*
 * Runs the shared steps of modules that act at the impact: check the caster, let the derived
 * module's Act do the work, hand back what it left in the context. The targeting classes add a
 * target and a range when the cast is being resolved, and TargetAtImpact lets Act replace a target
 * that has died since.
 */
#include "skills/modules/impact_module.h"

#include <algorithm>

#include "battle/units/battle_unit_runtime.h"
#include "skills/skill_targets.h"
#include "skills/unit_choice.h"

// The result is reset first, so a false return never carries an earlier one. Act must store its
// damage in the context, because that is what gets copied out.
bool ImpactModuleSO::ExecuteImpact(SkillContext& context, DamageResult& result) const {
  result = {};
  const BattleUnitPtr caster = UnitOf(context.caster);
  if (!caster || !caster->IsAlive() || !Act(context, caster)) return false;
  context.skipDefaultImpact = true;
  result = context.executedDamageResult;
  return true;
}

bool TargetingModuleSO::TryResolveTarget(BattleUnitRuntime& caster, const SkillResolvedData&,
                                         BattleUnitPtr& target, int& requiredRange) const {
  target = ChooseTarget(caster.shared_from_this());
  // The range is written only along with a target; on false the caller's value is unchanged.
  if (target) requiredRange = RangeTo(caster, *target);
  return target != nullptr;
}

BattleUnitPtr TargetingModuleSO::TargetAtImpact(const SkillContext& context,
                                                const BattleUnitPtr& caster) const {
  const BattleUnitPtr target = UnitOf(context.target);
  // The new choice can be null too, so callers must check it.
  return target && target->IsAlive() ? target : ChooseTarget(caster);
}

BattleUnitPtr RangedModuleSO::ChooseTarget(const BattleUnitPtr& caster) const {
  return NearestOpponent(*caster);
}

int RangedModuleSO::RangeTo(const BattleUnitRuntime&, const BattleUnitRuntime&) const {
  // A configured range of 0 or less counts as 1.
  return std::max(effectiveTargetRange, 1);
}
