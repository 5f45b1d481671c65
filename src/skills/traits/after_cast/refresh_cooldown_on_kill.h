#pragma once
#include "basics/trait_definition.h"

// A cast that kills its target is followed by another at once.
struct PrimarySkillRefreshCooldownOnKillTraitSO : CharacterTraitDefinitionSO {
  bool allowDuplicateTraitStacking = true;

  void OnKilledTarget(CharacterRuntime& runtime, CharacterRuntime&, SkillContext& context,
                      const DamageResult&) const override;

  FIELDS_AFTER(CharacterTraitDefinitionSO, allowDuplicateTraitStacking)
};
