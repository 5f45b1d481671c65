#pragma once
#include "skills/traits/after_cast/hit_list_debuff.h"

// Slows the enemies that the explosive charge hit.
struct ExplosiveChargeAttackSpeedDebuffTraitSO : HitListDebuffTraitSO {
  float attackSpeedMultiplierPenalty = -0.2f;

  void OnAfterPrimarySkillCast(CharacterRuntime&, SkillContext& context, const DamageResult&) const override;

  FIELDS_AFTER(HitListDebuffTraitSO, attackSpeedMultiplierPenalty)
};
