#pragma once
#include "skills/traits/after_cast/hit_list_debuff.h"

// Lowers the attack of the enemies that the acid hit.
struct AcidBombAttackDebuffTraitSO : HitListDebuffTraitSO {
  float attackPenaltyPercent = 0.1f;

  void OnAfterPrimarySkillCast(CharacterRuntime&, SkillContext& context, const DamageResult&) const override;

  FIELDS_AFTER(HitListDebuffTraitSO, attackPenaltyPercent)
};
