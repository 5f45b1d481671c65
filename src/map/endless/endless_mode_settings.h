/*
 * Holds the designer's values for endless mode and the small rules that turn them into figures for
 * a floor. EndlessFloors reads them when it selects a floor and rolls its squad. The methods
 * depend only on these fields and their arguments, so the same floor always gives the same
 * figures. Several fields accept values outside their useful range, which the code limits when it
 * uses them.
 */
#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "items/equipment/charm.h"
#include "items/equipment/equipment_data.h"
#include "items/equipment/upgrade_stone.h"
#include "items/vehicle_definition.h"
#include "map/map_action_rule.h"

// The tuning of endless floors, and the figures that follow from it for a floor. Floors count from 1.
struct EndlessModeSettings : Definition {
  // When off, no floor can be selected and no id is recognised as the endless map, not even a
  // matching one.
  bool enabled = true;
  // Surrounding spaces are trimmed, a blank falls back to "endless", and ids are compared without
  // regard to case.
  std::string mapId = "endless";
  const MapActionRuleSO* actionRule = nullptr;  // null: the controller's fallback rule
  // A value below 1 counts as 1, which makes every floor a boss floor.
  int bossFloorInterval = 5;
  Picture backgroundSprite;
  // The canvas is enlarged to at least 20 by 8 when the map is generated.
  Vec2 backgroundCanvasSize{20, 12}, backgroundOffset;
  // A blank label is replaced by a built-in one when the encounter is created.
  std::string enemyButtonText = "挑战敌人", bossButtonText = "挑战BOSS";

  // Squads.
  std::vector<const CharacterStatTemplateSO*> enemyPool;
  // Applies only when enemyPool has no usable entry; the two pools are never mixed.
  bool useActionRuleEnemyPoolAsFallback = true;
  // Without duplicates, a pool smaller than the squad size gives a smaller squad. The ban on
  // bosses in normal nodes is lifted when the pool has nothing else.
  bool allowDuplicateEnemies = false, allowBossEnemiesInNormalNodes = false, forceBossEnemyOnLastNode = true;
  // The minimum counts as at least 1. The extra enemies join on boss floors only, and a negative
  // number adds none.
  int minEnemyCount = 4, maxEnemyCount = 4, lastNodeExtraEnemyCount = 0;

  // Enemy levels rise in three bands of floors.
  int baseEnemyLevel = 1, mediumLevelGainStartFloor = 10, highLevelGainStartFloor = 20;
  // A negative gain counts as 0. With these defaults floor 20 gains 8 * 1 + 11 * 2 + 1 * 3 = 33
  // levels.
  int earlyEnemyLevelGainPerFloor = 1, mediumEnemyLevelGainPerFloor = 2, highEnemyLevelGainPerFloor = 3;
  // The offsets may be negative, as the final level is kept at 1 or more. The gain per node has no
  // effect on node index 0.
  int enemyLevelGainPerNode = 0, eliteLevelOffset = 1, bossLevelOffset = 2;

  // Enemy vehicles. The switch and the sources also serve map rules with useEndlessEnemyVehicles.
  bool enableEnemyVehicles = true;
  // The base level applies on the start floor itself; lower floors have no vehicles. A maximum
  // below the base is raised to it.
  int enemyVehicleStartFloor = 6, enemyVehicleBaseLevel = 1, enemyVehicleMaxLevel = 3;
  // With these defaults floor 11 is one level above the base and floor 16 two, as far as the
  // maximum allows.
  int enemyVehicleLevelGainFloorInterval = 5, enemyVehicleLevelGainPerInterval = 1;
  const VehicleDatabaseSO* enemyVehicleDatabase = nullptr;
  std::vector<const VehicleDefinitionSO*> enemyVehicleCandidates;  // replaces the database
  std::vector<CataclysmType> enemyVehicleCataclysmTypes;           // empty: any

  float reserveHealthRecoveryPercent = 0.3f;  // after each battle; a fraction of maximum health

  // Rewards of normal floors.
  bool overrideNormalFloorRewards = true;
  const MapDropTableSO* normalFloorRewardDropTable = nullptr;  // null: the rule's table
  ItemType normalFloorRewardItemType = ItemType::Consumable;
  Rarity normalFloorRewardMinimumRarity = Rarity::Epic;
  int firstRewardRangeLastFloor = 10, secondRewardRangeLastFloor = 20;
  Vec2Int firstRewardCountRange{1, 3}, secondRewardCountRange{2, 3}, finalRewardCountRange{2, 4};

