#pragma once
#include "engine/ui/graphic.h"
#include "map_screens/map_search_loot_grid.h"

// Goes from one covered thing to the next and uncovers them. What is rare shines through before it is seen.
// Runs in real time; the collection makes it faster.
class MapSearchMagnifier : public Component {
 public:
  explicit MapSearchMagnifier(MapSearchLootGrid& grid) : grid_(grid) {}
  float perItemScanDuration = 0.9f, revealGapDuration = 0.08f;
  float rotateSpeed = 240, orbitRadius = 48;  // of its lens around the thing's middle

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
