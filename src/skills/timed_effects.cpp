/*
 * Adds stat modifiers that run out and runs repeated effects on a character. Modifiers carry their
 * remaining time and a clean-up at the battle's end. Damage over time goes through TickWhileAlive,
 * which starts a routine on the target's body; the routine waits, checks that the character lives
 * and calls back.
 */
#include "skills/timed_effects.h"

#include <algorithm>
#include <utility>

#include "battle/units/character_base.h"
#include "engine/core/random.h"
#include "engine/core/text.h"
#include "skills/skill_targets.h"

// Two draws can coincide, so equal source ids are unlikely but not impossible.
int RandomStackNumber() { return Random::Range(0, 100000); }

void AddTimedModifier(CharacterStat& stat, TimedModifier modifier) {
  if (Approximately(modifier.value, 0)) return;
  stat.AddModifier({.value = modifier.value,
                    .type = modifier.type,
                    .duration = StatModDuration::Temporary,
                    .sourceType = modifier.sourceType,
                    .sourceID = std::move(modifier.sourceId),
                    .remainingDuration = modifier.seconds,
                    .cleanupPolicy = StatModCleanupPolicy::BattleEnd});
}

// Removing first restarts the time instead of adding a second effect. It also means that a value
// of 0 ends the running effect.
void RefreshTimedModifier(CharacterStat& stat, TimedModifier modifier) {
  stat.RemoveAllModifiersFromSource(modifier.sourceId);
  AddTimedModifier(stat, std::move(modifier));
}

StatModifier BuffUntilBattleEnd(float value, StatModType type, std::string sourceId) {
  return {.value = value,
          .type = type,
          .sourceType = StatModSourceType::Buff,
          .sourceID = std::move(sourceId),
          .cleanupPolicy = StatModCleanupPolicy::BattleEnd};
}

// The character and the callback are taken by value because the routine goes on after its starter
// has returned; references could dangle after the first wait. The interval must be positive, or
// the remaining time would never shrink.
static Routine RunTicks(CharacterPtr character, float remaining, float interval,
                        std::function<void(float)> onTick) {
  constexpr float RoundingError = 1e-4f;  // must not become a tick: every hit deals the minimum damage
  // A duration of 2.5 with an interval of 1 ticks after 1, 1 and 0.5 seconds.
  while (remaining > RoundingError) {
    const float seconds = std::min(interval, remaining);
    co_await Wait(seconds);
    remaining -= seconds;
    // Checked after the wait, since the character may have died during it.
    if (!character->IsAlive()) co_return;
    onTick(seconds);
  }
}

void TickWhileAlive(const CharacterPtr& character, float duration, float interval,
                    std::function<void(float seconds)> onTick) {
  CharacterBase* body = BodyOf(character);
  // Without a working body nothing starts, and the effect is dropped silently.
  if (body && body->Working()) body->StartRoutine(RunTicks(character, duration, interval, std::move(onTick)));
}

void ApplyDamageOverTime(const SkillContext& context, const CharacterPtr& target,
                         const DamageOverTime& effect) {
  if (effect.damagePerSecond <= 0) return;
  const DamageInfo perSecond{.baseDamage = effect.damagePerSecond,
                             .type = effect.type,
                             .critMultiplier = 1,
                             .sourceRuntime = context.caster,
                             .sourceId = effect.sourceId,
                             .skillId = context.SkillId(),
                             .skillCastId = context.castId,
                             .isPrimarySkill = true};
  // The callback holds copies of the target and the hit, not the context, because the ticks come
  // after this function has returned.
  TickWhileAlive(target, std::max(effect.durationSeconds, 0.1f), std::max(effect.tickIntervalSeconds, 0.1f),
                 [target, perSecond](float seconds) {
                   DamageInfo tick = perSecond;
                   // Scaling by the tick's length keeps the total independent of the interval: 10
                   // per second for 2.5 seconds makes hits of 10, 10 and 5, before any reduction.
                   tick.baseDamage *= seconds;
                   target->ReceiveDamage(tick);
                 });
}

void ShowStatus(const CharacterRuntime& character, const std::string& text) {
  if (ICharacterView* view = character.OwnerCharacter(); view && !IsBlank(text)) view->ShowStatusPopup(text);
}
