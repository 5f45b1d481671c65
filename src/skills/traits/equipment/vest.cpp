/*
 * Runs the selected vest effect over time or around a hit. Regeneration uses a timed state as its
 * clock: battle start sets it, and a tick that finds it gone heals and sets it again. The damage
 * reductions edit DamageInfo before the hit, while death protection and the retaliating slow need
 * its result and run afterwards.
 */
#include "skills/traits/equipment/vest.h"

#include <algorithm>
#include <cmath>
#include "characters/abilities/trait_mechanisms.h"
#include "characters/character_runtime.h"
#include "engine/core/name.h"
#include "engine/core/vec.h"
#include "skills/skill_hits.h"
#include "skills/timed_effects.h"
#include "skills/traits/trait_effects.h"
#include "skills/unit_choice.h"

void VestExclusiveTraitSO::OnBattleStarted(CharacterRuntime& runtime) const {
  // Starting with the cooldown makes the first heal wait one interval instead of coming on the
  // first tick.
  if (effectType == PeriodicRegen) StartRegenCooldown(runtime);
}

void VestExclusiveTraitSO::OnBattleTick(CharacterRuntime& runtime, float) const {
  // The expiry of the state is the timer, so the tick's elapsed time is not needed.
  if (effectType != PeriodicRegen || runtime.HasTimedState(GetPeriodicRegenCooldownStateKey())) return;
  // With 1000 maximum health and the default 0.05, this asks for 50 healing.
  runtime.Heal(runtime.Stats().maxHealth.GetValue() * std::max(regenPercentOfMaxHealth, 0.0f));
  StartRegenCooldown(runtime);
}

void VestExclusiveTraitSO::OnBeforeTakeDamage(CharacterRuntime& runtime, DamageInfo& info) const {
  if (effectType == HighHealthDamageReduction) ApplyHighHealthDamageReduction(runtime, info);
  if (effectType == CritDamageReduction) ApplyCritDamageReduction(info);
}

void VestExclusiveTraitSO::OnAfterTakeDamage(CharacterRuntime& runtime, const DamageInfo& info,
                                             const DamageResult& result) const {
  if (effectType == DeathProtection) TryApplyDeathProtection(runtime, result);
  if (effectType == RetaliateSlow) TryApplyRetaliateSlow(info, result);
}

void VestExclusiveTraitSO::StartRegenCooldown(CharacterRuntime& runtime) const {
  runtime.AddTimedState(GetPeriodicRegenCooldownStateKey(), TraitDuration(regenIntervalSeconds));
}

void VestExclusiveTraitSO::ApplyHighHealthDamageReduction(const CharacterRuntime& runtime,
                                                          DamageInfo& info) const {
  // Strictly above the threshold: at exactly 0.8 the hit keeps its full base damage.
  if (HealthRatio(runtime) > Clamp01(highHealthThreshold))
    info.baseDamage *= TraitMechanisms::RemainingShare(highHealthDamageReductionPercent);
}

void VestExclusiveTraitSO::ApplyCritDamageReduction(DamageInfo& info) const {
  if (!CanBeCritical(info)) return;
  // Shrinks the whole multiplier, not just its bonus part. If the remaining share is 0.6, a
  // multiplier of 2 becomes 1.2, while 1.5 would become 0.9 and is raised to 1, so a critical hit
  // never falls below a normal one.
  info.critMultiplier =
      std::max(info.critMultiplier * TraitMechanisms::RemainingShare(critDamageReductionPercent), 1.0f);
}

void VestExclusiveTraitSO::TryApplyDeathProtection(CharacterRuntime& runtime,
                                                   const DamageResult& result) const {
  if (!result.targetDied || result.finalDamage <= 0) return;
  const Name consumed = GetDeathProtectionConsumedStateKey();
  // The mark is checked first, so a second death in the same battle attempts no recovery. A failed
  // recovery returns before the mark is set and leaves the protection unspent.
  if (runtime.HasTimedState(consumed) || !runtime.RecoverFromSeriousInjury(1)) return;
  runtime.AddTimedState(consumed, TimedState::WholeBattle);
  runtime.AddTimedState(TimedState::DamageImmune, TraitDuration(deathProtectionInvulnerableDuration));
  ShowStatus(runtime, "无敌");
}

void VestExclusiveTraitSO::TryApplyRetaliateSlow(const DamageInfo& info, const DamageResult& result) const {
  const CharacterPtr& attacker = info.sourceRuntime;
  // Shared damage does not provoke a slow. The null check must precede IsAlive, because a hit may
  // have no source character.
  if (info.isSharedDamage || !IsEffectiveHit(result) || !attacker || !attacker->IsAlive()) return;
  if (!TraitMechanisms::Roll(retaliateSlowChance)) return;
  // The negated absolute value makes both 0.5 and -0.5 a slowdown. The random number in the source
  // id lets repeated slows exist side by side instead of renewing one.
  AddTimedModifier(
      attacker->Stats().attackSpeedMultiplier,
      {.value = -std::abs(retaliateAttackSpeedPenalty),
       .type = StatModType::Percent,
       .sourceType = StatModSourceType::Debuff,
       .sourceId = TraitMechanisms::BuildStackSourceId(traitId, "|RetaliateSlow", RandomStackNumber()),
       .seconds = TraitDuration(retaliateSlowDurationSeconds)});
}
