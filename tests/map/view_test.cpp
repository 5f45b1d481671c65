/*
 * Checks what the map shows: node pictures and tints, lines between nodes, clouds and the
 * background. The node tests set up a single view by hand, while the map tests open a small land
 * through Expedition and let time pass. Land and view settings are filled in before OpenMap, which
 * builds the picture from them.
 */
#include <gtest/gtest.h>

#include "map/expedition.h"

namespace {

using Type = MapNodeType;
using Room = MapSearchRoomType;

MapNodeView& AddView(SceneObject& parent) {
  SceneObject& place = parent.AddChild("Place");
  place.Add<Sprite>({.picture = "own"});
  place.Add<ClickArea>();
  auto& view = place.Add<MapNodeView>();
  // Only these three pictures are set, so the other node and room types show what happens without
  // one.
  view.look.normalNode = "normal";
  view.look.evacNode = "evac";
  view.look.oreRoom = "ore";
  return view;
}

TEST(MapNodeView, IconFollowsNodeAndRoomType) {
  const struct {
    Type type;
    Room room;
    // The node type decides first: an evac node ignores its ore room. A room picture replaces only
    // that of a normal node, types without a picture use the normal one, and a hidden node keeps
    // the sprite's own.
    const char* sign;
  } cases[] = {{Type::Normal, Room::None, "normal"},   {Type::Normal, Room::Ore, "ore"},
               {Type::Normal, Room::Armory, "normal"}, {Type::Evac, Room::Ore, "evac"},
               {Type::Boss, Room::Ore, "normal"},      {Type::Hidden, Room::None, "own"}};
  Scene scene;
  for (const auto& [type, room, sign] : cases) {
    MapNodeView& view = AddView(scene.Root());
    view.Setup({"a", {1, 2}}, type, room, {});
    EXPECT_EQ(view.Get<Sprite>().Look().picture, Picture(sign)) << int(type) << " " << int(room);
    EXPECT_EQ(view.Object().WorldPosition(), (Vec2{1, 2}));
  }
}

TEST(MapNodeView, IsTappableOnlyOnceRevealed) {
  Scene scene;
  MapNodeView& view = AddView(scene.Root());
  view.Setup({"a", {}}, Type::Normal, Room::None, {});
  const auto look = [&](MapNodeVisualState state, bool isExplored) {
    view.SetVisualState(state, isExplored, 0.25f, true);
    return std::pair{view.Get<Sprite>().Look().tint, view.Get<ClickArea>().Enabled()};
  };
  // Fog wins over the visited state while the node is unexplored. An undiscovered hidden node
  // stays untappable even when explored.
  EXPECT_EQ(look(MapNodeVisualState::Visited, false), std::pair(view.look.unrevealedFogColor, false));
  EXPECT_EQ(look(MapNodeVisualState::HiddenUndiscovered, true),
            std::pair(view.look.hiddenUndiscoveredColor, false));
  EXPECT_EQ(look(MapNodeVisualState::Visited, true), std::pair(view.look.visitedColor, true));
}

TEST(MapView, EdgesFadeInAndChangeColourWhenTraversed) {
  Expedition trip("a-b b-c");
  trip.map.view.fogRevealDuration = 0.5f;
  const auto color = [&](const char* way) { return trip.scene.FindObject(way)->Get<Line>().look.startColor; };
  ASSERT_TRUE(trip.map.OpenMap("park"));
  const MapView& view = trip.map.view;
  EXPECT_EQ(color("Line_a_b"), view.lineLockedColor);
  // Only the neighbours of the start are revealed, so the line beyond b is still in fog.
  EXPECT_EQ(color("Line_b_c"), view.lineUnrevealedFogColor);

  trip.map.TryMoveToNode("b");
  trip.Pass(0.75f);  // a 0.5 s move, then half of the fade
  EXPECT_EQ(trip.map.CurrentNodeId(), "b");
  // The fade starts on arrival, so 0.25 s of its 0.5 s have passed. The tolerance leaves room for
  // the length of a frame.
  EXPECT_NEAR(color("Line_b_c").a, 0.5f, 0.1f);
  trip.Pass(0.5f);
  EXPECT_EQ(color("Line_b_c"), view.lineLockedColor);
  EXPECT_EQ(color("Line_a_b"), view.lineVisitedColor);

  Vec2 place;
  EXPECT_TRUE(trip.map.TryGetNodeWorldPosition("c", place));
  EXPECT_EQ(place, (Vec2{4, 0}));
  EXPECT_FALSE(trip.map.TryGetNodeWorldPosition("gone", place));
  // A failed lookup clears the output instead of leaving the last position in it.
  EXPECT_EQ(place, Vec2{});
}

TEST(MapView, CloudsLeaveTheWalkedRouteClearAndCoverDistantLandWithoutGaps) {
  Expedition trip("a-b b-c c-d d-e");
  trip.land.backgroundCanvasSize = {24, 30};
  // These positions stretch a-b to 8 units, so a cloud over d could reach the line although d
  // isn't near either end.
  PlaceOf(trip.land, "b").position = {8, 0};
  PlaceOf(trip.land, "c").position = {8, -3};
  PlaceOf(trip.land, "d").position = {4, 1};  // unrevealed, beside the middle of the long edge a-b
  PlaceOf(trip.land, "e").position = {0, 10};
  ASSERT_TRUE(trip.map.OpenMap("park"));
  const MapClouds& clouds = trip.scene.FindObject("Clouds")->Get<MapClouds>();
  EXPECT_TRUE(clouds.Covers({4, 1}));

  ASSERT_TRUE(trip.map.TryMoveToNode("b"));
  // The walk takes 2 s at 4 units per second, and the last second lets the clouds clear.
  trip.Pass(3);
  for (float x = 0; x <= 8; x += 0.5f) EXPECT_FALSE(clouds.Covers({x, 0})) << x;
  // The fine grid finds narrow gaps between clouds, and the assertion stops at the first one.
  for (float y = 11; y <= 15; y += 0.125f)
    for (float x = -5; x <= 5; x += 0.125f) ASSERT_TRUE(clouds.Covers({x, y})) << x << ", " << y;
}

TEST(MapView, TheBackgroundFillsItsCanvas) {
  Expedition trip("a");
  SceneObject& ground = trip.content.AddChild("Ground");
  trip.map.view.backgroundRoot = ground;
  // Reference and overlay share one picture, giving the two children counted below.
  trip.land.backgroundReferenceSprite = trip.land.backgroundOverlaySprites.emplace_back("nodes/node-normal");
  trip.land.backgroundOffset = {3, 4};
  trip.land.backgroundCanvasSize = {-20, 12};
  // Each call opens the map again, so a count that stays at two also shows that the old sprites
  // were replaced.
  const auto size = [&] {
    EXPECT_TRUE(trip.map.OpenMap("park"));
    EXPECT_EQ(ground.ChildCount(), 2);
    return ground.Child(1).Get<Sprite>().LocalSize();
  };
  // The sign of a canvas side is dropped. A side of zero makes the whole canvas size unusable.
  EXPECT_EQ(size(), (Vec2{20, 12}));
  trip.land.backgroundCanvasSize.y = 0;
  EXPECT_EQ(size(), (Vec2{1.28f, 1.28f}));  // the picture's own size
  EXPECT_EQ(ground.LocalPosition(), (Vec2{3, 4}));
}

}  // namespace
