#pragma once
#include <algorithm>
#include <string>
#include <string_view>

#include "characters/abilities/trait_mechanisms.h"
#include "characters/character_runtime.h"
#include "skills/traits/cast_limited_trait.h"

// A trait that acts only while its carrier holds a timed state.
template <class Base>
struct WhileStateTraitSO : Base {
  std::string requiredStateKey = "HeavyFortify.Active";

  FIELDS_AFTER(Base, requiredStateKey)

 protected:
  bool IsInState(const CharacterRuntime& carrier) const { return carrier.HasTimedState(requiredStateKey); }
  float StateSecondsLeft(const CharacterRuntime& carrier) const {
    return std::max(carrier.GetTimedStateRemaining(requiredStateKey), 0.01f);
  }
};

// One that acts after casts.
using WhileStateCastTraitSO = WhileStateTraitSO<CastLimitedTraitSO>;

// One that acts on received hits, and limits how many of its copies act on one.
struct WhileStateHitTraitSO : WhileStateTraitSO<CharacterTraitDefinitionSO> {
  bool allowDuplicateTraitStacking = true;
  int maxDuplicateApplicationsPerDamageEvent = 0;  // 0 or less: no limit

  FIELDS_AFTER(WhileStateTraitSO, allowDuplicateTraitStacking, maxDuplicateApplicationsPerDamageEvent)

 protected:
  // Whether this copy may act. Hits of one frame are the same event when source, amounts and health agree.
  bool TryMarkDamageEventApplication(DamageEventGuard& guard, const CharacterRuntime& carrier,
                                     const DamageInfo& info, std::string_view amounts) const;
};
