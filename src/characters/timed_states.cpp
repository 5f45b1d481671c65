#include "characters/timed_states.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

void TimedStates::Add(Name key, float durationSeconds) { Unwritten("TimedStates::Add"); }
float TimedStates::Remaining(Name key) const { Unwritten("TimedStates::Remaining"); }
void TimedStates::Remove(Name key) { Unwritten("TimedStates::Remove"); }
void TimedStates::CountDown(float deltaTime) { Unwritten("TimedStates::CountDown"); }