  // Rewards of boss floors. A "StartBoss" counts boss floors, not floors.
  bool overrideBossFloorRewards = true;
  Vec2Int bossConsumableRewardCountRange{4, 6};
  Rarity bossConsumableMinimumRarity = Rarity::Epic;
  int bossLegendaryMaterialRewardCount = 1;
  std::vector<const UpgradeStoneData*> bossLegendaryMarkRewardPool;  // drop whatever their map rule says
  // With a boss floor every 5 floors, the second boss is on floor 10, the third on floor 15 and
  // the fourth on floor 20.
  int collectibleLegendaryRewardStartBoss = 2, reagentLegendaryRewardStartBoss = 3;
  int forgingOreLegendaryRewardStartBoss = 4, bossForgingOreRewardCount = 1;
  std::vector<const ForgingOreData*> bossForgingOreRewardPool;
  bool enableBossCharmReward = true;
  // Unlike the starts above, these are floor numbers: at the default interval, floor 40 is the
  // eighth boss floor and floor 50 the tenth.
  int bossCharmRewardStartFloor = 40, abyssCharmRewardStartFloor = 50;
  std::vector<const CharacterCharmSetSO*> bossCharmRewardSets;  // weight 1 each
  const CharacterCharmSetSO* abyssCharmRewardSet = nullptr;
  // Twice the weight of a single boss charm set.
  int abyssCharmRewardWeight = 2;

  // Equipment that may be added to either reward.
  std::vector<const EquipmentData*> exclusiveEquipmentRewardPool;
  int exclusiveEquipmentStartFloor = 1;
  bool exclusiveEquipmentBossFloorOnly = false;
  float exclusiveEquipmentDropChance = 0;
  Vec2Int exclusiveEquipmentDropCountRange{1, 1};

  std::string EndlessMapId() const;
  bool IsEndlessMapId(std::string_view id) const;
  // Use this instead of the raw field when dividing: an interval of 0 would otherwise divide by
  // zero.
  int EndlessBossFloorInterval() const { return std::max(bossFloorInterval, 1); }
  // The first test is needed because 0 is a multiple of any interval.
  bool IsEndlessBossFloor(int floor) const { return floor > 0 && floor % EndlessBossFloorInterval() == 0; }
  int GetEndlessBossCount(int floor) const;  // in the squad of a boss floor
  // Returned in 64 bits, so that large gains on high floors can still be summed before
  // GetEndlessEnemyLevel limits the result.
  int64_t GetEndlessFloorLevelGain(int floor) const;
  int GetEndlessEnemyLevel(int floor, EnemyRank rank, int nodeIndex) const;
  bool EnemiesRideOn(int floor) const { return enableEnemyVehicles && floor >= enemyVehicleStartFloor; }
  int GetEndlessEnemyVehicleLevel(int floor) const;

  // Names each data member above, so a new setting needs an entry here as well.
  FIELDS(enabled, mapId, actionRule, bossFloorInterval, backgroundSprite, backgroundCanvasSize,
         backgroundOffset, enemyButtonText, bossButtonText, enemyPool, useActionRuleEnemyPoolAsFallback,
         allowDuplicateEnemies, allowBossEnemiesInNormalNodes, forceBossEnemyOnLastNode, minEnemyCount,
         maxEnemyCount, lastNodeExtraEnemyCount, baseEnemyLevel, mediumLevelGainStartFloor,
         highLevelGainStartFloor, earlyEnemyLevelGainPerFloor, mediumEnemyLevelGainPerFloor,
         highEnemyLevelGainPerFloor, enemyLevelGainPerNode, eliteLevelOffset, bossLevelOffset,
         enableEnemyVehicles, enemyVehicleStartFloor, enemyVehicleBaseLevel, enemyVehicleMaxLevel,
         enemyVehicleLevelGainFloorInterval, enemyVehicleLevelGainPerInterval, enemyVehicleDatabase,
         enemyVehicleCandidates, enemyVehicleCataclysmTypes, reserveHealthRecoveryPercent,
         overrideNormalFloorRewards, normalFloorRewardDropTable, normalFloorRewardItemType,
         normalFloorRewardMinimumRarity, firstRewardRangeLastFloor, secondRewardRangeLastFloor,
         firstRewardCountRange, secondRewardCountRange, finalRewardCountRange, overrideBossFloorRewards,
         bossConsumableRewardCountRange, bossConsumableMinimumRarity, bossLegendaryMaterialRewardCount,
         bossLegendaryMarkRewardPool, collectibleLegendaryRewardStartBoss, reagentLegendaryRewardStartBoss,
         forgingOreLegendaryRewardStartBoss, bossForgingOreRewardCount, bossForgingOreRewardPool,
         enableBossCharmReward, bossCharmRewardStartFloor, abyssCharmRewardStartFloor, bossCharmRewardSets,
         abyssCharmRewardSet, abyssCharmRewardWeight, exclusiveEquipmentRewardPool,
         exclusiveEquipmentStartFloor, exclusiveEquipmentBossFloorOnly, exclusiveEquipmentDropChance,
         exclusiveEquipmentDropCountRange)
};
