#include <benchmark/benchmark.h>

#include "engine/core/scene.h"

namespace {

class Mover : public Component {
 public:
  float way = 0;

 private:
  void OnStart() override { StartRoutine(Rest()); }
  void OnUpdate() override { way += 1; }
  void OnLateUpdate() override { way -= 0.5f; }
  Routine Rest() {
    for (;;) co_await Wait(1e9f);
  }
};

class Still : public Component {};

// The cost of an idle frame: 300 components that move and wait, 3000 that don't.
void BM_SceneStep(benchmark::State& state) {
  Scene scene;
  for (int i = 0; i < 300; ++i) {
    SceneObject& object = scene.Root().AddChild("Object");
    object.Add<Mover>();
    for (int j = 0; j < 10; ++j) object.Add<Still>();
  }
  for (auto _ : state) scene.Step();
}
BENCHMARK(BM_SceneStep);

}  // namespace
