#pragma once
#include <string>
#include "basics/trait_definition.h"

// A permanent bonus to one stat. Each copy has its own modifier.
struct CharacterStatTraitSO : CharacterTraitDefinitionSO {
  StatType targetStat = StatType::Attack;
  float value = 1;
  StatModType modType = StatModType::Flat;

  void OnApplied(CharacterRuntime& runtime, const std::string& sourceKey) const override;
  void OnRemoved(CharacterRuntime& runtime, const std::string& sourceKey) const override;

  FIELDS_AFTER(CharacterTraitDefinitionSO, targetStat, value, modType)
};
