#pragma once
#include "skills/traits/after_cast/hit_list_debuff.h"

// Lowers the physical resistance of the enemies that the explosive charge hit.
struct ExplosiveChargePhysicalResistDebuffTraitSO : HitListDebuffTraitSO {
  ExplosiveChargePhysicalResistDebuffTraitSO() { durationSeconds = 3; }

  float physicalResistPenalty = -0.2f;

  void OnAfterPrimarySkillCast(CharacterRuntime&, SkillContext& context, const DamageResult&) const override;

  FIELDS_AFTER(HitListDebuffTraitSO, physicalResistPenalty)
};
