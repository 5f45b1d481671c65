#pragma once
#include "battle/battle_types.h"
#include "engine/core/routine.h"

class BattleUnitController;

// The primary skill as a unit's action.
class SkillAction {
 public:
  static constexpr int MaxImmediateCasts = 64;
  explicit SkillAction(BattleUnitController& controller) : controller_(controller) {}

  // A refused cast becomes a basic attack on the target, or on an opponent if the target is a friend.
  Routine ExecutePrimarySkill(BattleUnitPtr target);
  // The further casts that traits asked for meanwhile, within the same action.
  Routine ExecuteImmediatePrimarySkillCasts();

 private:
  BattleUnitController& controller_;
};
