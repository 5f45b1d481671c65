#pragma once
#include <functional>

#include "battle/battle_types.h"
#include "characters/abilities/skill_context.h"
#include "skills/volley.h"

// The base classes of the enemies' skill modules.

// Replaces the default hit when `Act` returns true.
struct EnemyImpactModuleSO : SkillModuleSO, ISkillCustomImpactExecutor {
  bool ExecuteImpact(SkillContext& context, DamageResult& result) const final;

 protected:
  // The caster's unit is alive. The cast's result is the one left in the context.
  virtual bool Act(SkillContext& context, const BattleUnitPtr& caster) const = 0;
};

// Also chooses the cast's target; by default the caster itself, so that it casts where it stands.
struct EnemyTargetingModuleSO : EnemyImpactModuleSO, ISkillBattleTargetResolver {
  bool TryResolveTarget(BattleUnitRuntime& caster, const SkillResolvedData& data, BattleUnitPtr& target,
                        int& requiredRange) const final;

 protected:
  virtual BattleUnitPtr ChooseTarget(const BattleUnitPtr& caster) const { return caster; }
  virtual int RangeTo(const BattleUnitRuntime& /*caster*/, const BattleUnitRuntime& /*target*/) const {
    return 0;
  }
  // The cast's target while it lives, else a new choice.
  BattleUnitPtr TargetAtImpact(const SkillContext& context, const BattleUnitPtr& caster) const;
};

// Aims at opponents from a distance; by default at the nearest, whether or not another taunts.
struct EnemyRangedModuleSO : EnemyTargetingModuleSO {
  int effectiveTargetRange = 99;

  FIELDS(effectiveTargetRange)

 protected:
  BattleUnitPtr ChooseTarget(const BattleUnitPtr& caster) const override;
  int RangeTo(const BattleUnitRuntime&, const BattleUnitRuntime&) const override;
};

struct EnemyProjectileModuleSO : EnemyRangedModuleSO {
  const SkillProjectileStyleSO* projectileStyle = nullptr;  // none: the impact applies at once
  Vec2 projectileOriginOffset{0.12f, 0.24f}, projectileTargetOffset{0, 0.18f};

  FIELDS_AFTER(EnemyRangedModuleSO, projectileStyle, projectileOriginOffset, projectileTargetOffset)

 protected:
  SkillShot Shot(float launchDelay, bool showsImpact) const {
    return {projectileStyle, projectileOriginOffset, projectileTargetOffset, launchDelay, showsImpact};
  }
};

// One projectile for each of several opponents.
struct EnemyVolleyModuleSO : EnemyProjectileModuleSO {
  int targetCount = 2;
  float projectileLaunchDelayStep = 0.08f;

  FIELDS_AFTER(EnemyProjectileModuleSO, targetCount, projectileLaunchDelayStep)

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
