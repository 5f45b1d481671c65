/*
 * Holds the settings of the grenade volley and overrides both steps of the cast, choosing a target
 * and acting.
 */
#pragma once
#include <string>

#include "skills/modules/enemy/enemy_skill_module.h"

// Grenades at random opponents. A hit stuns, and deals the skill's damage in equal ticks.
struct EnemyRandomGrenadeBarrageSkillModuleSO : EnemyVolleyModuleSO {
  static inline const Name RuntimeKeyHitTargets = "EnemyRandomGrenadeBarrage.HitTargets";

  EnemyRandomGrenadeBarrageSkillModuleSO() {
    // Both fields are inherited, so their defaults are assigned in the constructor body.
    targetCount = 3;
    projectileLaunchDelayStep = 0.12f;
  }

  DamageType damageType = DamageType::Physical;
  // Together they set the number of ticks: 4 and 1 give four, at 0, 1, 2 and 3 seconds after the
  // impact.
  float damageDurationSeconds = 4, damageTickIntervalSeconds = 1;
  // Zero or less means no stun.
  float stunDurationSeconds = 2;
  std::string stunPopupText = "眩晕";

  FIELDS_AFTER(EnemyVolleyModuleSO, damageType, damageDurationSeconds, damageTickIntervalSeconds,
               stunDurationSeconds, stunPopupText)

 protected:
  BattleUnitPtr ChooseTarget(const BattleUnitPtr& caster) const override;
  bool Act(SkillContext& context, const BattleUnitPtr& caster) const override;
};
