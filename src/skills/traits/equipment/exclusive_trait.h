#pragma once
#include <algorithm>
#include "basics/trait_definition.h"

// The trait of one equipment slot. Its `effectType` selects one effect; the other effects' fields are
// ignored. The character sheet shows it as an equipment mark, not in the list of traits.
struct ExclusiveTraitSO : CharacterTraitDefinitionSO {
  bool ShowInSkillDescription() const override { return false; }

 protected:
  // A query's answer: the value, at least 0, for the selected effect only.
  template <class T>
  static T BonusIf(bool isSelected, T value) {
    return isSelected ? std::max(value, T(0)) : T(0);
  }
};
