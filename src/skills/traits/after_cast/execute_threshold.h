#pragma once
#include "basics/trait_definition.h"

// Kills an opposing target that the cast left at or below the threshold.
struct PrimarySkillExecuteThresholdTraitSO : CharacterTraitDefinitionSO {
  float executeHealthPercent = 0.25f;
  bool allowDuplicateTraitStacking = true;

  void OnAfterPrimarySkillCast(CharacterRuntime& runtime, SkillContext& context,
                               const DamageResult&) const override;

  FIELDS_AFTER(CharacterTraitDefinitionSO, executeHealthPercent, allowDuplicateTraitStacking)
};
