#pragma once
#include <string>

#include "skills/modules/enemy/enemy_skill_module.h"

// At or below the threshold, the caster regains a share of its maximum health over a few seconds.
struct BossEmergencyRegenSkillModuleSO : TargetingModuleSO, ISkillCastCondition {
  float healthThreshold = 0.5f;
  float healPercentOfMaxHealth = 0.45f;
  float healDuration = 3, tickInterval = 0.25f;
  std::string activeStateKey = "BossEmergencyRegen.Active";

  bool CanUseSkill(BattleUnitRuntime& caster, const SkillResolvedData& data) const override;

  FIELDS(healthThreshold, healPercentOfMaxHealth, healDuration, tickInterval, activeStateKey)

 protected:
  BattleUnitPtr ChooseTarget(const BattleUnitPtr& caster) const override;
  bool Act(SkillContext& context, const BattleUnitPtr& caster) const override;
};
