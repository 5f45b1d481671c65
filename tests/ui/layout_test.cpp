#include <gtest/gtest.h>

#include "engine/core/app.h"
#include "engine/core/scene.h"
#include "engine/ui/canvas.h"
#include "engine/ui/graphic.h"
#include "engine/ui/rect_transform.h"

namespace {

using Place = RectTransform::Options;

void ExpectRect(const Rect& rect, const Rect& expected, const char* what) {
  EXPECT_NEAR(rect.min.x, expected.min.x, 0.01f) << what;
  EXPECT_NEAR(rect.min.y, expected.min.y, 0.01f) << what;
  EXPECT_NEAR(rect.size.x, expected.size.x, 0.01f) << what;
  EXPECT_NEAR(rect.size.y, expected.size.y, 0.01f) << what;
}

class Interface : public testing::Test {
 protected:
  Interface() { App::Reset(); }
  Scene scene;
  SceneObject& canvas = AddOverlayCanvas(scene.Root(), "Canvas", 0);
};

TEST_F(Interface, AnchorsHoldOnEveryScreen) {
  InstallInterface(scene);
  struct Case {
    const char* what;
    Place place;
    Rect normal, tall;  // in pixels, on 1080 × 1920 and on 540 × 1200
  } cases[] = {
      {"from the upper left",
       RectTransform::At(100, 200, 300, 80),
       {{100, 1640}, {300, 80}},
       {{50, 1060}, {150, 40}}},
      {"from below",
       RectTransform::AtBottom(100, 1700, 300, 80),
       {{100, 140}, {300, 80}},
       {{50, 70}, {150, 40}}},
      {"filling", RectTransform::Fill(10, 20, 30, 40), {{10, 40}, {1040, 1860}}, {{5, 20}, {520, 1170}}},
      {"in the middle",
       RectTransform::Centered(200, 100, {0, 50}),
       {{440, 960}, {200, 100}},
       {{220, 600}, {100, 50}}},
      {"hung from a corner",
       RectTransform::Anchored({1, 1}, {1, 1}, {-8, -8}, {88, 88}),
       {{984, 1824}, {88, 88}},
       {{492, 1152}, {44, 44}}},
  };
  std::vector<RectTransform*> rects;
  for (const Case& entry : cases) rects.push_back(&RectOf(AddRect(canvas, entry.what, entry.place)));
  for (size_t i = 0; i < rects.size(); ++i)
    ExpectRect(rects[i]->ScreenRect(), cases[i].normal, cases[i].what);
  App::SetScreenSize({540, 1200});
  scene.Step();
  for (size_t i = 0; i < rects.size(); ++i) ExpectRect(rects[i]->ScreenRect(), cases[i].tall, cases[i].what);
}

}  // namespace
