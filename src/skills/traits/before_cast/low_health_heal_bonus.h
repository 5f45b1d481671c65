#pragma once
#include "basics/trait_definition.h"

// Heals more when the target is below the threshold as the cast begins.
struct PrimarySkillLowHealthHealBonusTraitSO : CharacterTraitDefinitionSO {
  float healthThreshold = 0.3f;
  float bonusMultiplier = 0.3f;

  void OnBeforePrimarySkillCast(CharacterRuntime&, SkillContext& context) const override;

  FIELDS_AFTER(CharacterTraitDefinitionSO, healthThreshold, bonusMultiplier)
};
