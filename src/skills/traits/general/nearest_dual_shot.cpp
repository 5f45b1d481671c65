/*
 * Before a ranged basic attack, picks the enemies nearest to the attacker besides the main target
 * and asks through the context for a chain shot at them. The attack code reads the request from
 * there.
 */
#include "skills/traits/general/nearest_dual_shot.h"

#include <algorithm>
#include "characters/abilities/basic_attack_trait_context.h"
#include "skills/traits/trait_effects.h"
#include "skills/unit_choice.h"

void NearestDualBasicAttackTraitSO::OnBeforeBasicAttack(CharacterRuntime&,
                                                        BasicAttackTraitContext& context) const {
  if (!context.battleManager || !context.attackerUnit || !context.canTriggerTraitEffects) return;
  if (requireRangedShot && !IsRangedShot(context)) return;
  const BattleUnitList targets =
      FindNearestSecondaryTargets(*context.attackerUnit, context.targetUnit, secondaryTargetCount);
  if (targets.empty()) return;
  context.requestChainShot = true;
  // A negative multiplier becomes 0.
  context.chainShotDamageMultiplier = std::max(secondaryDamageMultiplier, 0.0f);
  // The nearest target is set as the single override and is also passed on with the others in the
  // loop below.
  context.chainShotTargetOverride = targets.front();
  for (const BattleUnitPtr& target : targets) context.AddChainShotTargetOverride(target);
}

BattleUnitList NearestDualBasicAttackTraitSO::FindNearestSecondaryTargets(const BattleUnitRuntime& attacker,
                                                                          const BattleUnitPtr& primaryTarget,
                                                                          int count) {
  // The main target is removed before the nearest are taken, so it can't use up a place. Distance
  // counts from the attacker, not from the main target.
  return Take(NearestFirst(Without(OpponentsOf(attacker), primaryTarget), attacker), std::max(count, 1));
}
