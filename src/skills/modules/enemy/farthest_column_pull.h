#pragma once
#include "skills/modules/enemy/enemy_skill_module.h"

// Hooks the nearest opponent of the farthest column and drags it towards the caster. Deals no damage.
struct EnemyFarthestColumnPullSkillModuleSO : RangedModuleSO {
  int pullColumns = 2;
  Vec2 hookOriginOffset{0.1f, 0.22f}, hookTargetOffset{0, 0.16f};
  float hookFlightDuration = 0.36f, hookHitHoldDuration = 0.04f;
  float targetPullDuration = 0.28f, hookRetractDuration = 0.12f;
  float ropeWidth = 0.035f, hookSize = 0.32f;
  Color ropeColor{0.38f, 0.48f, 0.42f, 0.95f}, hookColor{0.72f, 0.84f, 0.66f, 1};
  Picture hookPicture;  // replaces the hook drawn with lines

  FIELDS_AFTER(RangedModuleSO, pullColumns, hookOriginOffset, hookTargetOffset, hookFlightDuration,
               hookHitHoldDuration, targetPullDuration, hookRetractDuration, ropeWidth, hookSize, ropeColor,
               hookColor, hookPicture)

 protected:
  BattleUnitPtr ChooseTarget(const BattleUnitPtr& caster) const override;
  bool Act(SkillContext& context, const BattleUnitPtr& caster) const override;
};
