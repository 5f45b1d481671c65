/*
 * Format passes its name to Unwritten and reads none of its arguments; no text is put together
 * here.
 */
#include "skills/skill_description_formatter.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

std::string SkillDescriptionFormatter::Format(const SkillDefinitionSO* skill, const CharacterRuntime* runtime,
                                              const SkillResolvedData& data) {
  Unwritten("SkillDescriptionFormatter::Format");
}
