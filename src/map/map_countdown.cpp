/*
 * Runs one clock per run: the definition's limit plus the exploration bonus becomes the remaining
 * seconds, and the flags beside it in the shared MapRun tell whether the clock is active or has
 * expired. InitializeMapCountdown needs run_.definition to be set first. Frame updates and outside
 * adjustments both pass through SetRemaining, the one place that raises expiry.
 */
#include "map/map_countdown.h"

#include <algorithm>

#include "engine/core/clock.h"
#include "engine/core/text.h"
#include "items/exploration_bonuses.h"
#include "map/map_services.h"

static constexpr int DangerSeconds = 60;

static void SetPanelVisible(bool visible) {
  if (IMapCountdownPanel* panel = IMapCountdownPanel::Current()) panel->SetVisible(visible);
}

// The bonus is a fraction: 300 seconds with 0.2 gives 360. A result of 0 means no limit, so a
// bonus of -1 or less also leaves the run untimed.
float MapCountdown::GetEffectiveMapTimeLimitSeconds() const {
  if (!run_.definition || run_.definition->timeLimitSeconds <= 0) return 0;
  const float bonus = IExplorationBonuses::Get().mapExplorationTimePercent;
  return std::max(float(run_.definition->timeLimitSeconds) * (1 + bonus), 0.0f);
}

void MapCountdown::InitializeMapCountdown() {
  run_.timeExpired = false;
  run_.remainingTimeSeconds = GetEffectiveMapTimeLimitSeconds();
  run_.hasActiveTimeLimit = run_.remainingTimeSeconds > 0;
  SetPanelVisible(run_.hasActiveTimeLimit);
  RefreshMapCountdownText();
}

void MapCountdown::HandleMapCountdownUpdate() {
  if (run_.hasActiveTimeLimit && !run_.isPaused && !run_.isResolvingResult)
    SetRemaining(run_.remainingTimeSeconds - Clock::Delta());
}

// This works while paused too. The applied amount is what remains after clamping: with 10 seconds
// left, -15 applies -10 and expires the run before returning true.
bool MapCountdown::TryAdjustRemainingTimeSeconds(float deltaSeconds, float& appliedDelta) {
  appliedDelta = 0;
  if (!run_.hasActiveTimeLimit || Approximately(deltaSeconds, 0)) return false;
  const float remaining = std::max(run_.remainingTimeSeconds + deltaSeconds, 0.0f);
  appliedDelta = remaining - run_.remainingTimeSeconds;
  SetRemaining(remaining);
  return !Approximately(appliedDelta, 0);
}

void MapCountdown::SetRemaining(float seconds) {
  run_.remainingTimeSeconds = std::max(seconds, 0.0f);
  RefreshMapCountdownText();
  if (run_.remainingTimeSeconds > 0) return;
  // The flags change before the callback, so it sees an expired run, and later frames can't raise
  // expiry again.
  run_.hasActiveTimeLimit = false;
  run_.timeExpired = true;
  expired_();
}

void MapCountdown::RefreshMapCountdownText() const {
  // Rounding up keeps 1 on display until time is really out; 60.2 shows 61 in the normal colour.
  const int seconds = CeilToInt(run_.remainingTimeSeconds);
  if (IMapCountdownPanel* panel = IMapCountdownPanel::Current())
    panel->SetCountdown(settings_.countdownPrefix, seconds, settings_.countdownNormalColor,
                        settings_.countdownDangerColor, seconds <= DangerSeconds);
}

void MapCountdown::ResetMapCountdownState() {
  run_.remainingTimeSeconds = 0;
  run_.hasActiveTimeLimit = run_.timeExpired = false;
  SetPanelVisible(false);
}
