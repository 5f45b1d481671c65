/*
 * Holds the timers in an unsorted list with at most one entry per key, found by linear search. Add
 * merges into an existing entry, and CountDown ages all of them together.
 */
#include "characters/timed_states.h"

#include <algorithm>

void TimedStates::Add(Name key, float durationSeconds) {
  if (key.IsBlank()) return;
  // Zero or negative input becomes 0.01 s, so the state still exists until a countdown uses that
  // up.
  const float duration = std::max(durationSeconds, 0.01f);
  const auto entry = std::ranges::find(entries_, key, &TimedStateEntry::key);
  if (entry == entries_.end())
    entries_.push_back({key, duration});
  else
    entry->remainingDuration = std::max(entry->remainingDuration, duration);
}

float TimedStates::Remaining(Name key) const {
  const auto entry = std::ranges::find(entries_, key, &TimedStateEntry::key);
  return entry == entries_.end() ? 0 : entry->remainingDuration;
}

void TimedStates::Remove(Name key) {
  std::erase_if(entries_, [&](const TimedStateEntry& entry) { return entry.key == key; });
}

void TimedStates::CountDown(float deltaTime) {
  // The predicate also does the subtraction: 0.5 left minus 0.5 gives 0, which is erased.
  std::erase_if(entries_, [&](TimedStateEntry& entry) {
    entry.remainingDuration -= deltaTime;
    return entry.remainingDuration <= 0;
  });
}
