/*
 * Shared worker for traits that weaken everyone a skill module has hit. The module leaves its list
 * in the context under a key, and the derived trait names that key, the stat and the penalty.
 */
#include "skills/traits/after_cast/hit_list_debuff.h"

#include <cmath>
#include <string_view>
#include "characters/abilities/skill_context.h"
#include "characters/character_runtime.h"
#include "engine/core/name.h"
#include "skills/traits/trait_effects.h"

void HitListDebuffTraitSO::DebuffHitTargets(SkillContext& context, Name listKey, StatType stat, float penalty,
                                            std::string_view tag) const {
  std::shared_ptr<CharacterList> targets;
  // The lookup comes first, so a cast without a list doesn't count against the copy limit.
  if (!context.TryGetRuntime(listKey, targets) || !TryMarkTraitApplication(context)) return;
  for (size_t i = 0; i < targets->size(); ++i) {
    const CharacterPtr target = (*targets)[i];
    if (!target || !target->IsAlive()) continue;
    // A penalty of 0.2 or -0.2 is stored as -0.2.
    AddStack(*this, target->Stats().GetStat(stat), {tag, int(i), maxSimultaneousStacksPerTarget},
             {.value = -std::abs(penalty),
              .type = StatModType::Percent,
              .sourceType = StatModSourceType::Debuff,
              .seconds = TraitDuration(durationSeconds)});
  }
}
