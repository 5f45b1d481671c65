/*
 * Times drawing and stepping a world of 300 units. Each benchmark owns a Crowd with its own screen
 * and scene. The paint benchmarks report the seconds that Paint returns as manual time, so
 * whatever else happens in their loops, such as stepping or switching units, isn't counted. The
 * motion benchmark draws nothing and is timed in the usual way.
 */
#include <benchmark/benchmark.h>

#include "engine/anim/motion.h"
#include "engine/core/scene.h"
#include "engine/draw/camera.h"
#include "engine/draw/line.h"
#include "engine/draw/screen.h"
#include "engine/draw/sprite.h"
#include "engine/draw/world_text.h"

namespace {

// A crowded battle: 300 sprites, every second one with a text over it, and ten trails.
struct Crowd {
  // Declared before scene, so the screen is destroyed after it.
  std::unique_ptr<Screen> screen = Screen::Open({.window = false});
  Scene scene;
  SceneObject& field = scene.Root().AddChild("Field");

  Crowd() {
    scene.Root().AddChild("Camera").Add<Camera>();
    for (int i = 0; i < 300; ++i) {
      SceneObject& unit = field.AddChild("Unit", Place(i));
      // Orders run from 0 to 390 in steps of 10: unit 41 gets 10. The trails at 249 fall between
      // two of these steps.
      unit.Add<Sprite>({.tint = Color::Hex(0xf0e4cd), .order = i % 40 * 10, .size = {0.5f, 0.5f}});
      if (i % 30 == 0) unit.Add<Trail>({.order = 249});
      if (i % 2) continue;
      SceneObject& text = unit.AddChild("Text", {0, 0.4f});
      text.SetLocalScale(0.08f);
      text.Add<WorldText>({.text = "-128", .style = {.size = 4}, .order = 300});
    }
  }
  // Fifteen columns by twenty rows: place 0 is (-2.5, -4) and place 299 is (2.4, 3.6).
  static Vec2 Place(int i) { return {float(i % 15) * 0.35f - 2.5f, float(i / 15) * 0.4f - 4}; }

  void MoveAll() {
    for (int i = 0; i < field.ChildCount(); ++i) {
      SceneObject& unit = field.Child(i);
      // Unit 0 goes to place 299 and back. Each unit ends where it began, so MoveAll can be
      // repeated once the motions have run out.
      Motions::Sequence({Motions::MoveLocal(unit, Place(299 - i), 1).With(Ease::InOutQuad),
                         Motions::MoveLocal(unit, Place(i), 1).With(Ease::OutBack)});
    }
  }
  // In seconds, without the driver's share.
  double Paint() {
    screen->Draw(scene);
    return screen->LastFrame().paintSeconds;
  }
};

void BM_PaintRestingWorld(benchmark::State& state) {
  Crowd crowd;
  for (auto _ : state) state.SetIterationTime(crowd.Paint());
}
BENCHMARK(BM_PaintRestingWorld)->UseManualTime();

void BM_PaintMovingWorld(benchmark::State& state) {
  Crowd crowd;
  for (auto _ : state) {
    if (Motions::RunningCount() == 0) crowd.MoveAll();
    crowd.scene.Step();
    state.SetIterationTime(crowd.Paint());
  }
}
BENCHMARK(BM_PaintMovingWorld)->UseManualTime();

// One object is added or removed in every frame.
void BM_PaintChangingWorld(benchmark::State& state) {
  Crowd crowd;
  int turn = 0;
  for (auto _ : state) {
    // The first 300 passes switch each unit off once, the next 300 switch them on again.
    SceneObject& unit = crowd.field.Child(turn++ % 300);
    unit.SetActive(!unit.ActiveSelf());
    state.SetIterationTime(crowd.Paint());
  }
}
BENCHMARK(BM_PaintChangingWorld)->UseManualTime();

void BM_StepThreeHundredMotions(benchmark::State& state) {
  Crowd crowd;
  for (auto _ : state) {
    // Restarting the motions falls inside the measured time here.
    if (Motions::RunningCount() == 0) crowd.MoveAll();
    crowd.scene.Step();
  }
}
BENCHMARK(BM_StepThreeHundredMotions);

}  // namespace
