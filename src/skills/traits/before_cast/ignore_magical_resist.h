#pragma once
#include "basics/trait_definition.h"

// The cast's hits ignore a share of magic resistance.
struct PrimarySkillIgnoreMagicalResistTraitSO : CharacterTraitDefinitionSO {
  float ignorePercent = 0.3f;
  bool stackAdditively = false;  // otherwise the largest share counts

  void OnBeforePrimarySkillCast(CharacterRuntime&, SkillContext& context) const override;

  FIELDS_AFTER(CharacterTraitDefinitionSO, ignorePercent, stackAdditively)
};
