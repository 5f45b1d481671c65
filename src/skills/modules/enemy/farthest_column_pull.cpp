/*
 * Chooses an opponent by column, moves it on the grid through the battle manager and then plays
 * the hook. The outcome of the move is known before the picture starts and tells the view whether
 * to drag the target along. The impact stays deferred from BeginDeferredImpact until the view's
 * callback completes it.
 */
#include "skills/modules/enemy/farthest_column_pull.h"

#include <algorithm>

#include "battle/battle_manager.h"
#include "battle/show/hook_pull_skill_view.h"
#include "battle/units/character_base.h"
#include "skills/unit_choice.h"

BattleUnitPtr EnemyFarthestColumnPullSkillModuleSO::ChooseTarget(const BattleUnitPtr& caster) const {
  // The list arrives nearest first, and the choice relies on the sort keeping that order among
  // equal keys. Negating puts the largest offset in front: 2, 5, 5 become -2, -5, -5, and the
  // nearer of the two at 5 is taken.
  return FirstOrNull(SortedBy(NearestFirst(OpponentsOf(*caster), *caster),
                              [&](const BattleUnitRuntime& unit) { return -ColumnOffset(*caster, unit); }));
}

// The target takes its new cell at once; only its picture follows the hook.
bool EnemyFarthestColumnPullSkillModuleSO::Act(SkillContext& context, const BattleUnitPtr& caster) const {
  const BattleUnitPtr target = TargetAtImpact(context, caster);
  if (!target) return false;
  SkillEffectContext pull = context.BuildEffectContext(SkillEffectKind::Pull, target->character);
  Vec2 destination;
  // The block is asked first, so a blocked pull never touches the grid. Blocked or failed, the
  // hook still plays, but without moving the target.
  const bool moved = !target->character->TryBlockSkillEffect(pull) &&
                     BattleManager::Require().TryPullUnitToward(caster, target, std::max(pullColumns, 1),
                                                                false, destination);

  context.target = context.damagedTarget = target->character;
  context.damagedPrimaryTarget = false;
  // Deferral begins before the callback is handed over, so completion can't precede it. The
  // callback shares ownership of the context, keeping it alive until then, and touches no unit.
  context.BeginDeferredImpact();
  // When the battle ends first, the callback comes after the units are released.
  HookPullSkillView::Play(caster->body.Get(), target->body.Get(),
                          {.moveTarget = moved,
                           .originOffset = hookOriginOffset,
                           .targetOffset = hookTargetOffset,
                           .flightDuration = hookFlightDuration,
                           .hitHoldDuration = hookHitHoldDuration,
                           .pullDuration = targetPullDuration,
                           .retractDuration = hookRetractDuration,
                           .ropeWidth = ropeWidth,
                           .hookSize = hookSize,
                           .ropeColor = ropeColor,
                           .hookColor = hookColor,
                           .hookPicture = hookPicture},
                          [cast = context.shared_from_this()] { cast->CompleteDeferredImpact(); });
  return true;
}
