#pragma once
#include <algorithm>
#include <chrono>

// Decides when each frame begins, for a steady frame rate.
class FramePacer {
 public:
  using TimePoint = std::chrono::steady_clock::time_point;

  explicit FramePacer(TimePoint start) : deadline_(start) {}

  // One period after the previous deadline, so that waking late doesn't lower the rate. Never before `now`,
  // so that a stall isn't followed by a burst of frames.
  TimePoint NextDeadline(TimePoint now, int framesPerSecond) {
    const auto period = TimePoint::duration(std::chrono::seconds(1)) / std::max(1, framesPerSecond);
    deadline_ = std::max(deadline_ + period, now);
    return deadline_;
  }

 private:
  TimePoint deadline_;
};
