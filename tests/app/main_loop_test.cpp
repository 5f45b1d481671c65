/*
 * Runs the main loop without a window until it rests, then checks that a new motion wakes it.
 */
#include "app/main_loop.h"

#include "engine/anim/motion.h"
#include "engine/draw/screen.h"
#include "support/game_test.h"

namespace {

using RealTimeLoop = GameTest;

TEST_F(RealTimeLoop, TheCampRestsUntilAMotionBegins) {
  Hold(5);
  const auto screen = Screen::Open({.window = false, .live = true, .rendered = false});
  ASSERT_TRUE(screen);
  MainLoop loop(*Scene::Current(), *screen);
  // The limit turns a loop that never rests into a failure instead of a hang.
  for (int i = 0; i < 6000 && !loop.Resting(); ++i) ASSERT_TRUE(loop.RunFrame());
  ASSERT_TRUE(loop.Resting());

  Motions::Value(Scene::Current()->Root(), 1, [](float) {});
  loop.RunFrame();
  EXPECT_FALSE(loop.Resting());
}

}  // namespace
