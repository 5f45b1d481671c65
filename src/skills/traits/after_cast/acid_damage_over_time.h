#pragma once
#include "skills/traits/cast_limited_trait.h"

// The acid keeps hurting the enemies that it hit, by the caster's intelligence at the cast.
struct AcidBombDamageOverTimeTraitSO : CastLimitedTraitSO {
  float durationSeconds = 3;
  float intelligenceDamagePerSecondRatio = 0.1f;
  float tickIntervalSeconds = 1;
  DamageType damageType = DamageType::Magical;

  void OnAfterPrimarySkillCast(CharacterRuntime& runtime, SkillContext& context,
                               const DamageResult&) const override;

  FIELDS_AFTER(CastLimitedTraitSO, durationSeconds, intelligenceDamagePerSecondRatio, tickIntervalSeconds,
               damageType)
};
