#pragma once
#include "engine/ui/graphic.h"
#include "map_screens/loot/map_search_loot_grid.h"

// Scans the covered items in turn and uncovers them; rare items glow first. Runs in real time, sped up by the
// collection's scan bonus.
class MapSearchMagnifier : public Component {
 public:
  explicit MapSearchMagnifier(MapSearchLootGrid& grid) : grid_(grid) {}
  float perItemScanDuration = 0.9f, revealGapDuration = 0.08f;
  float rotateSpeed = 240, orbitRadius = 48;  // the lens's orbit around the item's centre

  void Begin(std::function<void()> finished);
  void Stop();
  bool Searching() const { return search_.Running(); }

 private:
  void OnCreate() override;
  void OnUpdate() override;
  Routine Search(std::function<void()> finished);
  void Shine(ItemPtr item, float seconds);
  void Reveal(ItemPtr item);

  Ref<MapSearchLootGrid> grid_;
  Ref<SceneObject> lens_, light_;
  RoutineHandle search_;
  Vec2 place_, target_;
  float angle_ = 0, speed_ = 1;
};
