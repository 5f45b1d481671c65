/*
 * Times a single pointer query against a fixed interface. The list is built before the loop and
 * nothing changes or steps in it, so only the hit test is measured.
 */
#include <benchmark/benchmark.h>

#include "engine/core/scene.h"
#include "engine/ui/canvas.h"
#include "engine/ui/graphic.h"
#include "engine/ui/pointer.h"

namespace {

// 300 hit-testable elements in a list of 100 cards, hit-tested every frame.
void BM_HitTest(benchmark::State& state) {
  Scene scene;
  SceneObject& canvas = AddOverlayCanvas(scene.Root(), "Canvas", 0);
  SceneObject& list = AddRect(AddRect(canvas, "Panel", RectTransform::Fill()), "List", RectTransform::Fill());
  for (int i = 0; i < 100; ++i) {
    SceneObject& card = AddRect(list, "Card", RectTransform::At(0, float(i) * 19, 1000, 19));
    card.Add<Image>();
    for (float x : {0, 500}) AddRect(card, "Sign", RectTransform::At(x, 0, 100, 19)).Add<Image>();
  }
  // Nothing uses the hits, so without DoNotOptimize the compiler could drop work.
  for (auto _ : state) benchmark::DoNotOptimize(Pointer::HitsAt({520, 900}));
}
BENCHMARK(BM_HitTest);

}  // namespace
