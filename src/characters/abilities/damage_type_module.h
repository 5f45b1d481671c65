#pragma once
#include "characters/abilities/skill_context.h"

// Gives the skill's default hit another damage type.
struct PrimarySkillDamageTypeModuleSO : SkillModuleSO {
  DamageType damageType = DamageType::Magical;

  void OnCast(SkillContext& context) const override { context.damageType = damageType; }

  FIELDS(damageType)
};
