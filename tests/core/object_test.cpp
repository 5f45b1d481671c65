#include <gtest/gtest.h>

#include "engine/core/scene.h"
#include "engine/core/task.h"
#include "engine/data/definitions.h"
#include "engine/data/records.h"

namespace {

class Blinker : public Component {
 public:
  int steps = 0;

 private:
  void OnCreate() override { StartRoutine(Blink()); }
  Routine Blink() {
    for (;;) {
      ++steps;
      co_await Wait(0.1f);
    }
  }
};

TEST(Scene, RunsARoutine) {
  Scene scene;
  Blinker& blinker = scene.Root().AddChild("Lamp").Add<Blinker>();
  scene.Run(1.05f);
  EXPECT_NEAR(blinker.steps, 10, 1);
}

}  // namespace
