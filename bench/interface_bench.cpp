/*
 * Times painting, stepping and laying out one large interface. Each benchmark builds its own
 * FullInterface ahead of its timed loop, so setup isn't counted and a change made by one benchmark
 * can't reach another. Painting goes to a NoPainter instead of a Screen.
 */
#include <benchmark/benchmark.h>

#include "engine/core/scene.h"
#include "engine/ui/canvas.h"
#include "engine/ui/graphic.h"
#include "engine/ui/layout.h"
#include "support/no_painter.h"

namespace {

// A screen of 100 pictures and 150 texts: fifty cards in a list.
struct FullInterface {
  Scene scene;
  // Members initialise in the order they are declared: list needs canvas, and canvas needs scene.
  SceneObject& canvas = AddOverlayCanvas(scene.Root(), "Canvas", 0);
  SceneObject& list = AddRect(canvas, "List", RectTransform::Fill());
  Label* label = nullptr;

  FullInterface() {
    InstallInterface(scene);
    for (int i = 0; i < 50; ++i) {
      SceneObject& card = AddRect(list, "Card", RectTransform::Centered(900, 30));
      card.Add<Image>();
      AddRect(card, "Sign", RectTransform::At(0, 0, 30, 30)).Add<Image>();
      // After the loops, label points to the last text of the fiftieth card.
      for (float x : {40, 300, 600})
        label = &AddRect(card, "Text", RectTransform::At(x, 0, 250, 30)).Add<Label>({.text = "绷带 ×12"});
    }
    list.Add<StackLayout>({.spacing = 4});
    scene.Step();
  }
};

void BM_PaintInterface(benchmark::State& state) {
  FullInterface screen;
  NoPainter painter;
  for (auto _ : state) PaintInterface(screen.scene, painter);
}
BENCHMARK(BM_PaintInterface);

void BM_PaintInterfaceAfterChange(benchmark::State& state) {
  FullInterface screen;
  NoPainter painter;
  for (auto _ : state) {
    // Another card moves in each pass, because the next one slides into place 7. The first seven
    // stay where they are.
    screen.list.Child(7).SetAsLastSibling();
    PaintInterface(screen.scene, painter);
  }
}
BENCHMARK(BM_PaintInterfaceAfterChange);

void BM_RestingInterfaceStep(benchmark::State& state) {
  FullInterface screen;
  for (auto _ : state) screen.scene.Step();
}
BENCHMARK(BM_RestingInterfaceStep);

void BM_InterfaceStepWithNewText(benchmark::State& state) {
  FullInterface screen;
  int count = 0;
  for (auto _ : state) {
    // The counter makes the text differ from the previous one in every pass.
    screen.label->SetText(std::to_string(++count));
    screen.scene.Step();
  }
}
BENCHMARK(BM_InterfaceStepWithNewText);

void BM_RebuildListOfFifty(benchmark::State& state) {
  FullInterface screen;
  for (auto _ : state) RebuildLayout(screen.list);
}
BENCHMARK(BM_RebuildListOfFifty);

}  // namespace
