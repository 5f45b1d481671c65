#pragma once
#include <string>

#include "engine/core/object.h"

class CharacterBase;

// Unused: eases the object of a CharacterBase to a position. Battles move their units without it.
class MovementSystem : public Component {
 public:
  float enterSceneDuration = 1.5f;  // of every smooth move
  bool autoMoveToPosition = false;  // at the start, when a target is set

  Event<> OnMovementStart, OnMovementComplete, OnSceneEnterComplete;

  // A smooth move is ignored while another runs.
  void EnterScene(Vec2 position);  // only once
  void MoveToPositionInstant(Vec2 position);
  void SetTargetPosition(Vec2 position);
  void MoveToTargetPosition();
  void SetPositionByIndex(int index, float spacing, float startX);
  void StopMovement();
  float GetMovementProgress() const;
  static float EaseOutCubic(float t);

 private:
  void OnCreate() override;
  void OnStart() override;
  Routine MoveSmoothly(Vec2 target, bool isEntrance);
  void SetTarget(Vec2 position);
  std::string DisplayName() const;

  Ref<CharacterBase> characterBase_;
  Vec2 targetPosition_;
  bool targetPositionSet_ = false, isMoving_ = false, hasEnteredScene_ = false;
  double movementStartTime_ = 0;
};
