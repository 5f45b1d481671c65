#pragma once
#include "skills/traits/cast_limited_trait.h"

// Scales the primary skill's mana cost. Copies multiply.
struct PrimarySkillManaCostMultiplierTraitSO : CastLimitedTraitSO {
  float manaCostMultiplier = 0.7f;

  void OnBeforePrimarySkillCast(CharacterRuntime&, SkillContext& context) const override;

  FIELDS_AFTER(CastLimitedTraitSO, manaCostMultiplier)
};
