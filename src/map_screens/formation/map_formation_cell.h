#pragma once
#include "basics/character_types.h"
#include "engine/ui/graphic.h"

// A battle grid cell or a bench slot. A bench slot's gridPosition.x is its index.
class MapFormationCell : public Component {
 public:
  struct Options {
    Vec2Int gridPosition;
    BattleSide side = BattleSide::Player;
    bool onBench = false;
  };
  explicit MapFormationCell(Options options) : options_(options) {}

  Vec2Int GridPosition() const { return options_.gridPosition; }
  BattleSide Side() const { return options_.side; }
  bool OnBench() const { return options_.onBench; }
  void RefreshVisual(bool highlighted);  // highlighted: the current drop target

 private:
  void OnCreate() override { RefreshVisual(false); }
  Options options_;
};
MapFormationCell& AddMapFormationCell(SceneObject& parent, std::string name,
                                      const RectTransform::Options& place, MapFormationCell::Options options);
