/*
 * Softens the critical bonus of an incoming hit while the state holds, using a guard against
 * repeated application.
 */
#include "skills/traits/fortify/crit_damage_resist.h"

#include <fmt/format.h>
#include <string>
#include "characters/abilities/trait_mechanisms.h"
#include "skills/traits/trait_effects.h"

void PrimarySkillCritDamageResistTraitSO::OnBeforeTakeDamage(CharacterRuntime& runtime,
                                                             DamageInfo& info) const {
  // Static, so all traits of this type share one guard.
  static DamageEventGuard guard;
  if (!IsInState(runtime) || !CanBeCritical(info)) return;
  // Captured before softening, so the mark describes the incoming amounts.
  const std::string amounts = fmt::format("{:.4f}|{:.4f}", info.baseDamage, info.critMultiplier);
  if (TryMarkDamageEventApplication(guard, runtime, info, amounts))
    SoftenCriticalBonus(info, critBonusReductionPercent);
}
