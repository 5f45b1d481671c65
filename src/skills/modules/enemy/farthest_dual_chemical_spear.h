#pragma once
#include "skills/modules/enemy/enemy_skill_module.h"

// Spears at the farthest opponents; each deals the skill's damage per second. The cast doesn't wait for them.
struct EnemyFarthestDualChemicalSpearSkillModuleSO : EnemyVolleyModuleSO {
  static inline const Name RuntimeKeyHitTargets = "EnemyFarthestDualChemicalSpear.HitTargets";

  float durationSeconds = 4, tickIntervalSeconds = 1;
  DamageType damageType = DamageType::Magical;

  FIELDS_AFTER(EnemyVolleyModuleSO, durationSeconds, tickIntervalSeconds, damageType)

 protected:
  BattleUnitPtr ChooseTarget(const BattleUnitPtr& caster) const override;
  bool Act(SkillContext& context, const BattleUnitPtr& caster) const override;
};
