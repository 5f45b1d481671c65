#pragma once
#include <string>

// Many players' first days: their fights after no, three and ten runs, and what the runs paid.
void ReportFirstDays(int players, int days, bool fights, bool economy);
// Ready-made parties against each map's squads and boss. A blank map means all.
void ReportLands(int rounds, const std::string& onlyMap);
// What each hero adds to a party, at four levels.
void ReportHeroes(int rounds, const std::string& onlyMap);
// The endless floors that ready-made rosters reach.
void ReportEndless(int runs);
