/*
 * Turns the members of a squad into the enemies of a map encounter, with their levels and
 * vehicles. BuildEncounterEnemiesFromSquadMembers does the main work: it picks one base level for
 * the squad, derives each enemy's level from it by rank, and keeps a member's own vehicle or has
 * one drawn from the endless mode settings. The levels are put in order of rank at the end, once
 * all are known.
 */
#include "map/encounters/encounter_squads.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/core/text.h"
#include "map/encounters/cataclysm_variants.h"

using EnemyList = EncounterSquads::EnemyList;
using MemberList = EncounterSquads::MemberList;

// Both ends of the range can be rolled.
static int RollWithin(Vec2Int range) { return Random::Range(range.x, range.y + 1); }

// Raises levels so that no enemy is below an enemy of a lower rank.
static void KeepRanksInOrder(EnemyList& enemies) {
  int highest = 1;
  for (const EnemyRank rank : {EnemyRank::Normal, EnemyRank::Elite, EnemyRank::Boss}) {
    // Fixed before the inner loop, so enemies of one rank don't raise each other. Normals at 3 and
    // 7, elites at 5 and 9 and a boss at 8 end with the elites at 7 and 9 and the boss at 9.
    const int lowest = highest;
    for (MapEncounterEnemyRuntime& enemy : enemies) {
      if (enemy.rank != rank) continue;
      enemy.level = std::max(enemy.level, lowest);
      highest = std::max(highest, enemy.level);
    }
  }
}

EnemyList EncounterSquads::BuildEncounterEnemiesFromSquadMembers(const MemberList& members) const {
  if (!run_.rule || members.empty()) return {};
  const MapActionRuleSO& rule = *run_.rule;
  // One boss puts the whole squad at the top of its level ranges, unless the rule asks for a roll.
  // The base level is then unused, hence the 0.
  const bool atHighestLevels = ContainsBossRank(members) && !rule.rollBaseLevelForBossEncounters;
  const int baseLevel = atHighestLevels ? 0 : RollWithin({rule.MinEnemyLevel(), rule.MaxEnemyLevel()});

  EnemyList enemies;
  for (const EnemySquadMemberResult& member : members) {
    if (!member.characterTemplate) continue;
    MapEncounterEnemyRuntime enemy;
    enemy.characterId = member.characterTemplate->characterID;
    enemy.characterName = member.characterTemplate->characterName;
    enemy.rank = member.characterTemplate->enemyRank;
    enemy.level =
        atHighestLevels ? ComputeMaxEnemyLevel(enemy.rank) : ComputeEnemyLevel(baseLevel, enemy.rank);
    if (rule.clampFinalEnemyLevel) {
      const Vec2Int range = rule.FinalEnemyLevelRange();
      // Both bounds are at least 1, so a range of 0 to 0 still gives level 1.
      enemy.level = std::clamp(enemy.level, std::max(range.x, 1), std::max(range.y, 1));
    }
    if (member.HasVehicle()) {
      enemy.vehicleDefinition = member.vehicle;
      enemy.vehicleId = member.vehicle->vehicleId;
      enemy.vehicleVariantId = member.vehicleVariantId;
      enemy.vehicleLevel = VehicleDefinitionSO::ClampLevel(member.vehicleLevel);
    } else {
      // Only a member without a vehicle gets here, so a drawn one never replaces one set by the
      // squad.
      AssignConfiguredMapEnemyVehicle(enemy);
    }
    enemies.push_back(std::move(enemy));
  }
  // Follows the clamping and stays within its range, because a level is raised only to that of
  // another enemy in the squad.
  KeepRanksInOrder(enemies);
  return enemies;
}

MemberList EncounterSquads::BuildSquadMembersFromTemplates(const EnemyDatabase::TemplateList& templates) {
  MemberList members;
  // Sets no vehicle, which leaves that choice to AssignConfiguredMapEnemyVehicle.
  for (const CharacterStatTemplateSO* enemy : templates)
    if (enemy) members.push_back({.characterTemplate = enemy, .vehicleVariantId = {}});
  return members;
}

bool EncounterSquads::ContainsBossRank(const MemberList& members) {
  return std::ranges::any_of(members, [](const EnemySquadMemberResult& member) {
    return member.characterTemplate && member.characterTemplate->enemyRank == EnemyRank::Boss;
  });
}

int EncounterSquads::ComputeEnemyLevel(int baseLevel, EnemyRank rank) const {
  // Rolled anew for each enemy, so two of the same rank can differ: base level 4 with offsets from
  // -1 to 2 gives 3 to 6.
  const int offset = run_.rule ? RollWithin(run_.rule->LevelOffsetRange(rank)) : 0;
  return std::max(baseLevel + offset, 1);
}

int EncounterSquads::ComputeMaxEnemyLevel(EnemyRank rank) const {
  // The highest base level plus the highest offset, with no roll: 10 and offsets from 1 to 3 give
  // 13.
  return run_.rule ? std::max(run_.rule->MaxEnemyLevel() + run_.rule->LevelOffsetRange(rank).y, 1) : 1;
}

void EncounterSquads::AssignConfiguredMapEnemyVehicle(MapEncounterEnemyRuntime& enemy) const {
  // The rule and the endless mode settings must both allow vehicles; otherwise the enemy stays
  // without one.
  if (!run_.rule || !run_.rule->useEndlessEnemyVehicles || !settings_.endlessMode.enableEnemyVehicles) return;
  const auto [lowest, highest] = run_.rule->EndlessEnemyVehicleLevelRange();
  AssignEnemyVehicleFromEndlessSettings(
      enemy, RollWithin({VehicleDefinitionSO::ClampLevel(lowest), VehicleDefinitionSO::ClampLevel(highest)}));
}

void EncounterSquads::AssignEnemyVehicleFromEndlessSettings(MapEncounterEnemyRuntime& enemy,
                                                            int vehicleLevel) const {
  const EndlessModeSettings& endless = settings_.endlessMode;
  // A candidate list in the settings replaces the database entirely; the two are not merged.
  const bool ownCandidates = !endless.enemyVehicleCandidates.empty();
  if (!ownCandidates && !endless.enemyVehicleDatabase) return;
  const auto [vehicle, variant] = PickCataclysmVariant(
      ownCandidates ? endless.enemyVehicleCandidates : endless.enemyVehicleDatabase->vehicles,
      endless.enemyVehicleCataclysmTypes);
  // Vehicle and variant are chosen as a pair, so this check covers the variant used below too. The
  // enemy is left unchanged when nothing fits.
  if (!vehicle)
    return Log::Warning("MapController", "Endless enemy vehicle configuration has no catastrophe variants.");

  enemy.vehicleDefinition = vehicle;
  enemy.vehicleId = vehicle->vehicleId;
  enemy.vehicleVariantId = variant->variantId;
  enemy.vehicleLevel = VehicleDefinitionSO::ClampLevel(vehicleLevel);
}
