#pragma once
#include <string>

struct GameOptions {
  int players = 100, firstSeed = 1;
  int jobs = 1;                 // processes at a time
  bool stopsAtEndless = false;  // after the first endless run; else past floor 50
};

// Simulated players play the whole game; a single player's runs are listed. False when one of them met an
// error or never reached the endless floors.
bool ReportGame(const GameOptions& options);
// Ready-made parties against each map's squads and boss. A blank map means all.
void ReportLands(int rounds, const std::string& onlyMap);
// What each hero adds to a party, at four levels.
void ReportHeroes(int rounds, const std::string& onlyMap);
