#pragma once
#include <functional>
#include <string>

#include "characters/abilities/skill_context.h"
#include "characters/character_stats.h"

// Effects of skills and traits that last for a while, and never beyond the battle.

struct TimedModifier {
  float value = 0;
  StatModType type = StatModType::Flat;
  StatModSourceType sourceType = StatModSourceType::Buff;
  std::string sourceId;
  float seconds = 0;
};

// For the source id of a modifier that stacks with others added in the same frame.
int RandomStackNumber();
// A value of approximately 0 adds nothing.
void AddTimedModifier(CharacterStat& stat, TimedModifier modifier);
// Replaces the modifiers with the same source id, so that the effect doesn't stack.
void RefreshTimedModifier(CharacterStat& stat, TimedModifier modifier);
StatModifier BuffUntilBattleEnd(float value, StatModType type, std::string sourceId);

// Calls `onTick` after every interval of game time, with the seconds since the previous call; the last wait
// may be shorter. Runs on the character's body and ends at the first tick that finds the character dead.
void TickWhileAlive(const CharacterPtr& character, float duration, float interval,
                    std::function<void(float seconds)> onTick);

struct DamageOverTime {
  float damagePerSecond = 0;
  float durationSeconds = 0, tickIntervalSeconds = 1;  // at least 0.1 each
  DamageType type = DamageType::Magical;
  Name sourceId;
};

// The ticks are hits of the cast and never critical; each can be dodged or blocked. Effects don't merge.
void ApplyDamageOverTime(const SkillContext& context, const CharacterPtr& target,
                         const DamageOverTime& effect);

// A status text above the character; nothing for a blank text or without a view.
void ShowStatus(const CharacterRuntime& character, const std::string& text);
