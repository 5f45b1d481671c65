#include <benchmark/benchmark.h>

#include "engine/anim/motion.h"
#include "engine/core/scene.h"
#include "engine/draw/camera.h"
#include "engine/draw/frame_painter.h"
#include "engine/draw/line.h"
#include "engine/draw/screen.h"
#include "engine/draw/sprite.h"
#include "engine/draw/world_text.h"

namespace {

// A crowded battle: 300 sprites, every second one with a text over it, and ten trails.
struct Crowd {
  std::unique_ptr<Screen> screen = Screen::Open({.window = false});  // the painter's textures need one
  Scene scene;
  SceneObject& field = scene.Root().AddChild("Field");
  FramePainter painter;
  int64_t frame = 0;

  Crowd() {
    scene.Root().AddChild("Camera").Add<Camera>();
    for (int i = 0; i < 300; ++i) {
      SceneObject& unit = field.AddChild("Unit", Place(i));
      unit.Add<Sprite>({.tint = Color::Hex(0xf0e4cd), .order = i % 40 * 10, .size = {0.5f, 0.5f}});
      if (i % 30 == 0) unit.Add<Trail>({.order = 249});
      if (i % 2) continue;
      SceneObject& text = unit.AddChild("Text", {0, 0.4f});
      text.SetLocalScale(0.08f);
      text.Add<WorldText>({.text = "-128", .style = {.size = 4}, .order = 300});
    }
  }
  static Vec2 Place(int i) { return {float(i % 15) * 0.35f - 2.5f, float(i / 15) * 0.4f - 4}; }

  void MoveAll() {
    for (int i = 0; i < field.ChildCount(); ++i) {
      SceneObject& unit = field.Child(i);
      Motions::Sequence({Motions::MoveLocal(unit, Place(299 - i), 1).With(Ease::InOutQuad),
                         Motions::MoveLocal(unit, Place(i), 1).With(Ease::OutBack)});
    }
  }
  void Paint() {
    painter.Begin({1080, 1920}, {++frame, true});
    painter.PushPlace({192, 0, 0, 192, {540, 960}});
    PaintWorld(scene, painter);
    painter.PopPlace();
    painter.Finish();
  }
};

void BM_PaintRestingWorld(benchmark::State& state) {
  Crowd crowd;
  for (auto _ : state) crowd.Paint();
}
BENCHMARK(BM_PaintRestingWorld);

void BM_MoveAndPaintWorld(benchmark::State& state) {
  Crowd crowd;
  for (auto _ : state) {
    if (Motions::RunningCount() == 0) crowd.MoveAll();
    crowd.scene.Step();
    crowd.Paint();
  }
}
BENCHMARK(BM_MoveAndPaintWorld);

// Somebody comes or goes in every frame.
void BM_PaintChangingWorld(benchmark::State& state) {
  Crowd crowd;
  for (auto _ : state) {
    SceneObject& unit = crowd.field.Child(int(crowd.frame % 300));
    unit.SetActive(!unit.ActiveSelf());
    crowd.Paint();
  }
}
BENCHMARK(BM_PaintChangingWorld);

}  // namespace
