/*
 * Fills in the chain shot fields of a basic attack before it is made; when a check fails or no
 * second opponent exists, the attack keeps the fields it came with.
 */
#include "skills/modules/enemy/nearest_dual_basic_attack.h"

#include <algorithm>

#include "characters/abilities/basic_attack_trait_context.h"
#include "skills/traits/trait_effects.h"
#include "skills/unit_choice.h"

void EnemyNearestDualBasicAttackSkillModuleSO::OnBeforeBasicAttack(CharacterRuntime&,
                                                                   const SkillResolvedData&,
                                                                   BasicAttackTraitContext& attack) const {
  if (!attack.attackerUnit) return;
  if (requireRangedShot && !IsRangedShot(attack)) return;
  const BattleUnitRuntime& attacker = *attack.attackerUnit;
  // The attack's own target is removed before sorting, so the nearest unit left is a different
  // opponent.
  const BattleUnitPtr second =
      FirstOrNull(NearestFirst(Without(OpponentsOf(attacker), attack.targetUnit), attacker));
  if (!second) return;
  attack.requestChainShot = true;
  attack.chainShotTargetOverride = second;
  // A negative multiplier counts as 0.
  attack.chainShotDamageMultiplier = std::max(secondaryDamageMultiplier, 0.0f);
  attack.chainShotStyle = secondaryShotStyle;
}
