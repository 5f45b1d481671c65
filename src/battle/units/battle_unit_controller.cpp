/*
 * Runs a unit's turns as a coroutine that wakes once a frame and acts when two times have passed:
 * the unit's nextActionReadyTime, which stuns and fruitless decisions push back, and the end of
 * the rest counted from lastActionEndTime_. A turn asks the unit for a plan, walks if the target
 * is out of range, then hands over to the skill or the basic attack. Initialize has to come before
 * BeginBattle, which otherwise starts nothing.
 */
#include "battle/units/battle_unit_controller.h"

#include <algorithm>
#include <limits>

#include "battle/battle_manager.h"
#include "battle/units/battle_unit_motion.h"
#include "battle/units/character_base.h"
#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/core/random.h"

void BattleUnitController::Initialize(BattleManager& manager, BattleUnitPtr unit) {
  manager_ = manager;
  unit_ = std::move(unit);
}

// An old loop is stopped first, so two never drive the same unit. The end time of minus infinity
// makes RestIsOver true at once, so the first action needs no rest.
void BattleUnitController::BeginBattle() {
  StopBattle();
  if (!manager_ || !unit_) return;
  unit_->nextActionReadyTime = Clock::Now() + Random::Range(0.0f, 0.15f);  // not all in one frame
  lastActionEndTime_ = -std::numeric_limits<double>::infinity();
  loop_ = StartRoutine(ActionLoop());
}

void BattleUnitController::StopBattle() { loop_.Stop(); }

bool BattleUnitController::BattleIsRunning() const { return manager_ && manager_->IsBattleRunning(); }

BattleUnitRuntime::DistanceTo BattleUnitController::Distance() const {
  return [this](const BattleUnitRuntime& other) { return BattleGrid::GetGridDistance(unit_.get(), &other); };
}

const BattleUnitList& BattleUnitController::Opponents() const {
  return manager_->GetOpposingUnits(unit_->side);
}

// The action loop. It goes on for a dead unit, which may be revived.

Routine BattleUnitController::ActionLoop() {
  for (;;) {
    co_await NextFrame();
    if (!BattleIsRunning()) co_return;
    if (!unit_->IsAlive() || Clock::Now() < unit_->nextActionReadyTime || !RestIsOver()) continue;
    // The stun is moved into the ready time, so the following frames stop at the check above. A
    // stun prolonged meanwhile is found here again when that time has come.
    if (const float stun = unit_->character->GetTimedStateRemaining(TimedState::Stunned); stun > 0) {
      unit_->DelayNextAction(stun);
      continue;
    }
    const bool completed = co_await ExecuteAction();
    if (!completed) ScheduleNextActionCooldown();  // or it would fail again in every frame
  }
}

bool BattleUnitController::RestIsOver() const {
  return Clock::Now() >= lastActionEndTime_ + ComputeActionInterval();
}

float BattleUnitController::ComputeActionInterval() const {
  return unit_->character->GetEffectiveActionInterval(manager_->MinActionInterval());
}

// What is left of a stun comes before the rest.
void BattleUnitController::ScheduleNextActionCooldown() {
  // The end is set into the future by what is left of the stun: with 2 s of stun and an interval
  // of 1.5 s, the unit rests for 3.5 s.
  lastActionEndTime_ = Clock::Now() + unit_->character->GetTimedStateRemaining(TimedState::Stunned);
}

// One action.

Routine BattleUnitController::ExecuteAction() {
  // Made before the decision because the plan needs its range; the same context then goes to the
  // attack.
  const BasicAttackContext basicAttack = BasicAttack::BuildBasicAttackContext(*unit_, manager_->settings);
  const std::optional<BattleActionPlan> plan =
      unit_->DecideAction(Opponents(), Clock::Now(), Distance(), basicAttack.requiredRange);
  if (!plan || !plan->target->IsAlive()) {
    unit_->DelayNextAction(manager_->MinActionInterval());
    co_return;
  }

  // A walk that falls short uses up the turn: if it brings the distance from 5 to 3 with range 1,
  // the rest begins without an attack. The second check also catches a death on either side during
  // the walk.
  if (!CanReach(*plan->target, plan->requiredRange)) {
    co_await Approach(plan->target, plan->requiredRange, manager_->VerboseLog());
    if (!CanReach(*plan->target, plan->requiredRange)) {
      lastActionEndTime_ = Clock::Now();
      co_return;
    }
  }

  const BattleUnitPtr target = ChooseTargetAgain(*plan);
  if (plan->usePrimarySkill) {
    co_await skill.ExecutePrimarySkill(target);
    co_await skill.ExecuteImmediatePrimarySkillCasts();
  } else {
    co_await attack.ExecuteBasicAttack(target, basicAttack);
  }
  ScheduleNextActionCooldown();
}

bool BattleUnitController::CanReach(const BattleUnitRuntime& target, int range) const {
  return unit_->IsAlive() && target.IsAlive() && BattleGrid::GetGridDistance(unit_.get(), &target) <= range;
}

BattleUnitPtr BattleUnitController::ChooseTargetAgain(const BattleActionPlan& plan) const {
  if (plan.usesCustomSkillTargeting) return plan.target;
  BattleUnitRuntime::Policy policy;
  if (plan.usePrimarySkill) policy = unit_->character->GetPrimarySkillTargetPolicy();
  const BattleUnitPtr found =
      unit_->SelectTargetForRange(Opponents(), Distance(), plan.requiredRange, policy);
  return found ? found : plan.target;
}

// Walking.

Routine BattleUnitController::Approach(BattleUnitPtr target, int range, bool log) {
  BattleGrid::Movement movement;
  if (!manager_->grid.TryMoveUnitTowardsRange(*unit_, *target, range, movement)) co_return;
  if (log)
    Log::Info("BattleManager", "{} 向 {} 移动 {} 格", unit_->character->CharacterName(),
              target->character->CharacterName(), movement.steps);
  co_await PlayMoveMotion(movement);
}

Routine BattleUnitController::PlayMoveMotion(BattleGrid::Movement movement) {
  CharacterBase* body = unit_->body.Get();
  if (!body) co_return;
  BattleUnitMotion* motion = body->Motion();
  if (!motion || !motion->Working()) {
    body->SetRestPlace(movement.destination, true);
    co_return;
  }

  // The path starts where the body stands now, not at the first cell, so an interrupted motion
  // goes on without a jump. Cells A, B, C become body, B, C.
  std::vector<Vec2> path{body->Object().WorldPosition()};
  for (size_t i = 1; i < movement.path.size(); ++i)
    path.push_back(manager_->GetWorldPositionForGridPosition(movement.path[i]));
  CharacterRuntime& character = *unit_->character;
  const bool ignoresHits = character.Template().ignoresHitMotionWhileMoving;
  if (ignoresHits) character.AddTimedState(TimedState::IgnoreHitMotion, TimedState::WholeBattle);
  co_await motion->PlayMoveMotion(path, movement.steps);
  if (ignoresHits) character.RemoveTimedState(TimedState::IgnoreHitMotion);
}
