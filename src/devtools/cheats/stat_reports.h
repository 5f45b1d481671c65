#pragma once
#include <string>
#include <string_view>

#include "devtools/debug_characters.h"

// Text reports for balancing, computed on scratch characters. Tabs separate the columns of their tables.
namespace StatReports {

using DebugCharacters::Template, DebugCharacters::TemplateList;

// Every fifth level up to the end of the experience curve, or up to `fallbackMaxLevel` without one.
std::string BuildCharacterStatsTable(const Template& hero, int fallbackMaxLevel);
std::string BuildEnemyStatsReport(const Template& enemy);
std::string BuildEnemySquads(const EnemyDatabase& database);  // draws one squad for each composition

// An exact id, or a prefix of ids in `enemies`: "E70", "E70x", "E70*", "E70?". Sorted by id.
TemplateList FindEnemyTemplatesForStatsInput(const TemplateList& enemies, std::string_view input);

}  // namespace StatReports
