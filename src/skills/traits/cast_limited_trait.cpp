/*
 * Counts trait copies per cast through the context; a true result is already counted, so ask once
 * per copy.
 */
#include "skills/traits/cast_limited_trait.h"

#include "characters/abilities/skill_context.h"
#include "characters/abilities/trait_mechanisms.h"

bool CastLimitedTraitSO::TryMarkTraitApplication(SkillContext& context) const {
  return TraitMechanisms::TryMarkTraitApplication(&context, *this, allowDuplicateTraitStacking,
                                                  maxDuplicateApplicationsPerCast);
}
