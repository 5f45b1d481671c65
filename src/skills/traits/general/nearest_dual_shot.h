#pragma once
#include "basics/trait_definition.h"
#include "battle/battle_types.h"

// Basic attacks also hit the other enemies nearest to the carrier.
struct NearestDualBasicAttackTraitSO : CharacterTraitDefinitionSO {
  float secondaryDamageMultiplier = 1;
  bool requireRangedShot = true;
  int secondaryTargetCount = 1;  // at least 1

  void OnBeforeBasicAttack(CharacterRuntime&, BasicAttackTraitContext& context) const override;
  static BattleUnitList FindNearestSecondaryTargets(const BattleUnitRuntime& attacker,
                                                    const BattleUnitPtr& primaryTarget, int count);

  FIELDS_AFTER(CharacterTraitDefinitionSO, secondaryDamageMultiplier, requireRangedShot, secondaryTargetCount)
};
