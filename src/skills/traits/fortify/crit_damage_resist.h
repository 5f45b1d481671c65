#pragma once
#include "skills/traits/fortify/while_state_trait.h"

// In the state, critical hits lose most of their bonus.
struct PrimarySkillCritDamageResistTraitSO : WhileStateHitTraitSO {
  float critBonusReductionPercent = 0.8f;

  void OnBeforeTakeDamage(CharacterRuntime& runtime, DamageInfo& info) const override;

  FIELDS_AFTER(WhileStateHitTraitSO, critBonusReductionPercent)
};
