/*
 * Each method only passes its own qualified name to Unwritten and touches neither its parameters
 * nor the object. That is why the warning about unused parameters is turned off below the
 * includes.
 */
#include "map/encounter_squads.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

EncounterSquads::EnemyList EncounterSquads::BuildEncounterEnemiesFromSquadMembers(
    const MemberList& members) const {
  // The name is a plain string, so renaming a method means changing it here as well. Methods with
  // a result have no return statement and depend on Unwritten not coming back.
  Unwritten("EncounterSquads::BuildEncounterEnemiesFromSquadMembers");
}
EncounterSquads::MemberList EncounterSquads::BuildSquadMembersFromTemplates(
    const EnemyDatabase::TemplateList& templates) {
  Unwritten("EncounterSquads::BuildSquadMembersFromTemplates");
}
bool EncounterSquads::ContainsBossRank(const MemberList& members) {
  Unwritten("EncounterSquads::ContainsBossRank");
}
int EncounterSquads::ComputeEnemyLevel(int baseLevel, EnemyRank rank) const {
  Unwritten("EncounterSquads::ComputeEnemyLevel");
}
int EncounterSquads::ComputeMaxEnemyLevel(EnemyRank rank) const {
  Unwritten("EncounterSquads::ComputeMaxEnemyLevel");
}
void EncounterSquads::AssignConfiguredMapEnemyVehicle(MapEncounterEnemyRuntime& enemy) const {
  Unwritten("EncounterSquads::AssignConfiguredMapEnemyVehicle");
}
void EncounterSquads::AssignEnemyVehicleFromEndlessSettings(MapEncounterEnemyRuntime& enemy,
                                                            int vehicleLevel) const {
  Unwritten("EncounterSquads::AssignEnemyVehicleFromEndlessSettings");
}
