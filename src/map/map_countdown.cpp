#include "map/map_countdown.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

void MapCountdown::InitializeMapCountdown() { Unwritten("MapCountdown::InitializeMapCountdown"); }
void MapCountdown::HandleMapCountdownUpdate() { Unwritten("MapCountdown::HandleMapCountdownUpdate"); }
bool MapCountdown::TryAdjustRemainingTimeSeconds(float deltaSeconds, float& appliedDelta) {
  Unwritten("MapCountdown::TryAdjustRemainingTimeSeconds");
}
float MapCountdown::GetEffectiveMapTimeLimitSeconds() const {
  Unwritten("MapCountdown::GetEffectiveMapTimeLimitSeconds");
}
void MapCountdown::ResetMapCountdownState() { Unwritten("MapCountdown::ResetMapCountdownState"); }
void MapCountdown::SetRemaining(float seconds) { Unwritten("MapCountdown::SetRemaining"); }
void MapCountdown::RefreshMapCountdownText() const { Unwritten("MapCountdown::RefreshMapCountdownText"); }
void MapCountdown::Expire() { Unwritten("MapCountdown::Expire"); }
