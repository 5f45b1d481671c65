#pragma once
#include "battle/battle_types.h"
#include "characters/abilities/skill_context.h"
#include "skills/volley.h"

// The base classes of the skill modules that act at the impact.

// Replaces the default hit when `Act` returns true.
struct ImpactModuleSO : SkillModuleSO, ISkillCustomImpactExecutor {
  bool ExecuteImpact(SkillContext& context, DamageResult& result) const final;

 protected:
  // The caster's unit is alive. The cast's result is the one left in the context.
  virtual bool Act(SkillContext& context, const BattleUnitPtr& caster) const = 0;
};

// Also chooses the cast's target; by default the caster itself, so that it casts where it stands.
struct TargetingModuleSO : ImpactModuleSO, ISkillBattleTargetResolver {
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
struct RangedModuleSO : TargetingModuleSO {
  int effectiveTargetRange = 99;

  FIELDS(effectiveTargetRange)

 protected:
  BattleUnitPtr ChooseTarget(const BattleUnitPtr& caster) const override;
  int RangeTo(const BattleUnitRuntime&, const BattleUnitRuntime&) const override;
};

struct ProjectileModuleSO : RangedModuleSO {
  const SkillProjectileStyleSO* projectileStyle = nullptr;  // none: the impact applies at once
  Vec2 projectileOriginOffset{0.12f, 0.24f}, projectileTargetOffset{0, 0.18f};

  FIELDS_AFTER(RangedModuleSO, projectileStyle, projectileOriginOffset, projectileTargetOffset)

 protected:
  SkillShot Shot(float launchDelay, bool showsImpact) const {
    return {projectileStyle, projectileOriginOffset, projectileTargetOffset, launchDelay, showsImpact};
  }
};
