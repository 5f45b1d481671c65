#pragma once
#include <string>

#include "characters/abilities/skill_projectile_style.h"
#include "characters/abilities/skill_runtime_keys.h"
#include "skills/modules/impact_module.h"

// One bomb at the cast's target and one at each of the opponents nearest to the caster. No opponent gets two.
struct AcidBombVolleySkillModuleSO : ImpactModuleSO, AcidBombVolleyKeys {
  int projectileCount = 3;
  const SkillProjectileStyleSO* projectileStyle = nullptr;
  Vec2 projectileOriginOffset{0.12f, 0.2f}, projectileTargetOffset{0, 0.16f};
  float projectileLaunchDelayStep = 0.06f;
  std::string impactSfxId = "sfx_skill_p004_impact";  // once a volley
  DamageType damageType = DamageType::Magical;

  FIELDS(projectileCount, projectileStyle, projectileOriginOffset, projectileTargetOffset,
         projectileLaunchDelayStep, impactSfxId, damageType)

 protected:
  bool Act(SkillContext& context, const BattleUnitPtr& caster) const override;

 private:
  struct Progress;
  CharacterList BuildProjectileTargets(const SkillContext& context, const BattleUnitRuntime& caster) const;
  void Land(SkillContext& context, Progress& progress, const CharacterPtr& target) const;
  void Publish(SkillContext& context, const Progress& progress) const;
};
