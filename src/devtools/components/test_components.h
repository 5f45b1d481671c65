#pragma once
#include "engine/core/object.h"

// Unused: components for trying out the engine by hand.

// Moves its object to (2, 2) in two seconds.
class TweenTest : public Component {
  void OnStart() override;
};

// Lets its object be dragged. Needs a ClickArea beside it and a main camera.
class test1 : public Component {
  void OnEnable() override;
  void OnUpdate() override;

  bool isDragging_ = false;
  Vec2 offset_;  // from the pointer to the object
};

class EmptyTestComponent : public Component {};
class T1 : public Component {};
