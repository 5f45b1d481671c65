#include "battle/battle_placement.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

BattleBounds BattlePlacement::GetDeploymentBounds(BattleSide side) const {
  Unwritten("BattlePlacement::GetDeploymentBounds");
}
bool BattlePlacement::IsCellWithinDeploymentArea(BattleSide side, Vec2Int cell) const {
  Unwritten("BattlePlacement::IsCellWithinDeploymentArea");
}
int BattlePlacement::GetForwardColumnStep(BattleSide side) const {
  Unwritten("BattlePlacement::GetForwardColumnStep");
}
Vec2Int BattlePlacement::GetDefaultInitialGridPosition(BattleSide side, int index) const {
  Unwritten("BattlePlacement::GetDefaultInitialGridPosition");
}
Vec2Int BattlePlacement::GetEightUnitInitialGridPosition(BattleSide side, int index) const {
  Unwritten("BattlePlacement::GetEightUnitInitialGridPosition");
}
Vec2Int BattlePlacement::GetDefaultEnemyGridPosition(const std::string& unitId, CharacterClass classId,
                                                     EnemyRank rank, int index, Cells& occupied) const {
  Unwritten("BattlePlacement::GetDefaultEnemyGridPosition");
}
Vec2Int BattlePlacement::ResolveInitialGridPosition(BattleSide side, const CharacterRuntime* character,
                                                    int index, bool eightUnitLayout,
                                                    const BattleFormationLayout* formation,
                                                    Cells& occupied) const {
  Unwritten("BattlePlacement::ResolveInitialGridPosition");
}
Vec2Int BattlePlacement::ResolveFallbackInitialGridPosition(BattleSide side, Vec2Int preferred,
                                                            Cells& occupied) const {
  Unwritten("BattlePlacement::ResolveFallbackInitialGridPosition");
}
int BattlePlacement::ComputeStableStringHash(std::string_view text) {
  Unwritten("BattlePlacement::ComputeStableStringHash");
}
int BattlePlacement::ComputeEnemyRowOrderScore(std::string_view unitId, int index, int lane, int row) {
  Unwritten("BattlePlacement::ComputeEnemyRowOrderScore");
}
bool BattlePlacement::TryResolveEnemyInitialGridPosition(CharacterClass classId, EnemyRank rank,
                                                         const std::string& unitId, int index,
                                                         Cells& occupied, Vec2Int& cell) const {
  Unwritten("BattlePlacement::TryResolveEnemyInitialGridPosition");
}
int BattlePlacement::LaneColumn(EnemyFormationLane lane) const { Unwritten("BattlePlacement::LaneColumn"); }
std::vector<int> BattlePlacement::BuildDispersedEnemyRowOrder(std::string_view unitId, int index,
                                                              int lane) const {
  Unwritten("BattlePlacement::BuildDispersedEnemyRowOrder");
}
