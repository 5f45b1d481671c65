#pragma once
#include <string>
#include <vector>

#include "engine/data/fields.h"

enum class FightEnd { Won, Fled, Lost };
ENUM_NAMES(FightEnd, Won, Fled, Lost)

struct FightRecord {
  std::string squadId;
  bool isBoss = false;
  float partyLevel = 1;
  int enemyLevel = 1;  // of the highest
  float odds = 0;      // as the player judged them
  int experience = 0;  // the enemies' own, before bonuses
  FightEnd end = FightEnd::Won;
  bool aHeroFell = false;
  float hours = 0;  // at its end

  FIELDS(squadId, isBoss, partyLevel, enemyLevel, odds, experience, end, aHeroFell, hours)
};

// One run and the visit to the camp after it.
struct RunRecord {
  std::string mapId;
  int floor = 0;  // the highest of an endless run
  std::vector<FightRecord> fights;
  bool keptBag = true;
  bool broughtNews = false;     // a map never seen, or whatever else a player would call new
  bool steppedForward = false;  // news, any hero's level or a better piece of gear

  // At the end.
  float hours = 0;
  float level = 1;  // of the best four heroes
  int heroes = 0;
  int gold = 0;

  FIELDS(mapId, floor, fights, keptBag, broughtNews, steppedForward, hours, level, heroes, gold)
};

struct MilestoneRecord {
  std::string name;
  int runs = 0;  // including the one that reached it

  FIELDS(name, runs)
};

// What happened in one player's game.
struct Diary {
  int seed = 0;
  std::vector<RunRecord> runs;
  std::vector<MilestoneRecord> milestones;
  bool stuck = false;   // nobody is fit to fight, or many runs brought no step forward
  std::string failure;  // a logged error or a step that couldn't be done

  FIELDS(seed, runs, milestones, stuck, failure)
};
