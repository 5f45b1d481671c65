#pragma once
#include "engine/core/name.h"
#include "skills/traits/fortify/while_state_trait.h"

// Heals the carrier when a hit leaves it at or below the threshold, once for each activation of the state.
struct PrimarySkillEmergencyHealOnLowHealthTraitSO : WhileStateTraitSO<CharacterTraitDefinitionSO> {
  float healthThreshold = 0.2f;
  float healPercentOfMaxHealth = 1.5f;

  void OnAfterTakeDamage(CharacterRuntime& runtime, const DamageInfo&, const DamageResult&) const override;

  FIELDS_AFTER(WhileStateTraitSO<CharacterTraitDefinitionSO>, healthThreshold, healPercentOfMaxHealth)

 private:
  Name GetConsumedStateKey() const { return requiredStateKey + ".ConsumedBy." + traitId; }
};
