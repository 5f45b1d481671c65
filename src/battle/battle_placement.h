#pragma once
#include <array>
#include <set>
#include <string>
#include <string_view>

#include "battle/battle_grid.h"
#include "characters/formation_layout.h"

// Where units stand at first: by formation, by the lanes of class and rank, or in the default order. A chosen
// cell is added to the occupied ones.
class BattlePlacement {
 public:
  using Cells = std::set<Vec2Int>;
  explicit BattlePlacement(const BattleSettings& settings) : settings_(settings) {}

  BattleBounds GetDeploymentBounds(BattleSide side) const;
  bool IsCellWithinDeploymentArea(BattleSide side, Vec2Int cell) const;
  int GetForwardColumnStep(BattleSide side) const;  // towards the other side

  Vec2Int GetDefaultInitialGridPosition(BattleSide side, int index) const;    // up to four a side
  Vec2Int GetEightUnitInitialGridPosition(BattleSide side, int index) const;  // two columns of four
  Vec2Int GetDefaultEnemyGridPosition(const std::string& unitId, CharacterClass classId, EnemyRank rank,
                                      int index, Cells& occupied) const;

  Vec2Int ResolveInitialGridPosition(BattleSide side, const CharacterRuntime* character, int index,
                                     bool eightUnitLayout, const BattleFormationLayout* formation,
                                     Cells& occupied) const;
  Vec2Int ResolveFallbackInitialGridPosition(BattleSide side, Vec2Int preferred, Cells& occupied) const;

  // Spreads the rows of a lane; 32-bit arithmetic that wraps, ids as UTF-16.
  static int ComputeStableStringHash(std::string_view text);
  static int ComputeEnemyRowOrderScore(std::string_view unitId, int index, int lane, int row);

 private:
  enum class EnemyFormationLane { Front, Middle, Back };
  bool TryResolveEnemyInitialGridPosition(CharacterClass classId, EnemyRank rank, const std::string& unitId,
                                          int index, Cells& occupied, Vec2Int& cell) const;
  static std::array<EnemyFormationLane, 3> GetEnemyLanePriority(CharacterClass classId, EnemyRank rank);
  int LaneColumn(EnemyFormationLane lane) const;
  std::vector<int> BuildDispersedEnemyRowOrder(std::string_view unitId, int index, int lane) const;

  const BattleSettings& settings_;
};
