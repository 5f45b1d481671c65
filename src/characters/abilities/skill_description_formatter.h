#pragma once
#include <string>

#include "characters/abilities/skill_definition.h"

class CharacterRuntime;

// A skill's text with its numbers for this character, as the sheet shows it.
namespace SkillDescriptionFormatter {

std::string Format(const SkillDefinitionSO* skill, const CharacterRuntime* runtime,
                   const SkillResolvedData& data);

}  // namespace SkillDescriptionFormatter
