/*
 * Builds hits that can be critical and condenses the results of many into the one that a cast
 * reports. A module sets the primary target, sends its hits through Deal and calls Publish after
 * the last.
 */
#include "skills/skill_hits.h"

#include <algorithm>

#include "characters/character_runtime.h"

Name SkillSourceId(const SkillContext& context, Name fallback) {
  return context.definition ? context.SkillId() : fallback;
}

DamageInfo BuildSkillHit(const SkillContext& context, float amount, DamageType type, Name fallbackSourceId) {
  return context.BuildDamageInfo(
      std::max(amount, 0.0f), type, true, context.caster->GetEffectiveCriticalRate(),
      context.caster->GetEffectiveCriticalDamageMultiplier(), SkillSourceId(context, fallbackSourceId));
}

DamageResult HitReport::Deal(const CharacterPtr& target, const DamageInfo& hit) {
  const DamageResult result = target->ReceiveDamage(hit);
  lastTarget = target;
  lastResult = result;
  // Only the first result on the primary target counts: if it takes 30 and then 50, the cast
  // reports 30.
  if (target == primaryTarget && !primaryResult) primaryResult = result;
  return result;
}

void HitReport::Publish(SkillContext& context, DamageType type) const {
  context.damageType = type;
  context.target = context.damagedTarget = primaryTarget ? primaryTarget : lastTarget;
  // True for a dodged hit as well, so readers must also check isDodged.
  context.damagedPrimaryTarget = primaryResult.has_value();
  context.skipDefaultImpact = true;
  // Without a single hit the default hit is still skipped, but the context gets no result.
  if (!lastResult) return;
  context.executedDamageResult = primaryResult.value_or(*lastResult);
  context.hasExecutedDamageResult = true;
}
