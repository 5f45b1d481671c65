#pragma once
#include <string>

#include "skills/modules/enemy/enemy_skill_module.h"

// Hits the target and the nearest other opponents, and can delay their primary skills.
struct EnemyNearestDualAttackSkillModuleSO : EnemyNearestVolleyModuleSO {
  static inline const Name RuntimeKeyHitTargets = "EnemyNearestDualAttack.HitTargets";

  EnemyNearestDualAttackSkillModuleSO() { projectileLaunchDelayStep = 0.06f; }

  DamageType damageType = DamageType::Physical;
  float targetPrimarySkillCooldownExtensionPercent = 0;  // of the remaining cooldown
  std::string cooldownDelayPopupText;

  FIELDS_AFTER(EnemyNearestVolleyModuleSO, damageType, targetPrimarySkillCooldownExtensionPercent,
               cooldownDelayPopupText)

 protected:
  bool Act(SkillContext& context, const BattleUnitPtr& caster) const override;
};
