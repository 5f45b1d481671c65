#pragma once
#include <functional>

#include "skills/modules/impact_module.h"

// The base classes of the enemies' volleys.

// One projectile for each of several opponents.
struct EnemyVolleyModuleSO : ProjectileModuleSO {
  int targetCount = 2;
  float projectileLaunchDelayStep = 0.08f;

  FIELDS_AFTER(ProjectileModuleSO, targetCount, projectileLaunchDelayStep)

 protected:
  using EffectiveHit = std::function<void(SkillContext&, const CharacterPtr& target, const DamageResult&)>;

  SkillShot ShotNumber(size_t index) const {
    return Shot(StaggeredDelay(index, projectileLaunchDelayStep), true);
  }
  BattleUnitList LimitTargets(BattleUnitList units) const;
  // Deals the hit to each target as its projectile lands; the cast waits for the last. The first target is
  // the primary one. Effective hits are listed under the key. False without targets.
  bool FireVolley(SkillContext& context, const BattleUnitList& targets, const DamageInfo& hit,
                  Name hitTargetsKey, const EffectiveHit& onEffectiveHit) const;
};

// A volley at the target of ordinary skill targeting, then at the opponents nearest to the caster.
struct EnemyNearestVolleyModuleSO : EnemyVolleyModuleSO {
 protected:
  BattleUnitPtr ChooseTarget(const BattleUnitPtr& caster) const override;
  BattleUnitList VolleyTargets(const SkillContext& context, const BattleUnitRuntime& caster) const;
};
