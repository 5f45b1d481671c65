#pragma once
#include "basics/trait_definition.h"

// Basic attacks deal a share of the target's maximum health, in place of the carrier's attack.
struct BasicAttackTargetMaxHealthDamageTraitSO : CharacterTraitDefinitionSO {
  float targetMaxHealthDamagePercent = 0.05f;
  bool disableCritical = true;

  void OnBeforeBasicAttack(CharacterRuntime&, BasicAttackTraitContext& context) const override;

  FIELDS_AFTER(CharacterTraitDefinitionSO, targetMaxHealthDamagePercent, disableCritical)
};
