#pragma once
#include "characters/abilities/skill_runtime_keys.h"
#include "skills/modules/impact_module.h"

// The caster gains both resistances and taunts for a while. The bonuses of overlapping casts add up.
struct HeavyFortifySkillModuleSO : TargetingModuleSO, HeavyFortifyKeys {
  static inline const Name ActiveStateKey = RuntimeKeyActive;

  // Each is used when the skill's level gives none.
  float baseDuration = 4;
  float physicalResistBonus = 25, magicResistBonus = 25;

  std::string buffPopupText;

  FIELDS(baseDuration, physicalResistBonus, magicResistBonus, buffPopupText)

 protected:
  bool Act(SkillContext& context, const BattleUnitPtr& caster) const override;
};
