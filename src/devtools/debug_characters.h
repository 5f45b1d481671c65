#pragma once
#include <optional>
#include <string_view>

#include "characters/character_runtime.h"
#include "characters/enemy_database.h"

// Template look-ups and test characters that the developer panels share.
namespace DebugCharacters {

using Template = CharacterStatTemplateSO;
using TemplateList = EnemyDatabase::TemplateList;

// Ids are trimmed. Lists are searched ignoring case; the enemy database, which comes last, is exact.
const Template* FindIn(const TemplateList& templates, std::string_view id);
const Template* FindEnemyTemplateById(const TemplateList& enemies, std::string_view id);
const Template* FindCharacterTemplateById(const TemplateList& enemies, std::string_view id);  // heroes first
// Skips null, a blank id and an id that the list holds already.
void AddTemplateIfUnique(TemplateList& templates, const Template* candidate);

// A character that belongs to no roster, named by its id. Null without a template.
CharacterPtr CreateDebugRuntime(const Template* characterTemplate, int level = 1);

// A sturdy, harmless enemy. Like a definition, it outlives every model made from it.
const Template& TrainingDummyTemplate();
inline constexpr int TrainingDummyEnemyCount = 4;
inline constexpr float TrainingDummyBattleDurationLimit = 30;

std::optional<int> ParseLevel(std::string_view text);  // empty unless the trimmed text is an integer

}  // namespace DebugCharacters
