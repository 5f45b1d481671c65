#pragma once
#include <vector>

#include "battle/battle_settings.h"
#include "battle/battle_types.h"
#include "engine/core/object.h"

class CharacterBase;

struct BattleBounds {  // inclusive
  int minColumn = 0, maxColumn = 0, minRow = 0, maxRow = 0;

  bool Contains(Vec2Int cell) const {
    return cell.x >= minColumn && cell.x <= maxColumn && cell.y >= minRow && cell.y <= maxRow;
  }
};

// The battle grid: distances, paths, pushes and world positions of cells. Cells are column and
// row; distances are counted in steps.
class BattleGrid {
 public:
  BattleGrid(const BattleSettings& settings, const BattleUnits& units) : settings_(settings), units_(units) {}

  Ref<SceneObject> origin;  // the grid's middle; without it the field has no place in the world
  bool usesEightUnitLayout = false;

  static int GetGridDistance(Vec2Int a, Vec2Int b);
  static int GetGridDistance(const BattleUnitRuntime* a, const BattleUnitRuntime* b);  // the largest for none
  static bool IsTargetInRange(const BattleUnitRuntime* actor, const BattleUnitRuntime* target, int range);
  static bool IsTargetInAttackRange(const BattleUnitRuntime* actor, const BattleUnitRuntime* target);

  BattleBounds GetMovementBounds() const;  // where units stand and walk
  BattleBounds GetVisualBounds() const;    // what is drawn
  BattleBounds GetSearchBounds() const;    // where summons may appear
  bool IsCellWithinBounds(Vec2Int cell) const { return GetMovementBounds().Contains(cell); }
  bool IsCellOccupied(Vec2Int cell, const BattleUnitRuntime* ignored = nullptr) const;
  bool IsCellEnterable(Vec2Int cell, const BattleUnitRuntime* mover) const;

  Vec2 GetWorldPositionForGridPosition(Vec2Int cell) const;
  Vec2Int GetNearestGridPositionForWorldPosition(Vec2 world) const;

  // One move towards a cell from which the target is in range. The unit holds its new cell at once; the path
  // from the old cell to the new one is for the walk animation.
  struct Movement {
    int steps = 0;
    Vec2 destination;
    std::vector<Vec2Int> path;
  };
  bool TryMoveUnitTowardsRange(BattleUnitRuntime& mover, const BattleUnitRuntime& target, int desiredRange,
                               Movement& movement);
  std::vector<Vec2Int> FindBestAttackApproachPath(const BattleUnitRuntime& mover,
                                                  const BattleUnitRuntime& target, int desiredRange) const;

  bool TryKnockbackUnitAwayFrom(const BattleUnitRuntime* source, BattleUnitRuntime* target, int distance,
                                Vec2& destination);
  bool TryPullUnitToward(const BattleUnitRuntime* source, BattleUnitRuntime* target, int columns,
                         bool snapVisualPosition, Vec2& destination);
  // The body's rest place is always its cell's; a snap moves it there and stops its motion.
  void MoveUnitToGridPosition(BattleUnitRuntime& unit, Vec2Int destination, bool snapVisualPosition);
  void PlaceCharacterAtGrid(CharacterBase& body, Vec2Int cell, bool snapVisualPosition = true) const;

 private:
  Vec2 CenterCell() const;
  bool TryPush(BattleUnitRuntime& target, Vec2Int direction, int steps, bool snapVisualPosition,
               Vec2& destination);

  const BattleSettings& settings_;
  const BattleUnits& units_;
};
