#pragma once
#include <string>
#include <vector>

#include "engine/core/color.h"
#include "items/vehicle_definition.h"
#include "map/endless/endless_mode_settings.h"
#include "map/quests/daily_boss_settings.h"

struct CharacterTraitDefinitionSO;

// An expedition's tuning values. Times are game seconds; chances range from 0 to 1.
struct MapSettings {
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

  // Bosses.
  DailyBossChallengeSettings dailyBossChallenge;
  const CharacterTraitDefinitionSO* gyy2BossEncounterReviveTrait = nullptr;  // for all of squad Boss1_Gyy2
  const VehicleDatabaseSO* rewardVehicleDatabase = nullptr;  // for random bosses without candidates

  std::string countdownPrefix = "剩余时间: ";
  Color countdownNormalColor, countdownDangerColor{1, 0, 0, 1};
};
