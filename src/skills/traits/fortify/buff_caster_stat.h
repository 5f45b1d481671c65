#pragma once
#include "skills/traits/fortify/while_state_trait.h"

// After each cast in the state, raises a stat of the caster until the state ends.
struct PrimarySkillBuffCasterStatWhileStateTraitSO : WhileStateCastTraitSO {
  StatType statType = StatType::Attack;
  float value = 0.2f;
  StatModType modType = StatModType::Percent;
  int maxSimultaneousStacksOnCaster = 0;  // 0 or less: no cap

  void OnAfterPrimarySkillCast(CharacterRuntime& runtime, SkillContext& context,
                               const DamageResult&) const override;

  FIELDS_AFTER(WhileStateCastTraitSO, statType, value, modType, maxSimultaneousStacksOnCaster)
};
