/*
 * Reacts after damage by healing a living carrier at low health, then blocks itself with a timed
 * state.
 */
#include "skills/traits/fortify/emergency_heal.h"

#include <algorithm>
#include "characters/character_runtime.h"
#include "engine/core/name.h"
#include "engine/core/vec.h"
#include "skills/unit_choice.h"

void PrimarySkillEmergencyHealOnLowHealthTraitSO::OnAfterTakeDamage(CharacterRuntime& runtime,
                                                                    const DamageInfo&,
                                                                    const DamageResult&) const {
  if (!runtime.IsAlive() || !IsInState(runtime) || HealthRatio(runtime) > Clamp01(healthThreshold)) return;
  const Name consumed = GetConsumedStateKey();
  if (runtime.HasTimedState(consumed)) return;
  // The default 1.5 asks for 150 percent of maximum health.
  runtime.Heal(runtime.Stats().maxHealth.GetValue() * std::max(healPercentOfMaxHealth, 0.0f));
  // Expires with the current state, so a later activation can heal again.
  runtime.AddTimedState(consumed, StateSecondsLeft(runtime));
}
