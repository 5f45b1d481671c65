#include "battle/battle_rewards.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

int BattleRewards::CalculateEnemyTeamRewardExp(const BattleUnits& units) {
  Unwritten("BattleRewards::CalculateEnemyTeamRewardExp");
}
int BattleRewards::ApplyCollectionBattleExpBonus(int baseExp) {
  Unwritten("BattleRewards::ApplyCollectionBattleExpBonus");
}
std::vector<BattleExpRewardInfo> BattleRewards::TryGrantBattleExpToPlayerTeam(
    const BattleUnits& units) const {
  Unwritten("BattleRewards::TryGrantBattleExpToPlayerTeam");
}
std::vector<BattleExpRewardInfo> BattleRewards::DistributeExpByLevelWeight(int totalExp,
                                                                           const BattleUnits& units) const {
  Unwritten("BattleRewards::DistributeExpByLevelWeight");
}
float BattleRewards::CalculateExpShareWeight(int level, float partyAverageLevel, float enemyAverageLevel,
                                             float participationWeight) const {
  Unwritten("BattleRewards::CalculateExpShareWeight");
}
void BattleRewards::ApplyCollectionRecovery(const CharacterList& members) {
  Unwritten("BattleRewards::ApplyCollectionRecovery");
}
std::vector<BattleEnemyResourceSnapshot> BattleRewards::CaptureEnemyResourceSnapshots(
    const BattleUnits& units) {
  Unwritten("BattleRewards::CaptureEnemyResourceSnapshots");
}
std::string GetCharacterDisplayName(const CharacterRuntime* character) {
  Unwritten("GetCharacterDisplayName");
}
