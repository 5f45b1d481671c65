// A frame as full as the fullest battle with the interface around it: 300 sprites, 150 texts, 100 images.
#include <benchmark/benchmark.h>
#include <fmt/format.h>
#include <malloc.h>

#include "engine/core/app.h"
#include "engine/core/scene.h"
#include "engine/draw/camera.h"
#include "engine/draw/screen.h"
#include "engine/draw/sprite.h"
#include "engine/draw/world_text.h"
#include "engine/ui/canvas.h"
#include "engine/ui/graphic.h"

namespace {

constexpr const char* People[] = {"people/hero-doctor", "people/enemy-boss-goose"};
constexpr const char* Signs[] = {"signs/sign-close", "signs/sign-escape", "signs/sign-locked"};

// Owns the screen and the filled scene. Building one already runs ten frames, so a benchmark that
// creates it first measures none of the loading.
class FullScreen {
 public:
  FullScreen() {
    InstallInterface(scene);
    scene.Load([this](SceneObject& root) {
      root.AddChild("Camera").Add<Camera>().size = 10;
      for (int i = 0; i < 300; ++i) AddUnit(root, i);
      SceneObject& canvas = AddOverlayCanvas(root, "Canvas", 0);
      for (int i = 0; i < 100; ++i) AddElement(canvas, i);
    });
    for (int i = 0; i < 10; ++i) Frame();  // until everything is loaded and sharp
  }
  // Each benchmark makes its own FullScreen in the same process, so the shared state is reset
  // between them. This runs while the scene and the screen still exist.
  ~FullScreen() { App::Reset(); }

  void Frame() {
    scene.Step();
    screen->Draw(scene);
  }
  void MoveUnits() {
    // Every unit moves in every frame, yet 500 frames shift it by only 0.05, so the picture stays
    // as full as it was.
    for (SceneObject* unit : units) unit->SetLocalPosition(unit->LocalPosition() + Vec2{0.0001f, 0});
  }

  std::unique_ptr<Screen> screen = Screen::Open({.window = false});
  Scene scene;
  std::vector<SceneObject*> units;

 private:
  void AddUnit(SceneObject& root, int i) {
    // Twenty columns and fifteen rows, from (-5, -7) to (4.5, 7). The columns are half a sprite
    // apart, so neighbours overlap.
    SceneObject& unit = root.AddChild("Unit", {float(i % 20) * 0.5f - 5, float(i / 20) - 7});
    unit.Add<Sprite>({.picture = People[i % 2], .order = i, .size = {1, 1}});
    units.push_back(&unit);
    // The first 50 units carry a number, which makes 150 texts together with the canvas's 100
    // labels.
    if (i >= 50) return;
    SceneObject& number = unit.AddChild("Number", {0, 0.5f});
    number.SetLocalScale({0.08f, 0.08f});
    number.Add<WorldText>(
        {.text = fmt::format("{}", 100 + i), .style = {.size = 4, .outline = 0.17f}, .order = i});
  }
  static void AddElement(SceneObject& canvas, int i) {
    SceneObject& element = AddRect(
        canvas, "Element", RectTransform::At(float(i % 5) * 200 + 40, float(i / 5) * 90 + 40, 190, 80));
    // Odd elements are sliced buttons, even ones signs. Over the even numbers i % 3 runs 0, 2, 1,
    // so all three signs appear.
    element.Add<Image>({.picture = i % 2 ? "ui/button" : Signs[i % 3],
                        .mode = i % 2 ? Image::Mode::Sliced : Image::Mode::Simple,
                        .border = {20, 20, 20, 20},
                        .keepAspect = i % 2 == 0});
    AddRect(element, "Text", RectTransform::Fill())
        .Add<Label>({.text = fmt::format("升级 {}", i), .style = {.size = 28, .shadow = {0, -3}}});
  }
};

void Run(benchmark::State& state, bool moving) {
  FullScreen full;
  // Read after the scene is built and warmed up, so "grown" covers just the measured frames.
  size_t before = mallinfo2().uordblks;
  for (auto _ : state) {
    if (moving) full.MoveUnits();
    full.Frame();
    // Counts the painting alone; moving the units and stepping the scene are left out.
    state.SetIterationTime(full.screen->LastFrame().paintSeconds);
  }
  state.counters["quads"] = full.screen->LastFrame().quads;
  state.counters["batches"] = full.screen->LastFrame().batches;
  state.counters["grown"] = double(mallinfo2().uordblks) - double(before);
}

void FrameInMotion(benchmark::State& state) { Run(state, true); }
// The same scene without motion, so the difference to FrameInMotion is what moving the units costs
// the painting.
void FrameAtRest(benchmark::State& state) { Run(state, false); }

}  // namespace

BENCHMARK(FrameInMotion)->UseManualTime()->Unit(benchmark::kMicrosecond)->Iterations(500);
BENCHMARK(FrameAtRest)->UseManualTime()->Unit(benchmark::kMicrosecond)->Iterations(10000);
