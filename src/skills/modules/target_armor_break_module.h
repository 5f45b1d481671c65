#pragma once
#include <string>

#include "characters/abilities/skill_context.h"
#include "characters/abilities/skill_module.h"

// Lowers the target's physical resistance for a while, in place of the hit.
struct PrimarySkillTargetArmorBreakModuleSO : SkillModuleSO, ISkillCustomImpactExecutor {
  float armorBreakPercent = 0.3f;
  float durationSeconds = 4;
  std::string popupText = "破甲";

  bool ExecuteImpact(SkillContext& context, DamageResult& result) const override;

  FIELDS(armorBreakPercent, durationSeconds, popupText)
};
