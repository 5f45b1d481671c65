#pragma once
#include <vector>

#include "characters/enemy_database.h"
#include "map/map_profile.h"

// What a ready-made roster owns. It stands in for the runs that would have earned it.
struct Means {
  int level = 1;
  std::vector<const MapProfile*> lootedMaps;
  int piecesPerMap = 6;     // found for each hero, who wears the best
  int charms = 0;           // for each hero
  int reagents = 0;         // for each hero
  int vehicleLevel = 0;     // 0: on foot
  int collectionLevel = 0;  // of every collectible

  static Means OnArrival(const MapProfile& map);  // the map's lowest level, with the gear of earlier maps
  static Means Settled(const MapProfile& map);    // after some runs there, ready for its boss
};

// The heroes that a player has usually recruited by that level.
EnemyDatabase::TemplateList HeroesAtLevel(int level);
// Replaces the roster; the first four are the active party.
CharacterList MakeRoster(const EnemyDatabase::TemplateList& heroes, const Means& means);
