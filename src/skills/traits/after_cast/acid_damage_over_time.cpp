/*
 * After the cast, starts a separate damage effect on each entry of the hit list that the volley
 * left in the context.
 */
#include "skills/traits/after_cast/acid_damage_over_time.h"

#include <algorithm>
#include "characters/abilities/skill_context.h"
#include "characters/abilities/skill_runtime_keys.h"
#include "characters/character_runtime.h"
#include "skills/timed_effects.h"

void AcidBombDamageOverTimeTraitSO::OnAfterPrimarySkillCast(CharacterRuntime& runtime, SkillContext& context,
                                                            const DamageResult&) const {
  std::shared_ptr<CharacterList> targets;
  // The mark is tried first, so a refused cast never reads the list.
  if (!TryMarkTraitApplication(context) ||
      !context.TryGetRuntime(AcidBombVolleyKeys::RuntimeKeyHitTargets, targets))
    return;
  // Intelligence is read once, so later changes don't alter running effects: 50 at a ratio of 0.1
  // gives 5 per second. A negative ratio counts as 0, which starts nothing.
  const DamageOverTime acid{.damagePerSecond = runtime.Stats().intelligence.GetValue() *
                                               std::max(intelligenceDamagePerSecondRatio, 0.0f),
                            .durationSeconds = durationSeconds,
                            .tickIntervalSeconds = tickIntervalSeconds,
                            .type = damageType,
                            .sourceId = traitId + "|DoT"};
  for (const CharacterPtr& target : *targets) ApplyDamageOverTime(context, target, acid);
}
