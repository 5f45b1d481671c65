#pragma once
#include "basics/character_types.h"
#include "engine/ui/graphic.h"

// A cell of the battle's grid, or a place on the bench: then its column counts the places.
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
  void RefreshVisual(bool highlighted);  // a card may land here

 private:
  void OnCreate() override { RefreshVisual(false); }
  Options options_;
};
MapFormationCell& AddMapFormationCell(SceneObject& parent, std::string name,
                                      const RectTransform::Options& place, MapFormationCell::Options options);
