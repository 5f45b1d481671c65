#pragma once
#include <string>

struct GameOptions {
  int players = 100, firstSeed = 1;  // so many careful ones, and as many careless ones
  bool skipsCareful = false, skipsCareless = false;
  int jobs = 1;                 // processes at a time
  bool stopsAtEndless = false;  // after the first endless run; else past floor 50
  bool isRough = false;         // only wide limits of the hours, which a single seed must keep
};

// Every report returns false when it misses a target.

// Simulated players play the whole game; a single seed's runs are listed. Also false when one met an error.
bool ReportGame(const GameOptions& options);
// Ready-made parties against each map's squads and boss. A blank map means all.
bool ReportLands(int rounds, const std::string& onlyMap);
// What each hero adds to a party, at four levels.
bool ReportHeroes(int rounds, const std::string& onlyMap);
