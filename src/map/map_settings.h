#pragma once
#include <string>
#include <vector>

#include "basics/trait_definition.h"
#include "engine/core/color.h"
#include "items/vehicle_definition.h"
#include "map/endless/endless_mode_settings.h"
#include "map/quests/daily_boss_settings.h"

// Shares of maximum health and mana restored on returning to the camp, by building level.
struct BaseReturnRatios {
  float medicalRoomLevel0ReturnHealRatio = 0.3f, medicalRoomLevel1ReturnHealRatio = 0.4f,
        medicalRoomLevel2ReturnHealRatio = 0.5f, medicalRoomLevel3ReturnHealRatio = 0.7f;
  float energyRoomLevel0ReturnManaRatio = 0.3f, energyRoomLevel1ReturnManaRatio = 0.4f,
        energyRoomLevel2ReturnManaRatio = 0.5f, energyRoomLevel3ReturnManaRatio = 0.7f;

  FIELDS(medicalRoomLevel0ReturnHealRatio, medicalRoomLevel1ReturnHealRatio, medicalRoomLevel2ReturnHealRatio,
         medicalRoomLevel3ReturnHealRatio, energyRoomLevel0ReturnManaRatio, energyRoomLevel1ReturnManaRatio,
         energyRoomLevel2ReturnManaRatio, energyRoomLevel3ReturnManaRatio)
};

// An expedition's rules. The game reads those named by FIELDS from its content; the defaults here are for
// maps without content. Times are game seconds; chances range from 0 to 1.
struct MapSettings : Definition {
  std::string defaultMapId = "park";
  bool buildOnEnable = true;  // OnEnable opens defaultMapId
  bool verboseLog = false;

  // Movement.
  float teamMoveSpeed = 4.5f;  // world units per second
  float nodeStopDuration = 0.2f;
  bool stopMovementWhenPassiveEventTriggered = true;
  int fogRevealRadius = 1;  // in edges

  // Ambushes.
  float enemyAmbushOnEnterChance = 0.35f;
  float enemyAmbushStayCheckInterval = 10;  // 0: no ambushes while staying
  float enemyAmbushStayChance = 0.2f;

  int searchLuckTierOffset = 0;

  EndlessModeSettings endlessMode;

  // Beast traps.
  float beastTrapMinCaptureSeconds = 60, beastTrapMaxCaptureSeconds = 120;
  float beastTrapClaimSeconds = 90;
  float commonTrapNormalVariantChance = 0.9f;

  // Recovery.
  float mapManaRecoverIntervalSeconds = 3;  // real time
  float mapManaRecoverMaxManaPercent = 0.05f, mapManaRecoverMinimum = 1;
  BaseReturnRatios baseReturn;

  // The ad after an evacuation pays what the bag gained, or this if it is more.
  int successfulEvacuationMinimumAdGoldReward = 2000;

  // Bosses.
  DailyBossChallengeSettings dailyBossChallenge;
  const CharacterTraitDefinitionSO* gyy2BossEncounterReviveTrait = nullptr;  // for all of squad Boss1_Gyy2
  const VehicleDatabaseSO* rewardVehicleDatabase = nullptr;  // for random bosses without candidates

  std::string countdownPrefix = "剩余时间: ";
  Color countdownNormalColor, countdownDangerColor{1, 0, 0, 1};

  FIELDS(teamMoveSpeed, nodeStopDuration, fogRevealRadius, enemyAmbushOnEnterChance,
         enemyAmbushStayCheckInterval, enemyAmbushStayChance, searchLuckTierOffset,
         beastTrapMinCaptureSeconds, beastTrapMaxCaptureSeconds, beastTrapClaimSeconds,
         commonTrapNormalVariantChance, mapManaRecoverIntervalSeconds, mapManaRecoverMaxManaPercent,
         mapManaRecoverMinimum, baseReturn, successfulEvacuationMinimumAdGoldReward, dailyBossChallenge,
         gyy2BossEncounterReviveTrait, rewardVehicleDatabase)
};
