/*
 * Declares a trait that hooks in after a basic attack and may stun the target.
 */
#pragma once
#include <string>
#include "basics/trait_definition.h"

// Basic attacks may stun their target.
struct BasicAttackStunTraitSO : CharacterTraitDefinitionSO {
  float triggerChance = 0.2f;
  float stunDurationSeconds = 1;
  // While set, a hit whose final damage is 0 or less can't stun.
  bool requireActualDamage = true;
  // Tested apart from the damage, so a dodge still blocks the stun when requireActualDamage is
  // off.
  bool ignoreDodgedDamage = true;
  std::string popupText = "眩晕";

  void OnAfterBasicAttack(CharacterRuntime& runtime, BasicAttackTraitContext& context,
                          const DamageResult& result) const override;

  FIELDS_AFTER(CharacterTraitDefinitionSO, triggerChance, stunDurationSeconds, requireActualDamage,
               ignoreDodgedDamage, popupText)
};
