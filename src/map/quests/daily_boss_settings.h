#pragma once
#include <string>
#include <vector>

#include "basics/daily_boss_record.h"
#include "engine/core/vec.h"

// The tuning of one boss character in the daily challenge.
struct DailyBossChallengeBossConfig {
  std::string bossId;
  float maxHealthBonusPercent = 0;  // a fraction, 0 to 1
  bool usePreferredGridPosition = false;
  Vec2Int preferredGridPosition;

  FIELDS(bossId, maxHealthBonusPercent, usePreferredGridPosition, preferredGridPosition)
};

// Blank texts fall back to these defaults.
struct DailyBossChallengeSettings {
  bool enabled = true;
  std::string title = "首领复战";
  std::string description = "击败近郊、桥头或辐射区首领后，可以再次挑战对应首领队伍。";
  std::string encounterSquadId = "DailyBossChallenge";
  std::string highLevelSquadId;  // blank: the quest's squad at every level
  std::string buttonText = "首领复战";
  DailyBossLimits limits;
  int legendaryRewardCount = 2;
  std::vector<std::string> questIds;  // a finished one reopens its boss
  std::vector<DailyBossChallengeBossConfig> bossConfigs;

  FIELDS(enabled, title, description, encounterSquadId, highLevelSquadId, buttonText, limits,
         legendaryRewardCount, questIds, bossConfigs)
};
