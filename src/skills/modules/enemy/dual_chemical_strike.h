#pragma once
#include "skills/modules/enemy/enemy_skill_module.h"

// Magical hits, without a projectile, on the target and the opponent nearest to it.
struct EnemyDualChemicalStrikeSkillModuleSO : ImpactModuleSO {
  static inline const Name RuntimeKeyHitTargets = "EnemyDualChemicalStrike.HitTargets";

  const SkillProjectileStyleSO* strikeImpactStyle = nullptr;  // only its impact is shown

  FIELDS(strikeImpactStyle)

 protected:
  bool Act(SkillContext& context, const BattleUnitPtr& caster) const override;
};

// Hits the units at once with magical damage and lists them under the key. The first is the primary target.
void StrikeChemically(SkillContext& context, const BattleUnitList& targets, Name fallbackSourceId,
                      Name hitTargetsKey, const SkillProjectileStyleSO* impactStyle);
