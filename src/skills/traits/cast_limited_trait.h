#pragma once
#include "basics/trait_definition.h"

// A trait that limits how many of its copies act on one cast.
struct CastLimitedTraitSO : CharacterTraitDefinitionSO {
  bool allowDuplicateTraitStacking = true;
  int maxDuplicateApplicationsPerCast = 0;  // 0 or less: no limit

  // Whether this copy may act; counts it if so.
  bool TryMarkTraitApplication(SkillContext& context) const;

  FIELDS_AFTER(CharacterTraitDefinitionSO, allowDuplicateTraitStacking, maxDuplicateApplicationsPerCast)
};
