/*
 * Chooses the level offset range for an enemy rank and puts its ends in order.
 */
#include "map/map_action_rule.h"

Vec2Int MapActionRuleSO::LevelOffsetRange(EnemyRank rank) const {
  if (rank == EnemyRank::Elite) return NormalizeRange(eliteLevelOffsetRange);
  if (rank == EnemyRank::Boss) return NormalizeRange(bossLevelOffsetRange);
  return NormalizeRange(normalLevelOffsetRange);
}
