/*
 * Checks how the map answers the pointer and follows the party: first the clamping arithmetic
 * alone, then a whole map driven by simulated presses. Each pointer helper of the fixture steps
 * the scene, so a press, its pulls and its release fall on separate frames. The world position of
 * the map's content tells whether it panned, and an unpanned map reads (0, 0).
 */
#include <gtest/gtest.h>

#include "engine/core/app.h"
#include "engine/ui/widgets.h"
#include "map/expedition.h"
#include "support/screen_test.h"

namespace {

TEST(MapPan, ClampsTheMapToTheView) {
  // The view is 10 wide and 8 high, centred at (1, 2).
  const MapPan::View view{.camera = {1, 2}, .halfSize = {5, 4}, .margin = {1, 0}};
  // A Rect is a corner and a size, so this one spans x -10 to 10 and y -10 to 20. With its margin
  // the view spans x -5 to 7, so the content may shift from 7 - 10 = -3 to -5 + 10 = 5; in y,
  // without a margin, from 6 - 20 = -14 to -2 + 10 = 8.
  const Rect land{{-10, -10}, {20, 30}};
  const struct {
    Rect bounds;
    Vec2 desired, allowed;
  } cases[] = {
      {land, {0, 0}, {0, 0}},
      {land, {-99, 99}, {-3, 8}},
      {land, {99, -99}, {5, -14}},
      // Wide enough for the view but not for the margins: always centred.
      {{{0, -10}, {11, 30}}, {99, 1}, {-4.5f, 1}},
      {{{-10, 0}, {20, 2}}, {1, 50}, {1, 1}},
  };
  for (const auto& [bounds, desired, allowed] : cases)
    EXPECT_EQ(MapPan::ClampContentPosition(view, bounds, desired), allowed) << desired.x << " " << desired.y;
}

// A map with pointer input: 100 pixels per unit, the party centred, a button in the upper left corner.
struct Touched : ScreenRigWith<Expedition> {
  Touched() : ScreenRigWith("a-b b-c") {
    App::SetScreenSize({1000, 1000});
    scene.Root().AddChild("Camera").Add<Camera>().size = 5;
    AddRect(canvas, "Button", RectTransform::At(0, 0, 200, 200)).Add<Image>();
    // Wide padding keeps the clamp from cutting the drags short, so a pan equals the finger's
    // travel.
    map.pan.mapBoundsPadding = 20;
    map.view.nodeViewTemplate = [](SceneObject& parent) -> MapNodeView& {
      SceneObject& place = parent.AddChild("Place");
      place.Add<ClickArea>();
      return place.Add<MapNodeView>();
    };
    // EXPECT rather than ASSERT, because a fatal assertion returns from its function and can't be
    // used in a constructor.
    EXPECT_TRUE(map.OpenMap("park"));
  }

  void Press(Vec2 at) {
    Pointer::Move(at);
    scene.Step();
    Pointer::Press();
    scene.Step();
  }
  void PullTo(Vec2 at) {
    Pointer::Move(at);
    scene.Step();
  }
  void Release() {
    Pointer::Release();
    scene.Step();
  }
  Vec2 Land() const { return content.WorldPosition(); }
};

TEST(MapPan, ADragIsNoTap) {
  Touched trip;
  const Vec2 next{700, 500};  // the second node's screen position
  trip.Press(next);
  // 11 pixels of travel still count as a tap, so the map stays and the party sets off.
  trip.PullTo({711, 500});
  trip.Release();
  EXPECT_EQ(trip.Land(), Vec2{});
  EXPECT_TRUE(trip.map.IsMoving());

  // The map doesn't pan during a move, nor for a press that began during it.
  trip.Press({300, 300});
  trip.PullTo({300, 600});
  trip.Pass(1);
  ASSERT_EQ(trip.map.CurrentNodeId(), "b");
  trip.PullTo({300, 700});
  trip.Release();
  EXPECT_EQ(trip.Land(), Vec2{});

  trip.Press({900, 500});  // on the third node
  trip.PullTo({900, 512});
  trip.PullTo({800, 700});
  EXPECT_NEAR(trip.Land().x, -1, 1e-4);
  EXPECT_NEAR(trip.Land().y, 2, 1e-4);
  // Going back to the press point doesn't turn the drag into a tap again.
  trip.PullTo({900, 500});
  trip.Release();
  EXPECT_NEAR(Distance(trip.Land(), {}), 0, 1e-4);
  EXPECT_FALSE(trip.map.IsMoving());
}

TEST(MapPan, FollowsAPartyThatLeavesTheMiddleOfTheView) {
  for (const bool touched : {false, true}) {
    Touched trip;
    trip.map.TryMoveToNode("b");
    trip.Pass(1);
    EXPECT_EQ(trip.Land(), Vec2{});
    trip.map.TryMoveToNode("c");
    trip.Pass(0.1f);
    EXPECT_EQ(trip.Land(), Vec2{}) << "still in the middle";
    if (touched) trip.Press({300, 300});
    trip.Pass(0.7f);
    EXPECT_EQ(trip.map.CurrentNodeId(), "c");
    if (touched)
      EXPECT_EQ(trip.Land(), Vec2{}) << "a place stays under the finger that taps it";
    else
      EXPECT_LT(trip.Land().x, -0.2f);
    if (touched) trip.Release();
  }
}

TEST(MapPan, PansOnlyForPressesOnTheMap) {
  Touched trip;
  trip.Press({100, 900});  // the button
  trip.PullTo({500, 300});
  trip.Release();
  EXPECT_EQ(trip.Land(), Vec2{});

  trip.Press({500, 200});
  trip.PullTo({500, 300});
  EXPECT_NEAR(trip.Land().y, 1, 1e-4);
  trip.map.SetMapPaused(true);
  trip.PullTo({500, 400});
  trip.map.SetMapPaused(false);
  // The pause ended the drag: the finger is still down but can't resume it, so y stays at 1.
  trip.PullTo({500, 500});
  trip.Release();
  EXPECT_NEAR(trip.Land().y, 1, 1e-4);
  trip.map.FocusOnCurrentNode();
  EXPECT_NEAR(trip.Land().y, 0, 1e-4);
}

}  // namespace
