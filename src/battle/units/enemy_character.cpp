/*
 * Adds log lines to the life cycle of an enemy body, and free movement towards a target or between
 * random patrol points. Both kinds of movement go through StepTowards, which uses the model's
 * speed and does nothing without a model. OnStart has to run before Patrol, because it records the
 * centre of the patrol area.
 */
#include "battle/units/enemy_character.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/core/random.h"

static constexpr float PatrolArrivalDistance = 0.5f, PatrolSpeedFactor = 0.5f;

void EnemyCharacter::OnStart() {
  CharacterBase::OnStart();
  spawnPosition_ = Object().WorldPosition();
  LogEnemyEvent("已生成");
}

void EnemyCharacter::Activate() {
  CharacterBase::Activate();
  LogEnemyEvent("已激活");
}

void EnemyCharacter::Deactivate() {
  CharacterBase::Deactivate();
  LogEnemyEvent("已停用");
}

void EnemyCharacter::Die() {
  CharacterBase::Die();
  LogEnemyEvent("已被击败");
}

void EnemyCharacter::LogEnemyEvent(std::string_view event) const {
  Log::Info("EnemyCharacter", "敌人 {} {}", DisplayName(), event);
}

void EnemyCharacter::SetTarget(SceneObject& target) {
  target_ = target;
  Log::Info("EnemyCharacter", "{} 锁定目标: {}", DisplayName(), target.Name());
}

void EnemyCharacter::AggroTo(SceneObject& target) {
  target_ = target;
  Log::Info("EnemyCharacter", "{} 被激怒，目标: {}", DisplayName(), target.Name());
}

void EnemyCharacter::MoveTowardsTarget() {
  if (target_) StepTowards(target_->WorldPosition(), 1);
}

void EnemyCharacter::Patrol() {
  if (!patrolDestination_ ||
      Distance(Object().WorldPosition(), *patrolDestination_) < PatrolArrivalDistance) {
    // A random direction and distance from the spawn position, not from the present one, so the
    // patrol can't drift away.
    const float angle = Random::Range(0.0f, 2 * std::numbers::pi_v<float>);
    const float distance = Random::Range(0.0f, patrolRadius);
    patrolDestination_ = spawnPosition_ + Vec2{std::cos(angle), std::sin(angle)} * distance;
  }
  StepTowards(*patrolDestination_, PatrolSpeedFactor);
}

void EnemyCharacter::StepTowards(Vec2 destination, float speedFactor) {
  const Vec2 position = Object().WorldPosition();
  const float distance = Distance(position, destination);
  // Also keeps the division below from dividing by zero.
  if (!Runtime() || distance <= 0) return;
  const float step = Runtime()->Stats().speed.GetValue() * speedFactor * Clock::Delta();
  // The share of the way is capped at 1 so that a step can't overshoot: a step of 0.04 with 0.03
  // left lands exactly on the destination.
  Object().SetWorldPosition(position + (destination - position) * std::min(step / distance, 1.0f));
}
