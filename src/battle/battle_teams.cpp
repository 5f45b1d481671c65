#include "battle/battle_teams.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

void BattleTeams::SetPendingMapParty(const CharacterList* players, int enemyLimit) {
  Unwritten("BattleTeams::SetPendingMapParty");
}
void BattleTeams::ClearPending() { Unwritten("BattleTeams::ClearPending"); }
void BattleTeams::ResetCurrentBattlePartyOverride() {
  Unwritten("BattleTeams::ResetCurrentBattlePartyOverride");
}
void BattleTeams::BuildBattleTeams() { Unwritten("BattleTeams::BuildBattleTeams"); }
BattleUnitPtr BattleTeams::RegisterUnit(const CharacterPtr& character, BattleSide side, Vec2Int cell,
                                        bool isSummon, const std::string& summonOwnerId,
                                        const BattleUnitPtr& summonOwner) {
  Unwritten("BattleTeams::RegisterUnit");
}
bool BattleTeams::CanRuntimeEnterBattle(const CharacterRuntime* character) {
  Unwritten("BattleTeams::CanRuntimeEnterBattle");
}
void BattleTeams::ApplyVehicleStartEffects() { Unwritten("BattleTeams::ApplyVehicleStartEffects"); }
void BattleTeams::ApplyBattleStartEnvironmentDamage() {
  Unwritten("BattleTeams::ApplyBattleStartEnvironmentDamage");
}
void BattleTeams::ApplyBattleEnvironmentDamageToUnit(BattleUnitRuntime& unit) {
  Unwritten("BattleTeams::ApplyBattleEnvironmentDamageToUnit");
}
void BattleTeams::BeginActing() { Unwritten("BattleTeams::BeginActing"); }
void BattleTeams::StopActing() { Unwritten("BattleTeams::StopActing"); }
void BattleTeams::CleanupSpawnedUnits() { Unwritten("BattleTeams::CleanupSpawnedUnits"); }
CharacterBase* BattleTeams::SpawnCharacterFromPool(const std::string& poolTag) {
  Unwritten("BattleTeams::SpawnCharacterFromPool");
}
void BattleTeams::BuildPlayerTeam() { Unwritten("BattleTeams::BuildPlayerTeam"); }
void BattleTeams::BuildEnemyTeam() { Unwritten("BattleTeams::BuildEnemyTeam"); }
