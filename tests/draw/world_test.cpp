/*
 * Checks what the parts of a scene do when it is painted or run: the order of sprites, the choice
 * of the main camera, the area of a line and the life of particles. The painting tests pass a
 * Notebook to PaintWorld, which writes down pictures and corners instead of drawing them, so a
 * frame can be compared as a string or an area. Each test builds its own scene, but the screen
 * size and the random source are shared, so a test sets them before it relies on them.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "engine/core/app.h"
#include "engine/core/random.h"
#include "engine/core/scene.h"
#include "engine/draw/camera.h"
#include "engine/draw/line.h"
#include "engine/draw/particles.h"
#include "engine/draw/sprite.h"
#include "support/no_painter.h"

namespace {

// Records the paint calls.
class Notebook : public NoPainter {
 public:
  // The paths joined in the order of painting; with names of one letter, the string is the order.
  std::string pictures;
  std::vector<Vertex> corners;

  void Image(const Picture& picture, const Rect&, const Style&) override { pictures += picture.path; }
  void Quads(std::span<const Vertex> more) override {
    corners.insert(corners.end(), more.begin(), more.end());
  }
};

// A new notebook for each call, so the string holds one frame only.
std::string Painted(Scene& scene) {
  Notebook notebook;
  PaintWorld(scene, notebook);
  return notebook.pictures;
}

}  // namespace

TEST(WorldTest, IsPaintedByOrderAndTree) {
  Scene scene;
  auto add = [&](SceneObject& parent, const char* name, int order) -> Sprite& {
    SceneObject& object = parent.AddChild(name);
    return object.Add<Sprite>({.picture = name, .order = order, .size = {1, 1}});
  };
  Sprite& a = add(scene.Root(), "a", 10);
  Sprite& b = add(scene.Root(), "b", 10);
  Sprite& c = add(scene.Root(), "c", 5);
  Sprite& d = add(scene.Root(), "d", 20);
  Sprite& e = add(a.Object(), "e", 10);
  // The order decides first: c with 5 begins and d with 20 ends. Those with an equal 10 follow the
  // tree, a parent before its children and these before its next sibling: a, e, b.
  EXPECT_EQ(Painted(scene), "caebd");

  // Each change shows in the next frame.
  c.SetOrder(11);
  EXPECT_EQ(Painted(scene), "aebcd");
  d.SetOrder(-1);
  EXPECT_EQ(Painted(scene), "daebc");
  a.Object().SetAsLastSibling();
  // Moving a to the end takes its child e along, but only past b, their equal in order. The orders
  // of c and d still count for more.
  EXPECT_EQ(Painted(scene), "dbaec");
  e.Object().SetParent(b.Object());
  EXPECT_EQ(Painted(scene), "dbeac");
  b.SetVisible(false);
  c.SetEnabled(false);
  // Hiding the sprite of b leaves its child e painted, whereas deactivating the object of b below
  // removes e as well.
  EXPECT_EQ(Painted(scene), "dea");
  b.SetVisible(true);
  c.SetEnabled(true);
  b.Object().SetActive(false);
  EXPECT_EQ(Painted(scene), "dac");
  a.Object().Destroy();
  // A destroyed object is gone from the picture at once, even before the next step, and the step
  // changes nothing more.
  EXPECT_EQ(Painted(scene), "dc");
  scene.Step();
  EXPECT_EQ(Painted(scene), "dc");
}

TEST(WorldTest, TheMainCameraIsTheFirstThatWorks) {
  Scene scene;
  EXPECT_EQ(Camera::Main(), nullptr);
  Camera& first = scene.Root().AddChild("First", {3, 4}).Add<Camera>();
  Camera& second = scene.Root().AddChild("Second").Add<Camera>();
  EXPECT_EQ(Camera::Main(), &first);
  App::SetScreenSize({1000, 2000});
  // The size is half the height seen: 20 units on 2000 pixels, 100 pixels to a unit, so the width
  // shows 10 units. Around the camera at (3, 4), x runs from -2 to 8 and y from -6 to 14, and y
  // grows upwards on the screen too.
  first.size = 10;
  EXPECT_EQ(first.ToScreen({3, 4}), (Vec2{500, 1000}));
  EXPECT_EQ(first.ToWorld({0, 2000}), (Vec2{-2, 14}));
  EXPECT_EQ(first.Seen(), (Rect{{-2, -6}, {10, 20}}));
  first.Object().SetActive(false);
  EXPECT_EQ(Camera::Main(), &second);
  second.Object().Destroy();
  EXPECT_EQ(Camera::Main(), nullptr);
}

// Overlapping quads would show in a transparent line.
TEST(WorldTest, ALineNeverOverlapsItself) {
  Scene scene;
  Line& line = scene.Root().AddChild("Line").Add<Line>({.startWidth = 0.4f, .endWidth = 0.4f});
  struct Case {
    const char* name;
    std::vector<Vec2> points;
    bool closed;
    float area;  // as drawn, without the ends
    bool ends;
  };
  // The area is length times width: 4 * 0.4 = 1.6, and 16 * 0.4 = 6.4 around the square. The
  // repeated point in the straight line must add nothing, and a line whose points all coincide has
  // no direction and draws nothing.
  for (const Case& c : {Case{"straight", {{0, 0}, {2, 0}, {2, 0}, {4, 0}}, false, 1.6f, true},
                        Case{"square", {{0, 0}, {4, 0}, {4, 4}, {0, 4}}, true, 6.4f, false},
                        Case{"one point", {{1, 1}, {1, 1}}, false, 0, false}}) {
    SCOPED_TRACE(c.name);
    line.points = c.points;
    line.look.closed = c.closed;
    Notebook notebook;
    PaintWorld(scene, notebook);
    float area = 0;  // weighted by how much it covers
    for (size_t i = 0; i < notebook.corners.size(); i += 4)
      for (size_t half : {1, 2}) {
        // Four corners in a row are one quad, split into the triangles 0, 1, 2 and 0, 2, 3.
        const auto &a = notebook.corners[i], &b = (&a)[half], &c = (&a)[half + 1];
        Vec2 u = b.place - a.place, v = c.place - a.place;
        // Half the cross product is the triangle's area. The mean alpha of its corners weighs it,
        // so a soft edge counts in part, and a spot covered twice would count twice.
        area += std::abs(u.x * v.y - u.y * v.x) / 2 * (a.color.a + b.color.a + c.color.a) / 3;
      }
    // Two round ends, each half a disc with half the width as its radius.
    const float disc = 3.14159f * 0.2f * 0.2f;
    // At each of the four corners a quarter disc stands in for a square of 0.2 by 0.2. Together
    // that is 0.126 - 0.16, about -0.034, which is more than the tolerance below and so would be
    // noticed.
    float corners = c.closed ? disc - 4 * 0.2f * 0.2f : 0;  // rounded off outside
    EXPECT_NEAR(area, c.area + corners + (c.ends ? disc : 0), 0.02f);
  }
}

TEST(WorldTest, ParticlesExpireAndLeaveTheRandomSourceAlone) {
  Random::Seed(5);
  // The first number after this seed. The same seed is set again, so the last line gets this
  // number only if no particle has drawn from Random in between.
  int expected = Random::Range(0, 1000000);
  Random::Seed(5);
  Scene scene;
  SceneObject& parent = scene.Root().AddChild("Effect");
  Particles& burst = parent.AddChild("Sparks").Add<Particles>(
      {.burst = 5, .duration = 0.2f, .minLife = 0.3f, .maxLife = 0.5f});
  // Emits nothing and doesn't play, so whatever it reports as alive belongs to its child. Passing
  // false leaves the children out.
  Particles& outer = parent.Add<Particles>({.burst = 0, .duration = 0, .playOnEnable = false});
  EXPECT_TRUE(outer.AnyAlive());
  EXPECT_FALSE(outer.AnyAlive(false));
  // The duration of 0.2 is over by now, but even the shortest life lasts 0.3. After the second
  // run, 0.55 seconds have passed, more than the longest life of 0.5.
  scene.Run(0.25f);
  EXPECT_TRUE(burst.AnyAlive()) << "its last particles still fly";
  scene.Run(0.3f);
  EXPECT_FALSE(outer.AnyAlive());
  burst.Play();
  EXPECT_TRUE(burst.AnyAlive());
  burst.StopAndClear();
  EXPECT_FALSE(burst.AnyAlive());
  EXPECT_EQ(Random::Range(0, 1000000), expected);
}
