#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "basics/character_types.h"
#include "items/vehicle_definition.h"

struct CharacterTraitDefinitionSO;

// One enemy of a squad that waits on the map; the battle makes a character from it.
struct MapEncounterEnemyRuntime {
  std::string characterId, characterName;  // of its template
  EnemyRank rank = EnemyRank::Normal;
  int level = 1;

  std::string vehicleId, vehicleVariantId;  // blank: on foot
  int vehicleLevel = 1;
  const VehicleDefinitionSO* vehicleDefinition = nullptr;  // null: to be found by its id

  float maxHealthBonusPercent = 0;  // a fraction
  std::vector<const CharacterTraitDefinitionSO*> bonusTraits;
  bool usePreferredGridPosition = false;
  Vec2Int preferredGridPosition;

  // How a lost endless battle left it.
  bool hasEndlessBattleState = false, defeatedInEndlessBattle = false;
  float endlessCurrentHealth = 0, endlessCurrentMana = 0;
};

// An enemy squad on a node. Stays after it was beaten: its loot lies there.
struct MapNodeEncounterRuntime {
  std::string encounterId;
  std::string nodeId;
  std::string squadId;
  std::string buttonText;
  bool cleared = false;
  std::vector<MapEncounterEnemyRuntime> enemies;
};
using EncounterPtr = std::shared_ptr<MapNodeEncounterRuntime>;
using EncounterList = std::vector<EncounterPtr>;
