#pragma once
#include <string_view>
#include "engine/core/name.h"
#include "skills/traits/cast_limited_trait.h"

// A trait that lowers one stat of every living character in a skill module's hit list.
struct HitListDebuffTraitSO : CastLimitedTraitSO {
  float durationSeconds = 2;
  int maxSimultaneousStacksPerTarget = 0;  // 0 or less: no cap

  FIELDS_AFTER(CastLimitedTraitSO, durationSeconds, maxSimultaneousStacksPerTarget)

 protected:
  // The penalty is a fraction; its sign is ignored.
  void DebuffHitTargets(SkillContext& context, Name listKey, StatType stat, float penalty,
                        std::string_view tag) const;
};
