#pragma once
#include "basics/trait_definition.h"

// Shortens the cooldown of a cast that healed a target close to death.
struct PrimarySkillCooldownReduceOnCriticalHealTraitSO : CharacterTraitDefinitionSO {
  float cooldownReductionPercent = 0.6f;

  void OnAfterPrimarySkillCast(CharacterRuntime& runtime, SkillContext& context,
                               const DamageResult&) const override;

  FIELDS_AFTER(CharacterTraitDefinitionSO, cooldownReductionPercent)
};
