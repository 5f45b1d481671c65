#pragma once
#include "characters/enemy_database.h"
#include "map/encounters/map_encounter.h"
#include "map/map_run.h"
#include "map/map_settings.h"

// Builds enemies with levels and vehicles from squad members, following the map's rule.
class EncounterSquads {
 public:
  using MemberList = std::vector<EnemySquadMemberResult>;
  using EnemyList = std::vector<MapEncounterEnemyRuntime>;

  EncounterSquads(const MapRun& run, const MapSettings& settings) : run_(run), settings_(settings) {}

  // A higher rank never has a lower level. Empty without a rule.
  EnemyList BuildEncounterEnemiesFromSquadMembers(const MemberList& members) const;
  static MemberList BuildSquadMembersFromTemplates(const EnemyDatabase::TemplateList& templates);
  static bool ContainsBossRank(const MemberList& members);

  int ComputeEnemyLevel(int baseLevel, EnemyRank rank) const;
  int ComputeMaxEnemyLevel(EnemyRank rank) const;

  void AssignConfiguredMapEnemyVehicle(MapEncounterEnemyRuntime& enemy) const;
  // Assigns a random cataclysm variant of one of the settings' candidate vehicles.
  void AssignEnemyVehicleFromEndlessSettings(MapEncounterEnemyRuntime& enemy, int vehicleLevel) const;

 private:
  const MapRun& run_;
  const MapSettings& settings_;
};
