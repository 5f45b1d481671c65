#pragma once
#include "characters/character_types.h"
#include "engine/ui/graphic.h"

// A cell of the battle's grid, or a place on the bench.
class MapFormationCell : public Component {
 public:
  void Initialize(int column, int row, BattleSide side);
  void RefreshVisual(bool highlighted);

  Vec2Int GridPosition() const { return gridPosition_; }
  BattleSide Side() const { return side_; }

 private:
  Vec2Int gridPosition_;
  BattleSide side_ = BattleSide::Player;
};
