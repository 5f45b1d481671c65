#pragma once
#include "skills/traits/fortify/while_state_trait.h"

// After each cast in the state, slows the enemies within the radius.
struct PrimarySkillAreaAttackSpeedDebuffTraitSO : WhileStateCastTraitSO {
  int radius = 1;  // rows plus columns
  float attackSpeedMultiplierPenalty = -0.25f;
  float durationSeconds = 4;
  int maxSimultaneousStacksPerTarget = 0;  // 0 or less: no cap

  void OnAfterPrimarySkillCast(CharacterRuntime& runtime, SkillContext& context,
                               const DamageResult&) const override;

  FIELDS_AFTER(WhileStateCastTraitSO, radius, attackSpeedMultiplierPenalty, durationSeconds,
               maxSimultaneousStacksPerTarget)
};
