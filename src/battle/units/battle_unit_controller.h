#pragma once
#include <vector>

#include "battle/battle_grid.h"
#include "battle/units/basic_attack.h"
#include "battle/units/skill_action.h"
#include "engine/core/object.h"

class BattleManager;
class CharacterBase;

// One unit's action loop: it waits until it may act, decides, walks into range, casts or attacks, and
// rests. All units run concurrently; a stop aborts the current action.
class BattleUnitController : public Component {
 public:
  void Initialize(BattleManager& manager, BattleUnitPtr unit);
  void BeginBattle();
  void StopBattle();

  BattleManager& Manager() const { return *manager_; }
  const BattleUnitPtr& Unit() const { return unit_; }
  bool BattleIsRunning() const;
  BattleUnitRuntime::DistanceTo Distance() const;
  const BattleUnitList& Opponents() const;

  // Moves the unit into range of a target and shows the walk. `log` writes how far.
  Routine Approach(BattleUnitPtr target, int range, bool log);
  bool CanReach(const BattleUnitRuntime& target, int range) const;  // both alive, and in range
  // Chooses the target again after a walk: a taunt may have begun, or another opponent may be nearer.
  BattleUnitPtr ChooseTargetAgain(const BattleActionPlan& plan) const;

  float ComputeActionInterval() const;
  void ScheduleNextActionCooldown();

 private:
  Routine ActionLoop();
  Routine ExecuteAction();
  Routine PlayMoveMotion(BattleGrid::Movement movement);
  bool RestIsOver() const;  // by the present interval: a slow that ends lets the unit act at once

  Ref<BattleManager> manager_;
  BattleUnitPtr unit_;
  RoutineHandle loop_;
  double lastActionEndTime_ = 0;

 public:
  BasicAttack attack{*this};
  SkillAction skill{*this};
};
