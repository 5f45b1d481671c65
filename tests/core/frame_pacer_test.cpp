/*
 * Checks frame deadlines and the count of still frames before the pacer rests, with invented times
 * instead of waiting.
 */
#include "engine/core/frame_pacer.h"

#include <gtest/gtest.h>

namespace {

TEST(FramePacer, KeepsTheRateDespiteLateWakeUpsAndDoesNotCatchUpAfterAStall) {
  using namespace std::chrono_literals;
  const FramePacer::TimePoint start;
  FramePacer pacer(start);
  FramePacer::TimePoint deadline = start;
  // Each wake-up is 3 ms late, but deadlines build on one another: 50 * 20 ms = 1 s. Counting from
  // the wake-ups would give 1.15 s.
  for (int frame = 0; frame < 50; ++frame) deadline = pacer.NextDeadline(deadline + 3ms, 50);
  EXPECT_EQ(deadline, start + 1s);

  // After a stall the deadline is now, and the rhythm starts afresh from there.
  EXPECT_EQ(pacer.NextDeadline(start + 5s, 50), start + 5s);
  EXPECT_EQ(pacer.NextDeadline(start + 5s + 3ms, 50), start + 5s + 20ms);
}

TEST(FramePacer, OneChangeWithoutInputInterruptsTheRestForTwoFrames) {
  const struct {
    const char* what;
    int changedFrames;
    bool input;
    int framesToRest;
  } cases[] = {{"a countdown", 1, false, 2}, {"a movement", 2, false, 30}, {"a tap", 1, true, 30}};
  for (const auto& row : cases) {
    SCOPED_TRACE(row.what);
    FramePacer pacer({});
    // Feeds unchanged frames without input and counts how many it takes to rest.
    const auto framesToRest = [&pacer] {
      int frames = 0;
      for (; !pacer.Resting(); ++frames) pacer.NoteFrame(true, false);
      return frames;
    };
    EXPECT_EQ(framesToRest(), 30);
    for (int i = 0; i < row.changedFrames; ++i) pacer.NoteFrame(false, row.input);
    EXPECT_EQ(framesToRest(), row.framesToRest);
  }
}

}  // namespace
