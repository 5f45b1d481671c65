#pragma once
#include <string>
#include <string_view>

#include "battle/battle_grid.h"
#include "engine/core/vec.h"

class BattleManager;

// Adds units to a running battle: drones, a boss's guards, death spawns.
class BattleSummons {
 public:
  explicit BattleSummons(BattleManager& manager) : manager_(manager) {}

  // Near the owner, else further ahead of it; null without a free cell. Owners are passed by value: they may
  // be elements of a list that grows here.
  BattleUnitPtr TryAddSummonUnit(const CharacterPtr& character, BattleSide side, const std::string& ownerId,
                                 BattleUnitPtr owner);
  // Around a cell, hopping there from a place in the world; else near the owner.
  BattleUnitPtr TryAddSummonUnitNearGridPosition(const CharacterPtr& character, BattleSide side,
                                                 const std::string& ownerId, Vec2Int origin,
                                                 Vec2 sourceWorldPosition, int maxSearchRadius,
                                                 BattleUnitPtr fallbackOwner,
                                                 float spawnAnimationDurationMultiplier);
  int CountLivingSummons(BattleSide side, std::string_view ownerId) const;

  bool TryGetSummonGridPosition(BattleSide side, const BattleUnitRuntime* owner, Vec2Int& cell) const;
  bool TryFindOpenSummonCellNearPosition(Vec2Int origin, int maxSearchRadius, Vec2Int& cell) const;

 private:
  BattleUnitPtr Enter(const CharacterPtr& character, BattleSide side, Vec2Int cell,
                      const std::string& ownerId, const BattleUnitPtr& owner);
  static void PlaySummonSpawnAudio(BattleSide side);
  bool TryFindSummonGridPositionNearOwner(BattleSide side, const BattleUnitRuntime& owner,
                                          Vec2Int& cell) const;
  bool TryFindSummonGridPositionInForwardArea(BattleSide side, const BattleUnitRuntime& owner,
                                              Vec2Int& cell) const;
  Vec2Int GetNextSummonGridPosition(BattleSide side) const;
  bool TryUse(Vec2Int candidate, const BattleBounds& bounds, Vec2Int& cell) const;  // inside and free

  BattleManager& manager_;
};
