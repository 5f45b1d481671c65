#pragma once
#include <optional>
#include <string_view>

#include "battle/units/character_base.h"

// The body of an enemy unit.
class EnemyCharacter : public CharacterBase {
 public:
  float patrolRadius = 3;

  void Activate() override;
  void Deactivate() override;
  void Die() override;

  // Free movement, one frame per call. Grid battles don't use it.
  void SetTarget(SceneObject& target);
  void AggroTo(SceneObject& target);
  void MoveTowardsTarget();
  void Patrol();  // between random points around the spawn position, at half speed

 protected:
  void OnStart() override;

 private:
  void LogEnemyEvent(std::string_view event) const;
  void StepTowards(Vec2 destination, float speedFactor);

  Ref<SceneObject> target_;
  Vec2 spawnPosition_;
  std::optional<Vec2> patrolDestination_;  // drawn on demand, so that spawning uses no random numbers
};
