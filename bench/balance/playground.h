#pragma once
#include <string>
#include <vector>

#include "basics/game_progress.h"
#include "battle/battle_manager.h"
#include "engine/core/clock.h"
#include "engine/core/scene.h"
#include "map/loot/map_search.h"
#include "map/map_fog.h"
#include "map/map_profile.h"

// A generated map at the start of a run.
struct Visit {
  explicit Visit(const MapProfile& map);

  const MapProfile& map;
  MapSettings settings;
  MapRun run;
  MapFog fog{run, settings};
  MapEncounters encounters{run, settings};
  MapSearch search{run, settings, encounters};
};

// The game's managers in a scene that is never drawn. Only one may exist at a time.
class Playground {
 public:
  struct Fight {
    bool won = false;
    float seconds = 0;
  };

  explicit Playground(uint64_t seed);

  // The active party as it is, or on the maps for eight the whole roster.
  Fight Play(const MapNodeEncounterRuntime& encounter, const MapProfile& map);

  // Replaces the save manager's progress.
  struct Progress : IGameProgress {
    Progress() { Provide(); }
    int CurrentLevelCap() const override { return phase > 1 ? 50 : FirstPhaseLevelCap; }
    bool IsGamePhaseUnlocked(int wanted) const override { return wanted <= phase; }
    int phase = 1;
  } progress;
  struct NewTime {
    NewTime() { Clock::Reset(); }
  } time;
  Scene scene;
  SceneObject& managers = scene.Root().AddChild("Managers");
  BattleManager& battle;
};

// Every squad composition that a map places, as often as it does, and its bosses.
struct MapSquads {
  explicit MapSquads(const MapActionRuleSO& rule);
  std::vector<std::string> regular, bosses;
};

// The maps that can be chosen, from the first to the last.
std::vector<const MapProfile*> MapsInOrder();
// Null when the squad can't be made.
EncounterPtr MakeEncounter(Visit& visit, const std::string& squadId);
