#include "battle/battle_grid.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

int BattleGrid::GetGridDistance(Vec2Int a, Vec2Int b) { Unwritten("BattleGrid::GetGridDistance"); }
int BattleGrid::GetGridDistance(const BattleUnitRuntime* a, const BattleUnitRuntime* b) {
  Unwritten("BattleGrid::GetGridDistance");
}
bool BattleGrid::IsTargetInRange(const BattleUnitRuntime* actor, const BattleUnitRuntime* target, int range) {
  Unwritten("BattleGrid::IsTargetInRange");
}
bool BattleGrid::IsTargetInAttackRange(const BattleUnitRuntime* actor, const BattleUnitRuntime* target) {
  Unwritten("BattleGrid::IsTargetInAttackRange");
}
BattleBounds BattleGrid::GetMovementBounds() const { Unwritten("BattleGrid::GetMovementBounds"); }
BattleBounds BattleGrid::GetVisualBounds() const { Unwritten("BattleGrid::GetVisualBounds"); }
BattleBounds BattleGrid::GetSearchBounds() const { Unwritten("BattleGrid::GetSearchBounds"); }
bool BattleGrid::IsCellOccupied(Vec2Int cell, const BattleUnitRuntime* ignored) const {
  Unwritten("BattleGrid::IsCellOccupied");
}
bool BattleGrid::IsCellEnterable(Vec2Int cell, const BattleUnitRuntime* mover) const {
  Unwritten("BattleGrid::IsCellEnterable");
}
Vec2 BattleGrid::GetWorldPositionForGridPosition(Vec2Int cell) const {
  Unwritten("BattleGrid::GetWorldPositionForGridPosition");
}
Vec2Int BattleGrid::GetNearestGridPositionForWorldPosition(Vec2 world) const {
  Unwritten("BattleGrid::GetNearestGridPositionForWorldPosition");
}
bool BattleGrid::TryMoveUnitTowardsRange(BattleUnitRuntime& mover, const BattleUnitRuntime& target,
                                         int desiredRange, Movement& movement) {
  Unwritten("BattleGrid::TryMoveUnitTowardsRange");
}
std::vector<Vec2Int> BattleGrid::FindBestAttackApproachPath(const BattleUnitRuntime& mover,
                                                            const BattleUnitRuntime& target,
                                                            int desiredRange) const {
  Unwritten("BattleGrid::FindBestAttackApproachPath");
}
std::vector<Vec2Int> BattleGrid::FindShortestPath(const BattleUnitRuntime& mover, Vec2Int start,
                                                  Vec2Int goal) const {
  Unwritten("BattleGrid::FindShortestPath");
}
bool BattleGrid::TryKnockbackUnitAwayFrom(const BattleUnitRuntime* source, BattleUnitRuntime* target,
                                          int distance, Vec2& destination) {
  Unwritten("BattleGrid::TryKnockbackUnitAwayFrom");
}
bool BattleGrid::TryPullUnitToward(const BattleUnitRuntime* source, BattleUnitRuntime* target, int columns,
                                   bool snapVisualPosition, Vec2& destination) {
  Unwritten("BattleGrid::TryPullUnitToward");
}
void BattleGrid::MoveUnitToGridPosition(BattleUnitRuntime& unit, Vec2Int destination,
                                        bool snapVisualPosition) {
  Unwritten("BattleGrid::MoveUnitToGridPosition");
}
bool BattleGrid::TryPush(BattleUnitRuntime& target, Vec2Int direction, int steps, bool snapVisualPosition,
                         Vec2& destination) {
  Unwritten("BattleGrid::TryPush");
}
