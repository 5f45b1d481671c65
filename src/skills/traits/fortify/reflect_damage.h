#pragma once
#include "skills/traits/fortify/while_state_trait.h"

// In the state, returns a share of the damage taken to the attacker. Reflections are never reflected.
struct PrimarySkillReflectDamageWhileStateTraitSO : WhileStateHitTraitSO {
  float reflectPercent = 0.4f;
  DamageType reflectDamageType = DamageType::True;

  void OnAfterTakeDamage(CharacterRuntime& runtime, const DamageInfo& info,
                         const DamageResult& result) const override;

  FIELDS_AFTER(WhileStateHitTraitSO, reflectPercent, reflectDamageType)
};
