/*
 * Both functions pass their own name to Unwritten and use none of their arguments.
 */
#include "battle/skill_action.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

Routine SkillAction::ExecutePrimarySkill(BattleUnitPtr target) {
  Unwritten("SkillAction::ExecutePrimarySkill");
}
Routine SkillAction::ExecuteImmediatePrimarySkillCasts() {
  Unwritten("SkillAction::ExecuteImmediatePrimarySkillCasts");
}
