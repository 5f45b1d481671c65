#include "battle/battle_summons.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

BattleUnitPtr BattleSummons::TryAddSummonUnit(const CharacterPtr& character, BattleSide side,
                                              const std::string& ownerId, const BattleUnitPtr& owner) {
  Unwritten("BattleSummons::TryAddSummonUnit");
}
BattleUnitPtr BattleSummons::TryAddSummonUnitNearGridPosition(const CharacterPtr& character, BattleSide side,
                                                              const std::string& ownerId, Vec2Int origin,
                                                              Vec2 sourceWorldPosition, int maxSearchRadius,
                                                              const BattleUnitPtr& fallbackOwner,
                                                              float spawnAnimationDurationMultiplier) {
  Unwritten("BattleSummons::TryAddSummonUnitNearGridPosition");
}
int BattleSummons::CountLivingSummons(BattleSide side, std::string_view ownerId) const {
  Unwritten("BattleSummons::CountLivingSummons");
}
bool BattleSummons::TryGetSummonGridPosition(BattleSide side, const BattleUnitRuntime* owner,
                                             Vec2Int& cell) const {
  Unwritten("BattleSummons::TryGetSummonGridPosition");
}
bool BattleSummons::TryFindOpenSummonCellNearPosition(Vec2Int origin, int maxSearchRadius,
                                                      Vec2Int& cell) const {
  Unwritten("BattleSummons::TryFindOpenSummonCellNearPosition");
}
BattleUnitPtr BattleSummons::Enter(const CharacterPtr& character, BattleSide side, Vec2Int cell,
                                   const std::string& ownerId, const BattleUnitPtr& owner) {
  Unwritten("BattleSummons::Enter");
}
void BattleSummons::PlaySummonSpawnAudio(BattleSide side) {
  Unwritten("BattleSummons::PlaySummonSpawnAudio");
}
