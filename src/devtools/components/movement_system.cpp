/*
 * Moves an object to a target position, either at once or over enterSceneDuration seconds with an
 * ease-out curve. The smooth calls store or reuse the target and start a coroutine, which raises
 * the start and completion events and, for an entrance, marks the object as being in the scene.
 * isMoving_ lets just one such move run at a time, and StopMovement clears it when a move is cut
 * short.
 */
#include "devtools/components/movement_system.h"

#include "battle/units/character_base.h"
#include "engine/anim/motion.h"
#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/core/text.h"
#include "engine/draw/camera.h"

static std::string PositionText(Vec2 position) {
  return fmt::format("({}, {})", FormatNumber(position.x, "F2"), FormatNumber(position.y, "F2"));
}

void MovementSystem::OnCreate() {
  characterBase_ = Find<CharacterBase>();
  if (!characterBase_) Log::Error("MovementSystem", "MovementSystem: CharacterBase component not found!");
}

void MovementSystem::OnStart() {
  if (autoMoveToPosition && targetPositionSet_) MoveToTargetPosition();
}

void MovementSystem::EnterScene(Vec2 position) {
  constexpr float EntranceDistance = 10;
  if (hasEnteredScene_) return Log::Warning("MovementSystem", "{} 已经在场景内", DisplayName());
  SetTarget(position);
  const Vec2 center = Camera::Main() ? Camera::Main()->Seen().Center() : Vec2{};
  // Starts 10 units from the target, on the side of the camera's centre. For target (4, 0) and
  // centre (0, 0) that is (-6, 0), so the object crosses the centre on its way. Without a main
  // camera, Vec2{} serves as the centre.
  Object().SetWorldPosition(position + (center - position).Normalized() * EntranceDistance);
  Log::Info("MovementSystem", "{} 开始进入场景，目标位置: {}", DisplayName(), PositionText(position));
  StartRoutine(MoveSmoothly(position, true));
}

void MovementSystem::MoveToPositionInstant(Vec2 position) {
  Object().SetWorldPosition(position);
  SetTarget(position);
  hasEnteredScene_ = true;
  Log::Info("MovementSystem", "{} 已瞬间移动到位置: {}", DisplayName(), PositionText(position));
}

void MovementSystem::SetTargetPosition(Vec2 position) {
  SetTarget(position);
  Log::Info("MovementSystem", "{} 的目标位置已设置为: {}", DisplayName(), PositionText(position));
}

void MovementSystem::MoveToTargetPosition() {
  if (!targetPositionSet_) return Log::Error("MovementSystem", "{} 的目标位置未设置", DisplayName());
  StartRoutine(MoveSmoothly(targetPosition_, false));
}

void MovementSystem::SetPositionByIndex(int index, float spacing, float startX) {
  // Only x follows the index, while y stays: index 3, spacing 2 and startX -4 give x = 2.
  SetTarget({float(index) * spacing + startX, Object().WorldPosition().y});
  MoveToTargetPosition();
  Log::Info("MovementSystem", "{} 已设置到位置索引: {}", DisplayName(), index);
}

// Leaves the object where it is and keeps the target, so MoveToTargetPosition can take the move up
// again. OnMovementComplete isn't raised.
void MovementSystem::StopMovement() {
  StopRoutines();
  isMoving_ = false;
  Log::Info("MovementSystem", "{} 的移动已停止", DisplayName());
}

// The share of time, not of distance: 0.75 s of 1.5 s gives 0.5, while the eased position is
// already at 0.875 of the way. Gives 0 when idle, also after arrival.
float MovementSystem::GetMovementProgress() const {
  return isMoving_ ? Clamp01(float(Clock::Now() - movementStartTime_) / enterSceneDuration) : 0;
}

float MovementSystem::EaseOutCubic(float t) { return Eased(Ease::OutCubic, t); }

Routine MovementSystem::MoveSmoothly(Vec2 target, bool isEntrance) {
  if (isMoving_) co_return;
  isMoving_ = true;
  OnMovementStart.Raise();
  const Vec2 start = Object().WorldPosition();
  movementStartTime_ = Clock::Now();
  for (float elapsed = 0; elapsed < enterSceneDuration;) {
    if (!characterBase_ || !characterBase_->ShowsAlive()) co_return;  // blocks moves until StopMovement
    Object().SetWorldPosition(Lerp(start, target, EaseOutCubic(elapsed / enterSceneDuration)));
    elapsed += Clock::Delta();
    co_await NextFrame{};
  }
  // The loop ends without drawing the full duration, so the exact target is set here.
  Object().SetWorldPosition(target);
  // Cleared before the event, so that a listener can start the next move at once.
  isMoving_ = false;
  OnMovementComplete.Raise();
  if (isEntrance) {
    hasEnteredScene_ = true;
    OnSceneEnterComplete.Raise();
  }
  Log::Info("MovementSystem", "{} {}", DisplayName(), isEntrance ? "已成功进入场景" : "已到达目标位置");
}

void MovementSystem::SetTarget(Vec2 position) {
  targetPosition_ = position;
  // The flag tells a target at the origin from no target.
  targetPositionSet_ = true;
}

std::string MovementSystem::DisplayName() const {
  return characterBase_ && characterBase_->Runtime() ? characterBase_->Runtime()->CharacterName()
                                                     : Object().Name();
}
