#pragma once
#include <string>
#include <vector>

#include "battle/battle_settings.h"
#include "battle/battle_types.h"

// The experience that one living member gained.
struct BattleExpRewardInfo {
  std::string characterId;
  std::string characterName;
  int grantedExp = 0;
  int levelBefore = 0, levelAfter = 0;
};

// How an enemy left the battle; endless runs take it into the next one.
struct BattleEnemyResourceSnapshot {
  std::string characterId;
  bool isAlive = false;
  float currentHealth = 0, currentMana = 0;
};

// Experience for the player's team, recovery after a victory.
class BattleRewards {
 public:
  explicit BattleRewards(const BattleSettings& settings) : settings_(settings) {}

  static int CalculateEnemyTeamRewardExp(const BattleUnits& units);
  static int ApplyCollectionBattleExpBonus(int baseExp);

  std::vector<BattleExpRewardInfo> TryGrantBattleExpToPlayerTeam(const BattleUnits& units) const;
  // Members that are dead or at the level cap lose their share and are left out of the result.
  std::vector<BattleExpRewardInfo> DistributeExpByLevelWeight(int totalExp, const BattleUnits& units) const;
  float CalculateExpShareWeight(int level, float partyAverageLevel, float enemyAverageLevel,
                                float participationWeight) const;

  static void ApplyCollectionRecovery(const CharacterList& members);
  static std::vector<BattleEnemyResourceSnapshot> CaptureEnemyResourceSnapshots(const BattleUnits& units);

 private:
  const BattleSettings& settings_;
};

// The name, else the id, else "角色".
std::string GetCharacterDisplayName(const CharacterRuntime* character);
