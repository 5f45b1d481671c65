#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "basics/character_types.h"
#include "items/vehicle_definition.h"

struct CharacterTraitDefinitionSO;

// One enemy of an encounter; the battle creates a character from it.
struct MapEncounterEnemyRuntime {
  std::string characterId, characterName;  // of its template
  EnemyRank rank = EnemyRank::Normal;
  int level = 1;

  std::string vehicleId, vehicleVariantId;  // blank: no vehicle
  int vehicleLevel = 1;
  const VehicleDefinitionSO* vehicleDefinition = nullptr;  // null: look it up by vehicleId

  float maxHealthBonusPercent = 0;  // a fraction
  std::vector<const CharacterTraitDefinitionSO*> bonusTraits;
  bool usePreferredGridPosition = false;
  Vec2Int preferredGridPosition;

  // State carried over from a lost endless battle.
  bool hasEndlessBattleState = false, defeatedInEndlessBattle = false;
  float endlessCurrentHealth = 0, endlessCurrentMana = 0;
};

// An enemy squad on a node. Kept after it is cleared, so that its loot can be searched.
struct MapNodeEncounterRuntime {
  std::string encounterId;
  std::string nodeId;
  std::string squadId;
  std::string buttonText;
  bool cleared = false;
  std::vector<MapEncounterEnemyRuntime> enemies;

  bool isEndlessEncounter = false;
  int endlessFloor = 0, endlessNodeIndex = 0;

  bool isDailyBossChallenge = false;
  int dailyBossChallengeLegendaryRewardCount = 0;

  bool isRandomBossEncounter = false;
  bool grantCataclysmVehicleReward = false, randomBossVehicleRewardGranted = false;
  int cataclysmVehicleRewardLevel = 1;
  std::vector<const VehicleDefinitionSO*> cataclysmVehicleRewardCandidates;  // empty: all vehicles
  std::vector<CataclysmType> cataclysmVehicleRewardTypes;                    // empty: any
};
using EncounterPtr = std::shared_ptr<MapNodeEncounterRuntime>;
using EncounterList = std::vector<EncounterPtr>;
