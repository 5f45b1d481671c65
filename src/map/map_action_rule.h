#pragma once
#include <algorithm>
#include <string>
#include <vector>

#include "characters/character_template.h"
#include "map/events/map_event_definition.h"
#include "map/loot/map_drop_table.h"
#include "map/map_types.h"

// How many squads of one composition a run places.
struct MapEnemySquadQuota {
  std::string squadId = "squad_normal";  // blank: none
  std::string buttonText = "已知敌人";
  int count = 1;

  int Count() const { return std::max(count, 0); }

  FIELDS(squadId, buttonText, count)
};

// How many nodes of a run become search rooms of one kind.
struct MapSpecialSearchRoomSpawnRule {
  MapSearchRoomType roomType = MapSearchRoomType::None;
  int minCount = 0, maxCount = 0;

  int MinCount() const { return std::max(minCount, 0); }
  int MaxCount() const { return std::max(maxCount, MinCount()); }

  FIELDS(roomType, minCount, maxCount)
};

// A boss that spawns on a fixed node by chance.
struct MapRandomBossEncounterRule {
  bool enabled = true;
  std::string nodeId, squadId;  // both are required
  std::string buttonText = "首领";
  float spawnChance = 0.3f;
  bool revealNodeOnSpawn = true;
  bool grantCataclysmVehicleReward = false;
  std::vector<const VehicleDefinitionSO*> vehicleRewardCandidates;
  std::vector<CataclysmType> vehicleRewardCataclysmTypes;
  int vehicleRewardLevel = 1;

  float SpawnChance() const { return Clamp01(spawnChance); }
  int VehicleRewardLevel() const { return VehicleDefinitionSO::ClampLevel(vehicleRewardLevel); }

  FIELDS(enabled, nodeId, squadId, buttonText, spawnChance, revealNodeOnSpawn, grantCataclysmVehicleReward,
         vehicleRewardCandidates, vehicleRewardCataclysmTypes, vehicleRewardLevel)
};

// Configures a run's enemies, levels, loot and hazards. Read a field through the method of the same name
// where there is one: it clamps and orders the raw value.
struct MapActionRuleSO : Definition {
  static Vec2Int NormalizeRange(Vec2Int range) {
    return {std::min(range.x, range.y), std::max(range.x, range.y)};
  }

  // The search that every node offers.
  bool alwaysShowSearchButton = true;  // false: use the default label
  std::string searchButtonText = "搜索";

  // Squads.
  int minEnemySquadPerNode = 0, maxEnemySquadPerNode = 2;
  bool includeStartNodeForEnemyAllocation = true;
  int minEnemySquadsPerMap = 0, minEnemyNodesPerMap = 0;  // limited by node capacity
  std::vector<MapEnemySquadQuota> squadQuotas;
  std::vector<const CharacterStatTemplateSO*> enemyPool;  // empty: all enemies
  int MinEnemySquadPerNode() const { return std::max(minEnemySquadPerNode, 0); }
  int MaxEnemySquadPerNode() const { return std::max(maxEnemySquadPerNode, MinEnemySquadPerNode()); }
  int MinEnemySquadsPerMap() const { return std::max(minEnemySquadsPerMap, 0); }
  int MinEnemyNodesPerMap() const { return std::max(minEnemyNodesPerMap, 0); }
  const std::vector<const CharacterStatTemplateSO*>* EnemyPool() const {
    return enemyPool.empty() ? nullptr : &enemyPool;
  }

  // Levels.
  int minEnemyLevel = 1, maxEnemyLevel = 5;
  Vec2Int normalLevelOffsetRange{0, 0}, eliteLevelOffsetRange{1, 2}, bossLevelOffsetRange{2, 4};
  bool rollBaseLevelForBossEncounters = false;  // false: squads with a boss have the highest levels
  bool clampFinalEnemyLevel = false;
  Vec2Int finalEnemyLevelRange{1, 99};
  bool ignoreEnemyLevelCaps = false;
  int MinEnemyLevel() const { return std::max(minEnemyLevel, 1); }
  int MaxEnemyLevel() const { return std::max(maxEnemyLevel, MinEnemyLevel()); }
  Vec2Int LevelOffsetRange(EnemyRank rank) const {
    return NormalizeRange(rank == EnemyRank::Elite  ? eliteLevelOffsetRange
                          : rank == EnemyRank::Boss ? bossLevelOffsetRange
                                                    : normalLevelOffsetRange);
  }
  Vec2Int FinalEnemyLevelRange() const { return NormalizeRange(finalEnemyLevelRange); }

