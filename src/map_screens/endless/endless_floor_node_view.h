#pragma once
#include "engine/ui/graphic.h"

enum class EndlessFloorNodeState { Cleared = 0, Current = 1, Upcoming = 2 };

// One floor of the endless route: a ledge with its number and its door. Reused as the route scrolls.
class EndlessFloorNodeView : public Component {
 public:
  static constexpr Vec2 Size{340, 100};  // of the ledge; the rest stands above it

  static EndlessFloorNodeView& AddTo(SceneObject& route);
  void Bind(int floor, int currentFloor, int bossFloorInterval);

  int Floor() const { return floor_; }
  bool IsBossFloor() const { return isBossFloor_; }
  EndlessFloorNodeState State() const { return state_; }

 private:
  Ref<Image> halo_, door_, gate_, ledge_, tick_, party_;
  Ref<Label> floorText_;
  int floor_ = 0;
  bool isBossFloor_ = false;
  EndlessFloorNodeState state_ = EndlessFloorNodeState::Upcoming;
};
