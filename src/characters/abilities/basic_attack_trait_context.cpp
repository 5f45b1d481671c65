/*
 * Hands out the ids of basic attack events and collects chain shot targets without nulls.
 */
#include "characters/abilities/basic_attack_trait_context.h"

#include <algorithm>
#include <limits>

int BasicAttackTraitContext::NextCataclysmEventId() {
  static int last = 0;
  // Starts over at 1 after the largest int, so this never returns 0.
  last = last == std::numeric_limits<int>::max() ? 1 : last + 1;
  return last;
}

void BasicAttackTraitContext::AddChainShotTargetOverride(const std::shared_ptr<BattleUnitRuntime>& unit) {
  if (unit && std::find(chainTargets_.begin(), chainTargets_.end(), unit) == chainTargets_.end())
    chainTargets_.push_back(unit);
}
