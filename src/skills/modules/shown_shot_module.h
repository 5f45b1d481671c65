#pragma once
#include "battle/show/battle_show.h"
#include "skills/volley.h"

// Shows a projectile for a skill that hits at once. It delays nothing.
struct ShownShotModuleSO : SkillModuleSO {
  const SkillProjectileStyleSO* projectileStyle = nullptr;
  Vec2 projectileOriginOffset, projectileTargetOffset;

  void OnCast(SkillContext& context) const override {
    if (!context.target || !BattleShow::Watched()) return;
    LaunchOrApply(context, context.target, {projectileStyle, projectileOriginOffset, projectileTargetOffset},
                  [](SkillContext&) {});
  }

  FIELDS(projectileStyle, projectileOriginOffset, projectileTargetOffset)
};
