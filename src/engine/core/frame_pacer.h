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

  // While nothing moves, frames come only for input, and this often for timers.
  static constexpr float RestingFrameSeconds = 0.09f;
  void NoteFrame(bool unchanged, bool input) {
    // A single change without input, such as a ticking countdown, hardly interrupts the rest.
    const int afterChange = Resting() && !input ? FramesBeforeResting - 2 : 0;
    unchangedFrames_ = unchanged ? std::min(unchangedFrames_ + 1, FramesBeforeResting) : afterChange;
  }
  bool Resting() const { return unchangedFrames_ == FramesBeforeResting; }

 private:
  static constexpr int FramesBeforeResting = 30;
  int unchangedFrames_ = 0;
  TimePoint deadline_;
};
