#include "engine/core/frame_pacer.h"

#include <gtest/gtest.h>

namespace {

TEST(FramePacer, KeepsTheRateDespiteLateWakeUpsAndDoesNotCatchUpAfterAStall) {
  using namespace std::chrono_literals;
  const FramePacer::TimePoint start;
  FramePacer pacer(start);
  FramePacer::TimePoint deadline = start;
  for (int frame = 0; frame < 50; ++frame) deadline = pacer.NextDeadline(deadline + 3ms, 50);
  EXPECT_EQ(deadline, start + 1s);

  EXPECT_EQ(pacer.NextDeadline(start + 5s, 50), start + 5s);
  EXPECT_EQ(pacer.NextDeadline(start + 5s + 3ms, 50), start + 5s + 20ms);
}

}  // namespace
