#pragma once
#include "characters/enemy_database.h"
#include "map/encounters/map_encounter.h"
#include "map/map_run.h"
#include "map/map_settings.h"

// Turns the members of a squad into enemies with levels and vehicles, as the map's rule says.
class EncounterSquads {
 public:
  using MemberList = std::vector<EnemySquadMemberResult>;
  using EnemyList = std::vector<MapEncounterEnemyRuntime>;

  EncounterSquads(const MapRun& run, const MapSettings& settings) : run_(run), settings_(settings) {}

  // No rank's levels lie below those of a lower one. Empty without a rule.
  EnemyList BuildEncounterEnemiesFromSquadMembers(const MemberList& members) const;
  static MemberList BuildSquadMembersFromTemplates(const EnemyDatabase::TemplateList& templates);
  static bool ContainsBossRank(const MemberList& members);

  int ComputeEnemyLevel(int baseLevel, EnemyRank rank) const;
  int ComputeMaxEnemyLevel(EnemyRank rank) const;

  void AssignConfiguredMapEnemyVehicle(MapEncounterEnemyRuntime& enemy) const;
  // A vehicle with a cataclysm, drawn from the settings' candidates.
  void AssignEnemyVehicleFromEndlessSettings(MapEncounterEnemyRuntime& enemy, int vehicleLevel) const;

 private:
  const MapRun& run_;
  const MapSettings& settings_;
};
