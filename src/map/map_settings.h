#pragma once
#include <string>
#include <vector>

#include "engine/core/color.h"
#include "items/vehicle_definition.h"

// Every number of an expedition that a designer may turn. Times are game seconds, chances from 0 to 1.
struct MapSettings {
  std::string defaultMapId = "park";
  bool buildOnEnable = true;  // opens it when the map appears by itself
  bool verboseLog = false;

  // Walking.
  float teamMoveSpeed = 4.5f;  // world units a second
  float nodeStopDuration = 0.2f;
  int fogRevealRadius = 1;  // in ways

  // Ambushes.
  float enemyAmbushOnEnterChance = 0.35f;
  float enemyAmbushStayCheckInterval = 10;  // 0: none while the party rests
  float enemyAmbushStayChance = 0.2f;

  int searchLuckTierOffset = 0;

  // What enemies ride where the map's rule wants them to.
  bool enableEnemyVehicles = true;
  const VehicleDatabaseSO* enemyVehicleDatabase = nullptr;
  std::vector<const VehicleDefinitionSO*> enemyVehicleCandidates;  // instead of the database
  std::vector<CataclysmType> enemyVehicleCataclysmTypes;           // none: any

  std::string countdownPrefix = "剩余时间: ";
  Color countdownNormalColor, countdownDangerColor{1, 0, 0, 1};
};
