#pragma once
#include <vector>

#include "engine/core/routine.h"
#include "map_screens/endless/endless_floor_node_view.h"

// The window on the zigzag of floors, floor 1 at the top. The route has no end: only the floors in the window
// and a few beside it have views, which are rebound as it scrolls.
class EndlessRoute : public Component, public IRectListener {
 public:
  float floorMoveDuration = 0.45f;  // real seconds; 0 jumps

  static EndlessRoute& AddTo(SceneObject& parent, const RectTransform::Options& place);
  void SetCurrentFloor(int floor, int bossFloorInterval);  // doesn't scroll
  void SetRoutePositionForFloor(int floor);
  void StartMoveToFloorIfNeeded(int floor);  // scrolls down only

  int CurrentFloor() const { return currentFloor_; }

 private:
  // A floor's view and the line from it to the next floor.
  struct Slot {
    Ref<EndlessFloorNodeView> view;
    Ref<SceneObject> line;
  };
  void OnRectChanged() override;
  double CenterDistance(int64_t floor) const;  // from the top of the route
  double OffsetCentering(int floor) const;
  Vec2 PositionOf(int64_t floor) const;  // from the middle of the window's upper edge
  Routine MoveTo(double target);
  void RefreshVisibleRoute();
  void Place(const Slot& slot, int floor) const;

  Ref<SceneObject> shaft_, lines_, floors_;
  std::vector<Slot> slots_;
  int currentFloor_ = 1, bossFloorInterval_ = 5;
  double offset_ = 0;  // a float would make deep floors jitter
  RoutineHandle move_;
};
