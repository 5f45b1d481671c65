/*
 * Builds a text key for one received hit and lets the guard decide whether this copy of a trait
 * may still act on it.
 */
#include "skills/traits/fortify/while_state_trait.h"

#include <fmt/format.h>

bool WhileStateHitTraitSO::TryMarkDamageEventApplication(DamageEventGuard& guard,
                                                         const CharacterRuntime& carrier,
                                                         const DamageInfo& info,
                                                         std::string_view amounts) const {
  // Health is written to four decimals, so two equal hits from one source get different keys once
  // the first has visibly lowered health. A hit without a source runtime uses 0.
  const std::string eventKey = fmt::format("{}|{}|{}|{}|{}|{:.4f}", KeyName(), carrier.InstanceNumber(),
                                           info.sourceRuntime ? info.sourceRuntime->InstanceNumber() : 0,
                                           info.sourceId.Text(), amounts, carrier.Stats().currentHealth);
  return guard.TryMark(eventKey, allowDuplicateTraitStacking, maxDuplicateApplicationsPerDamageEvent);
}
