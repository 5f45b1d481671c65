#pragma once
#include <vector>

#include "engine/core/name.h"

// Keyed battle timers of one character. Adding never shortens a state, and durations don't add up.
class TimedStates {
 public:
  void Add(Name key, float durationSeconds);
  bool Has(Name key) const { return Remaining(key) > 0; }
  float Remaining(Name key) const;
  void Remove(Name key);
  void Clear() { entries_.clear(); }
  void CountDown(float deltaTime);

 private:
  struct TimedStateEntry {
    Name key;
    float remainingDuration;
  };
  std::vector<TimedStateEntry> entries_;
};
