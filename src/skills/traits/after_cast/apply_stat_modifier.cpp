/*
 * Puts a timed stat modifier on the caster or the cast's target, either after a hit or after a
 * kill. Both events check the configured trigger and then share ApplyModifier, which finds the
 * receiver and adds one stack with a limit per target.
 */
#include "skills/traits/after_cast/apply_stat_modifier.h"

#include <algorithm>
#include <string_view>
#include "characters/abilities/skill_context.h"
#include "characters/character_runtime.h"
#include "skills/traits/trait_effects.h"

void PrimarySkillApplyStatModifierTraitSO::OnAfterPrimarySkillCast(CharacterRuntime& runtime,
                                                                   SkillContext& context,
                                                                   const DamageResult& result) const {
  // A dodged hit can still set damagedPrimaryTarget, hence the separate check.
  if (trigger == PrimarySkillStatModifierTrigger::OnHit && context.damagedPrimaryTarget && !result.isDodged)
    ApplyModifier(runtime, context, "Hit");
}

void PrimarySkillApplyStatModifierTraitSO::OnKilledTarget(CharacterRuntime& runtime, CharacterRuntime&,
                                                          SkillContext& context, const DamageResult&) const {
  if (trigger == PrimarySkillStatModifierTrigger::OnKill) ApplyModifier(runtime, context, "Kill");
}

// The pointer doesn't own the character and is meant for use within the call. A dead target gives
// null, so a kill trigger aimed at the target adds nothing when the context's target is the one
// that died.
CharacterRuntime* PrimarySkillApplyStatModifierTraitSO::ResolveTargetRuntime(
    CharacterRuntime& caster, const SkillContext& context) const {
  if (target == PrimarySkillTraitTarget::Caster) return &caster;
  return context.target && context.target->IsAlive() ? context.target.get() : nullptr;
}

void PrimarySkillApplyStatModifierTraitSO::ApplyModifier(CharacterRuntime& caster,
                                                         const SkillContext& context,
                                                         std::string_view eventTag) const {
  CharacterRuntime* receiver = ResolveTargetRuntime(caster, context);
  if (!receiver) return;
  // The random number lets stacks from separate events have their own source ids, so that they add
  // up instead of replacing each other. A duration of 0 or less becomes 0.01 seconds.
  AddStack(*this, receiver->Stats().GetStat(statType),
           {eventTag, RandomStackNumber(), maxSimultaneousStacksPerTarget},
           {.value = value,
            .type = modType,
            .sourceType = sourceType,
            .seconds = std::max(durationSeconds, 0.01f)});
}
