#pragma once
#include "basics/trait_definition.h"

// Shortens the cooldown of a cast that healed a target below the threshold.
struct PrimarySkillCooldownReduceOnCriticalHealTraitSO : CharacterTraitDefinitionSO {
  float criticalHealthThreshold = 0.1f;
  float cooldownReductionPercent = 0.6f;

  void OnAfterPrimarySkillCast(CharacterRuntime& runtime, SkillContext& context,
                               const DamageResult&) const override;

  FIELDS_AFTER(CharacterTraitDefinitionSO, criticalHealthThreshold, cooldownReductionPercent)
};
