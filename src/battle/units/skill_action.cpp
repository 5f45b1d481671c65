/*
 * Runs a primary skill as a unit's action, then the extra casts requested meanwhile.
 * ExecutePrimarySkill asks the body to start the cast and merely waits out its duration; if the
 * body is missing or refuses, a basic attack takes its place. ExecuteImmediatePrimarySkillCasts
 * takes the pending requests one at a time, plans each anew, approaches if needed and hands the
 * chosen target to ExecutePrimarySkill.
 */
#include "battle/units/skill_action.h"

#include "battle/battle_manager.h"
#include "battle/units/battle_unit_controller.h"
#include "battle/units/character_base.h"
#include "engine/core/clock.h"
#include "engine/core/log.h"

Routine SkillAction::ExecutePrimarySkill(BattleUnitPtr target) {
  const BattleUnitRuntime& unit = *controller_.Unit();
  CharacterBase* body = unit.body.Get();
  if (!body || !body->UsePrimarySkill(target->character)) {
    const BasicAttackContext attack =
        BasicAttack::BuildBasicAttackContext(unit, controller_.Manager().settings);
    // The basic attack needs an opponent in place of the friend; with none in reach the action
    // ends with nothing done.
    if (target->side == unit.side) {  // a skill that heals or strengthens
      target =
          unit.SelectTargetForRange(controller_.Opponents(), controller_.Distance(), attack.requiredRange);
      if (!target || !controller_.CanReach(*target, attack.requiredRange)) co_return;
    }
    co_await controller_.attack.ExecuteBasicAttack(target, attack);
    co_return;
  }
  // Projectiles still in flight after the recovery land on their own.
  const float seconds = body->GetPrimarySkillExecutionDuration();
  if (seconds > 0) co_await Wait(seconds);
  if (controller_.Manager().VerboseLog())
    Log::Info("BattleManager", "{} 对 {} 释放主技能", unit.character->CharacterName(),
              target->character->CharacterName());
}

Routine SkillAction::ExecuteImmediatePrimarySkillCasts() {
  BattleUnitRuntime& unit = *controller_.Unit();
  for (int casts = 1; unit.ConsumeImmediatePrimarySkillCastRequest(); ++casts) {
    // The request is consumed before this check: 64 casts may run, and a 65th request is taken,
    // logged and dropped.
    if (casts > MaxImmediateCasts) {
      Log::Warning("BattleManager", "{} immediate primary skill chain exceeded {} casts in one action.",
                   unit.character->CharacterName(), MaxImmediateCasts);
      co_return;
    }
    if (!controller_.BattleIsRunning() || !unit.IsAlive()) co_return;
    const std::optional<BattleActionPlan> plan = unit.TryDecideImmediatePrimarySkillAction(
        controller_.Opponents(), Clock::Now(), controller_.Distance());
    if (!plan || !plan->target->IsAlive()) co_return;
    if (!controller_.CanReach(*plan->target, plan->requiredRange)) {
      co_await controller_.Approach(plan->target, plan->requiredRange, false);
      // The approach may end short of the target, so reach is tested again; the request is used up
      // either way.
      if (!controller_.CanReach(*plan->target, plan->requiredRange)) co_return;
    }
    const BattleUnitPtr target = controller_.ChooseTargetAgain(*plan);
    co_await ExecutePrimarySkill(target);
  }
}
