#pragma once
#include <string>

// Many players' first days: their fights after no, three and ten runs, and what the runs paid.
void ReportFirstDays(int players, int days, bool fights, bool economy);
// Squads at a map's level, by gear tier. A blank map means all.
void ReportGear(int rounds, const std::string& onlyMap);
// The same with the map's own gear, by hero.
void ReportHeroes(int rounds, const std::string& onlyMap);
