/*
 * Declares a trait that hooks in after the carrier has taken damage and may stun the source.
 */
#pragma once
#include <string>
#include "basics/trait_definition.h"

// Hits on the carrier may stun the attacker.
struct RetaliateStunTraitSO : CharacterTraitDefinitionSO {
  float triggerChance = 0.4f;
  float stunDurationSeconds = 0.5f;
  // While set, a hit with no final damage, such as a fully absorbed one, can't trigger the stun.
  bool requireActualDamage = true;
  bool ignoreDodgedDamage = true;
  // Shared damage has no such switch and is always ignored.
  bool ignoreReflectedDamage = true;
  std::string popupText = "眩晕";

  void OnAfterTakeDamage(CharacterRuntime& runtime, const DamageInfo& info,
                         const DamageResult& result) const override;

  FIELDS_AFTER(CharacterTraitDefinitionSO, triggerChance, stunDurationSeconds, requireActualDamage,
               ignoreDodgedDamage, ignoreReflectedDamage, popupText)
};
