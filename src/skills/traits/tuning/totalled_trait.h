#pragma once
#include <algorithm>
#include <vector>

#include "basics/trait_definition.h"
#include "characters/character_runtime.h"
#include "engine/core/text.h"

// A trait whose value a skill module totals over its carrier's copies.
struct TotalledTraitSO : CharacterTraitDefinitionSO {
  float value = 0;
  bool allowStacking = true;
  int maxStacks = 3;

  int StackLimit() const { return allowStacking ? std::max(maxStacks, 1) : 1; }
  float Amount() const { return std::max(value, 0.0f); }
  int WholeAmount() const { return RoundToInt(Amount()); }

  FIELDS_AFTER(CharacterTraitDefinitionSO, value, allowStacking, maxStacks)
};

// The active copies of a class that count: each while fewer copies of its effect have counted than it allows.
template <class Trait>
std::vector<const Trait*> CountedTraits(const CharacterRuntime& carrier) {
  std::vector<const Trait*> counted;
  for (const CharacterTraitRuntimeEntry& entry : carrier.TraitEntries()) {
    const auto* trait = entry.isActive ? dynamic_cast<const Trait*>(entry.definition) : nullptr;
    if (trait && std::ranges::count(counted, trait->effect, &Trait::effect) < trait->StackLimit())
      counted.push_back(trait);
  }
  return counted;
}
