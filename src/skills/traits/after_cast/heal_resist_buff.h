#pragma once
#include "basics/trait_definition.h"

// Raises both resistances of the healed ally for a while. Every copy and every cast adds its own pair.
struct PrimarySkillHealResistBuffTraitSO : CharacterTraitDefinitionSO {
  float physicalResistBonus = 20;
  float magicResistBonus = 20;
  float durationSeconds = 3;

  void OnAfterPrimarySkillCast(CharacterRuntime&, SkillContext& context, const DamageResult&) const override;

  FIELDS_AFTER(CharacterTraitDefinitionSO, physicalResistBonus, magicResistBonus, durationSeconds)
};
