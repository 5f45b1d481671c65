/*
 * Replaces the base damage of a basic attack before it is calculated, using the target's current
 * maximum health.
 */
#include "skills/traits/general/target_max_health_damage.h"

#include <algorithm>
#include "characters/abilities/basic_attack_trait_context.h"
#include "characters/character_runtime.h"
#include "engine/core/vec.h"

void BasicAttackTargetMaxHealthDamageTraitSO::OnBeforeBasicAttack(CharacterRuntime&,
                                                                  BasicAttackTraitContext& context) const {
  if (!context.targetRuntime) return;
  context.hasBaseDamageOverride = true;
  // A target with 2000 maximum health and a share of 0.05 gives 100. The share is clamped to 0 to
  // 1, so the base never exceeds the maximum.
  context.baseDamageOverride = std::max(context.targetRuntime->Stats().maxHealth.GetValue(), 0.0f) *
                               Clamp01(targetMaxHealthDamagePercent);
  // The flag can forbid a critical hit but never permits one that was already ruled out.
  if (disableCritical) context.canCrit = false;
}
