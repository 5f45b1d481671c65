#pragma once
#include "skills/traits/cast_limited_trait.h"

// Scales the primary skill's cooldown. Copies multiply.
struct PrimarySkillCooldownMultiplierTraitSO : CastLimitedTraitSO {
  float cooldownMultiplier = 0.7f;

  void OnBeforePrimarySkillCast(CharacterRuntime&, SkillContext& context) const override;

  FIELDS_AFTER(CastLimitedTraitSO, cooldownMultiplier)
};
