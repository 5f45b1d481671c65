#pragma once
#include <string>
#include <vector>

#include "engine/data/definitions.h"

// The rules' figures. The game reads those named by FIELDS from its content; the defaults here are for
// battles without content. Times are game seconds.
struct BattleSettings : Definition {
  // The grid: columns from one side's back column to the other's, row 0 at the bottom.
  Vec2 gridCellSize{1.8f, 1.8f};
  int playerStartColumn = 0, enemyStartColumn = 5;
  int playerStartRow = 0, enemyStartRow = 1;  // so that teams of four use all five rows
  int battleMinRow = 0, battleMaxRow = 4;
  int gridSearchPadding = 0;  // how far outside a summon may stand; from there it could never walk in

  // Teams.
  int playerTeamSize = 4, enemyTeamSize = 4;
  bool autoGenerateTestEnemiesWhenEmpty = true;
  int testEnemySpawnCount = 3;
  std::string playerPoolTag = "PlayerCharacter", enemyPoolTag = "EnemyCharacter";

  // Timing and motion.
  float maxBattleDuration = 90;
  bool autoStartOnEnable = false;
  bool verboseLog = true;
  bool enableBattleMotion = true;  // false: units jump between cells, without lunge or recoil
  float minActionInterval = 0.05f;
  float doubleShotFollowUpDelay = 0.08f;
  float knockbackReturnDelay = 0.5f;
  float reloadDuration = 1.5f;
  float outOfManaMeleeDamageMultiplier = 0.6f;
  std::vector<std::string> allowedManaConsumableItemIds;  // the scene lists those that reload weapons

  // Experience. Ranges may be written either way round.
  bool grantExpOnPlayerWin = true;
  float deadMemberExpWeight = 0.75f;
  float expCatchUpBonusPerLevel = 0.08f;
  Vec2 expCatchUpMultiplierRange{0.8f, 1.5f};
  float expChallengeBonusPerLevel = 0.05f;
  Vec2 expChallengeMultiplierRange{1, 1.4f};

  // Escape.
  float baseEscapeChance = 0.5f;
  float escapePowerModifierLimit = 0.2f;
  float escapeFailChanceBonus = 0.2f;
  float escapeFailCooldownSeconds = 2;
  float minEscapeChance = 0.1f, maxEscapeChance = 0.9f;

  FIELDS(maxBattleDuration, minActionInterval, doubleShotFollowUpDelay, knockbackReturnDelay, reloadDuration,
         outOfManaMeleeDamageMultiplier, deadMemberExpWeight, expCatchUpBonusPerLevel,
         expCatchUpMultiplierRange, expChallengeBonusPerLevel, expChallengeMultiplierRange, baseEscapeChance,
         escapePowerModifierLimit, escapeFailChanceBonus, escapeFailCooldownSeconds, minEscapeChance,
         maxEscapeChance)
};
