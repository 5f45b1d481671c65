/*
 * Gives a trait its key and decides whether a character may have it: the class restriction and the
 * character list must both pass.
 */
#include "basics/trait_definition.h"

#include <algorithm>

#include "characters/character_runtime.h"
#include "engine/core/text.h"

const std::string& CharacterTraitDefinitionSO::KeyName() const { return IsBlank(traitId) ? name : traitId; }

bool CharacterTraitDefinitionSO::IsAvailableFor(const CharacterRuntime& runtime) const {
  if (restrictToClass && runtime.Template().classId != requiredClass) return false;
  // An empty list admits every character; otherwise one matching id is enough.
  return requiredCharacterIds.empty() ||
         std::any_of(requiredCharacterIds.begin(), requiredCharacterIds.end(),
                     [&](const std::string& id) { return runtime.MatchesCharacterId(id); });
}