  // Vehicles for enemies whose squad defines none.
  bool useEndlessEnemyVehicles = false;
  Vec2Int endlessEnemyVehicleLevelRange{1, 1};
  Vec2Int EndlessEnemyVehicleLevelRange() const { return NormalizeRange(endlessEnemyVehicleLevelRange); }

  // Loot.
  const MapDropTableSO* searchDropTable = nullptr;
  Vec2Int searchDropCountRange{1, 3}, specialSearchRoomDropCountRange{1, 3};
  std::vector<MapSpecialSearchRoomSpawnRule> specialSearchRoomSpawnRules;
  bool enableBossBonusRewards = true;
  int bossBonusRewardCount = 3;
  Rarity bossBonusMinimumRarity = Rarity::Rare;          // treated as at least Rare
  Rarity bossBonusFeaturedMinimumRarity = Rarity::Epic;  // of the first reward
  Vec2Int SearchDropCountRange() const { return NormalizeRange(searchDropCountRange); }
  Vec2Int SpecialSearchRoomDropCountRange() const { return NormalizeRange(specialSearchRoomDropCountRange); }
  bool EnableBossBonusRewards() const { return enableBossBonusRewards && searchDropTable; }
  int BossBonusRewardCount() const { return std::max(bossBonusRewardCount, 0); }

  std::vector<MapRandomBossEncounterRule> randomBossEncounterRules;

  // Events. Boss nodes and search rooms never get one.
  bool enableRandomEvents = false;
  const MapEventPoolSO* eventPool = nullptr;
  int minEventCountPerMap = 0, maxEventCountPerMap = 0;
  bool includeStartNodeForEventAllocation = false, includeEvacNodeForEventAllocation = false;
  bool includeHiddenNodeForEventAllocation = false;
  bool EnableRandomEvents() const { return enableRandomEvents && eventPool; }
  int MinEventCountPerMap() const { return std::max(minEventCountPerMap, 0); }
  int MaxEventCountPerMap() const { return std::max(maxEventCountPerMap, MinEventCountPerMap()); }

  // Damage to the player's team at the start of each battle, as a fraction of max health.
  float battleStartPlayerMaxHealthDamagePercent = 0;
  DamageType battleStartDamageType = DamageType::Magical;
  bool battleStartDamageIgnoresDodge = true;
  bool battleStartDamageIgnoresResistance = true;
  bool applyBattleStartDamageToPlayerSummons = true;
  float BattleStartPlayerMaxHealthDamagePercent() const {
    return Clamp01(battleStartPlayerMaxHealthDamagePercent);
  }

  FIELDS(alwaysShowSearchButton, searchButtonText, minEnemySquadPerNode, maxEnemySquadPerNode,
         includeStartNodeForEnemyAllocation, minEnemySquadsPerMap, minEnemyNodesPerMap, squadQuotas,
         enemyPool, minEnemyLevel, maxEnemyLevel, normalLevelOffsetRange, eliteLevelOffsetRange,
         bossLevelOffsetRange, rollBaseLevelForBossEncounters, clampFinalEnemyLevel, finalEnemyLevelRange,
         ignoreEnemyLevelCaps, useEndlessEnemyVehicles, endlessEnemyVehicleLevelRange, searchDropTable,
         searchDropCountRange, specialSearchRoomDropCountRange, specialSearchRoomSpawnRules,
         enableBossBonusRewards, bossBonusRewardCount, bossBonusMinimumRarity, bossBonusFeaturedMinimumRarity,
         randomBossEncounterRules, battleStartPlayerMaxHealthDamagePercent, battleStartDamageType,
         battleStartDamageIgnoresDodge, battleStartDamageIgnoresResistance,
         applyBattleStartDamageToPlayerSummons, enableRandomEvents, eventPool, minEventCountPerMap,
         maxEventCountPerMap, includeStartNodeForEventAllocation, includeEvacNodeForEventAllocation,
         includeHiddenNodeForEventAllocation)
};
