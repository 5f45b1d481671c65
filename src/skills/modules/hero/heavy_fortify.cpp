/*
 * Raises the caster's resistances and adds an active state and a taunt of the same length. Each
 * cast builds its own source id from the frame and a random number, so that its modifiers stand
 * beside those of earlier casts.
 */
#include "skills/modules/hero/heavy_fortify.h"

#include <fmt/format.h>

#include <algorithm>

#include "characters/character_runtime.h"
#include "engine/core/clock.h"
#include "engine/core/text.h"
#include "skills/timed_effects.h"

bool HeavyFortifySkillModuleSO::Act(SkillContext& context, const BattleUnitPtr&) const {
  const float duration = context.fortifyDuration > 0 ? context.fortifyDuration : baseDuration;
  // The stored bonus extends either duration: with none from the level, 4 + 1.5 gives 5.5 seconds.
  const float seconds = std::max(duration + StoredOr(context, DurationBonusRuntimeKey, 0.0f), 0.01f);
  const std::string source =
      fmt::format("{}|Fortify|{}|{}", context.SkillId().Text(), Clock::Frame(), RandomStackNumber());
  const auto raise = [&](CharacterStat& stat, float bonus, float fallback, const char* suffix) {
    // Only a bonus of about 0 falls back to the module's value; a negative one is used as it is.
    AddTimedModifier(stat, {.value = Approximately(bonus, 0) ? fallback : bonus,
                            .sourceId = source + suffix,
                            .seconds = seconds});
  };
  CharacterRuntime& caster = *context.caster;
  raise(caster.Stats().physicalResist, context.fortifyPhysicalResistBonus, physicalResistBonus, "_PRes");
  raise(caster.Stats().magicResist, context.fortifyMagicResistBonus, magicResistBonus, "_MRes");
  caster.AddTimedState(ActiveStateKey, seconds);
  caster.AddTimedState(TimedState::Taunt, seconds);
  ShowStatus(caster, buffPopupText);
  context.target = context.caster;
  context.SetRuntime(RuntimeKeyActive, seconds);
  return true;
}
