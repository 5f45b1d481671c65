#pragma once
#include <string>

// Many players' first days: their fights after no, three and ten runs, and what the runs paid.
void ReportFirstDays(int players, int days, bool fights, bool economy);
// Squads of a map's own level against it: which gear it asks for. A blank map means all.
void ReportGear(int rounds, const std::string& onlyMap);
// The same with this map's gear: which heroes help.
void ReportHeroes(int rounds, const std::string& onlyMap);
