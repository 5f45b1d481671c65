#pragma once
#include <string>

#include "battle/units/battle_unit_runtime.h"
#include "characters/abilities/skill_context.h"
#include "characters/abilities/skill_module.h"

// A hero module that replaces the cast's default hit. The cast reports the result that Act left in the
// context.
struct HeroImpactModuleSO : SkillModuleSO, ISkillCustomImpactExecutor {
  bool ExecuteImpact(SkillContext& context, DamageResult& result) const final;

 protected:
  virtual bool Act(SkillContext& context, const BattleUnitPtr& caster) const = 0;
};

// Cast in place, on the caster.
struct HeroSelfCastModuleSO : HeroImpactModuleSO, ISkillBattleTargetResolver {
  bool TryResolveTarget(BattleUnitRuntime& caster, const SkillResolvedData& data, BattleUnitPtr& target,
                        int& requiredRange) const final;

 protected:
  static void AimAtCaster(SkillContext& context);  // and skips the default hit
};

// The value in the cast's store; the fallback when it is absent or of another type.
template <class T>
T StoredOr(const SkillContext& context, Name key, T fallback) {
  T value;
  return context.TryGetRuntimeValue(key, value) ? value : fallback;
}

StatModifier BuffUntilBattleEnd(float value, StatModType type, std::string sourceId);
