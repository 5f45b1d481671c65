/*
 * Returns part of the damage taken to its source while the state holds. The reflected hit is
 * flagged, and flagged hits are refused here, which stops two reflecting characters from answering
 * each other endlessly.
 */
#include "skills/traits/fortify/reflect_damage.h"

#include <fmt/format.h>
#include "characters/abilities/trait_mechanisms.h"
#include "characters/character_runtime.h"
#include "skills/traits/trait_effects.h"

void PrimarySkillReflectDamageWhileStateTraitSO::OnAfterTakeDamage(CharacterRuntime& runtime,
                                                                   const DamageInfo& info,
                                                                   const DamageResult& result) const {
  static DamageEventGuard guard;
  // These checks come before the guard, so a refused hit leaves no mark.
  if (!IsInState(runtime) || info.isReflectedDamage || info.isSharedDamage || result.finalDamage <= 0) return;
  if (!TryMarkDamageEventApplication(guard, runtime, info, fmt::format("{:.4f}", result.finalDamage))) return;
  const CharacterPtr attacker = info.sourceRuntime;
  // Based on final damage: 80 taken at a share of 0.5 would return 40.
  const float amount = result.finalDamage * reflectPercent;
  // An attacker that is gone, or is the carrier itself, gets nothing back.
  if (!IsLivingOther(attacker, runtime) || amount <= 0) return;
  // On the model only, without hit feedback, so a death has to be shown separately.
  attacker->TakeDamage({.baseDamage = amount,
                        .type = reflectDamageType,
                        .critMultiplier = 1,
                        .isReflectedDamage = true,
                        .sourceRuntime = runtime.shared_from_this(),
                        .sourceId = traitId});
  attacker->ShowDeathIfMissed();
}
