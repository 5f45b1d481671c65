#pragma once
#include "basics/trait_definition.h"

// Lets the medic heal and strike in one cast. Of several traits, the highest chance and the lowest positive
// multiplier count.
struct PrimarySkillDualCastTraitSO : CharacterTraitDefinitionSO {
  float triggerChance = 0.35f;
  float effectMultiplier = 0.8f;

  void OnBeforePrimarySkillCast(CharacterRuntime&, SkillContext& context) const override;

  FIELDS_AFTER(CharacterTraitDefinitionSO, triggerChance, effectMultiplier)
};
