#pragma once
#include <functional>

#include "map/map_run.h"
#include "map/map_settings.h"

// Counts down the run's time limit.
class MapCountdown {
 public:
  MapCountdown(MapRun& run, const MapSettings& settings, std::function<void()> expired)
      : run_(run), settings_(settings), expired_(std::move(expired)) {}

  void InitializeMapCountdown();
  void HandleMapCountdownUpdate();  // once a frame
  // False when nothing changed. Reaching zero expires the run.
  bool TryAdjustRemainingTimeSeconds(float deltaSeconds, float& appliedDelta);
  float GetEffectiveMapTimeLimitSeconds() const;
  void ResetMapCountdownState();

 private:
  void SetRemaining(float seconds);
  void RefreshMapCountdownText() const;

  MapRun& run_;
  const MapSettings& settings_;
  std::function<void()> expired_;
};
