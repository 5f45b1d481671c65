/*
 * Puts a modifier on one stat when the trait is applied and takes it off on removal.
 */
#include "skills/traits/general/character_stat.h"

#include <string>
#include "characters/character_runtime.h"

void CharacterStatTraitSO::OnApplied(CharacterRuntime& runtime, const std::string& sourceKey) const {
  if (CharacterStat* stat = runtime.Stats().GetStat(targetStat))
    stat->AddModifier({.value = value, .type = modType, .sourceID = sourceKey});
}

// Finds the modifier by sourceKey, which must be the one given to OnApplied; targetStat must not
// change in between.
void CharacterStatTraitSO::OnRemoved(CharacterRuntime& runtime, const std::string& sourceKey) const {
  if (CharacterStat* stat = runtime.Stats().GetStat(targetStat))
    stat->RemoveAllModifiersFromSource(sourceKey);
}
