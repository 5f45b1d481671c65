#pragma once
#include "skills/modules/enemy/enemy_skill_module.h"

// The base of the healers: usable while an ally is below the threshold, aimed at the weakest. Never strikes.
struct EnemyHealerModuleSO : TargetingModuleSO, ISkillCastCondition {
  float healThreshold = 0.7f;
  bool includeSelfWhenHealing = true;
  const SkillProjectileStyleSO* healProjectileStyle = nullptr;
  Vec2 projectileOriginOffset{0.15f, 0.18f}, projectileTargetOffset{0, 0.18f};

  bool CanUseSkill(BattleUnitRuntime& caster, const SkillResolvedData& data) const override;

  FIELDS(healThreshold, includeSelfWhenHealing, healProjectileStyle, projectileOriginOffset,
         projectileTargetOffset)

 protected:
  int RangeTo(const BattleUnitRuntime& caster, const BattleUnitRuntime&) const override;
  BattleUnitList AlliesBelow(const BattleUnitRuntime& caster, float healthRatio) const;
  SkillShot Shot(float launchDelay) const {
    return {healProjectileStyle, projectileOriginOffset, projectileTargetOffset, launchDelay};
  }
};

// Heals one ally, by the amount at the landing.
struct EnemyHealAllySkillModuleSO : EnemyHealerModuleSO {
  static inline const Name RuntimeKeyHealTarget = "EnemyHealAlly_HealTarget";  // a CharacterPtr

 protected:
  BattleUnitPtr ChooseTarget(const BattleUnitPtr& caster) const override;
  bool Act(SkillContext& context, const BattleUnitPtr& caster) const override;

 private:
  BattleUnitPtr PatientAtImpact(const SkillContext& context, const BattleUnitPtr& caster) const;
};

// Heals the weakest allies, by the amount at the launch.
struct EnemyDualHealAllySkillModuleSO : EnemyHealerModuleSO {
  static inline const Name RuntimeKeyHealTargets = "EnemyDualHealAlly.HealTargets";

  EnemyDualHealAllySkillModuleSO() { healThreshold = 0.9f; }

  int targetCount = 2;
  float projectileLaunchDelayStep = 0.06f;

  FIELDS_AFTER(EnemyHealerModuleSO, targetCount, projectileLaunchDelayStep)

 protected:
  BattleUnitPtr ChooseTarget(const BattleUnitPtr& caster) const override;
  bool Act(SkillContext& context, const BattleUnitPtr& caster) const override;

 private:
  BattleUnitList Patients(const BattleUnitRuntime& caster) const;
};
