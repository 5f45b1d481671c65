/*
 * Checks how the party walks: route, timing, pauses, redirection, and what may refuse or end a
 * move. A test opens a map, asks for a target and passes time, then compares the entered nodes
 * that Walker collects in order. Neighbouring nodes lie 2 units apart and the party covers 4 units
 * per second, so an edge takes half a second.
 */
#include <gtest/gtest.h>

#include "items/exploration_bonuses.h"
#include "map/expedition.h"

namespace {

struct Walker : Expedition {
  using Expedition::Expedition;
  std::string visited;
  // Declared after visited, so the subscription ends before the string it writes to is destroyed.
  Subscription entered = map.OnNodeEntered.Subscribe([this](const std::string& id) { visited += id; });
};

TEST(MapWalk, MovesNodeByNodeThenShowsActions) {
  Walker trip("a-b b-c c-d");
  ASSERT_TRUE(trip.map.OpenMap("park"));
  ASSERT_TRUE(trip.map.TryMoveToNode("c"));
  EXPECT_TRUE(trip.map.IsMoving());
  EXPECT_FALSE(trip.bar.buttonsVisible);
  trip.Pass(0.25f);
  // The current node changes on arrival, not halfway along the edge.
  EXPECT_EQ(trip.map.CurrentNodeId(), "a");
  EXPECT_NEAR(trip.PartyX(), 1, 0.1f);
  trip.Pass(1);
  EXPECT_EQ(trip.visited, "bc");
  EXPECT_EQ(trip.PartyX(), 4);
  EXPECT_FALSE(trip.map.IsMoving());
  EXPECT_TRUE(trip.bar.buttonsVisible);
  EXPECT_EQ(trip.map.run.known.traversedEdgeKeys, (NodeIdSet{"a->b", "b->c"}));
  // Entering c reveals its neighbour d, though the party never goes there.
  EXPECT_TRUE(trip.map.run.known.revealedNodeIds.contains("d"));
}

TEST(MapWalk, RefusesUnreachableTargets) {
  // The first edge is one-way, so there is no route back from b to a.
  Walker trip("a>b b-c");
  EXPECT_FALSE(trip.map.TryMoveToNode("b"));  // nothing is open yet
  ASSERT_TRUE(trip.map.OpenMap("park"));
  ASSERT_TRUE(trip.map.TryMoveToNode("b"));
  trip.Pass(1);
  for (const char* target : {"a", "nowhere", ""}) EXPECT_FALSE(trip.map.TryMoveToNode(target)) << target;

  trip.bar.shown = false;
  // Moving to the current node succeeds without a walk and brings the action bar back.
  EXPECT_TRUE(trip.map.TryMoveToNode("b"));
  EXPECT_TRUE(trip.bar.shown);
  EXPECT_FALSE(trip.map.IsMoving());

  trip.map.SetNodeInputBlocked(true);
  EXPECT_FALSE(trip.map.TryMoveToNode("c"));
  // Input is open again, so the refusal below comes from the gate alone.
  trip.map.SetNodeInputBlocked(false);

  struct Gate : IMapMoveGate {
    Gate() { Provide(); }
    bool CanMoveToTutorialMapNode(std::string_view map, std::string_view current,
                                  std::string_view target) const override {
      return !(map == "park" && current == "b" && target == "c");
    }
  } gate;
  EXPECT_FALSE(trip.map.TryMoveToNode("c"));
}

TEST(MapWalk, RedirectTakesEffectAtTheNextNode) {
  struct {
    const char* name;
    std::string target;
    std::string visited;
  } cases[] = {
      {"elsewhere", "e", "be"},
      {"back to the start", "a", "ba"},
      {"the place ahead", "b", "bcb"},  // passes b, then turns round at c
  };
  for (const auto& c : cases) {
    Walker trip("a-b b-c c-d b-e");
    ASSERT_TRUE(trip.map.OpenMap("park"));
    trip.map.TryMoveToNode("d");
    // The party is halfway to b. It can't turn on an edge, so every new route goes through b
    // first.
    trip.Pass(0.25f);
    EXPECT_TRUE(trip.map.TryMoveToNode(c.target)) << c.name;
    trip.Pass(6);
    EXPECT_EQ(trip.visited, c.visited) << c.name;
    EXPECT_FALSE(trip.map.IsMoving());
  }
}

TEST(MapWalk, StopsAtNodesAndWhilePaused) {
  Walker trip("a-b b-c");
  trip.map.settings.nodeStopDuration = 0.5f;
  ASSERT_TRUE(trip.map.OpenMap("park"));
  trip.map.TryMoveToNode("c");
  trip.Pass(0.25f);
  trip.map.SetMapPaused(true);
  const float where = trip.PartyX();
  trip.Pass(2);
  EXPECT_EQ(trip.PartyX(), where);
  trip.map.SetMapPaused(false);
  // Half of this time finishes the edge and the other half uses up 0.25 s of the stop at b.
  trip.Pass(0.5f);
  EXPECT_EQ(trip.visited, "b");
  trip.map.SetMapPaused(true);
  trip.Pass(2);
  trip.map.SetMapPaused(false);
  // The stop has now lasted 0.35 s of 0.5 s. Had it run on during the pause, the party would
  // already have left b.
  trip.Pass(0.1f);
  EXPECT_EQ(trip.PartyX(), 2);
  trip.Pass(1.5f);
  EXPECT_EQ(trip.visited, "bc");
}

TEST(MapWalk, EndsWhereAnAmbushBegins) {
  Walker trip("a-b b-c");
  PlaceOf(trip.land, "b").forceEnemyAmbushOnEnter = true;
  ASSERT_TRUE(trip.map.OpenMap("park"));
  auto encounter = std::make_shared<MapNodeEncounterRuntime>();
  encounter->encounterId = "e1";
  encounter->nodeId = "b";
  encounter->enemies.resize(1);
  trip.map.encounters.Add(encounter);
  std::string attacker;
  Subscription ambushed =
      trip.map.OnEnemyAmbushTriggered.Subscribe([&](const std::string& id) { attacker = id; });

  trip.map.TryMoveToNode("c");
  trip.Pass(3);
  EXPECT_EQ(attacker, "e1");
  EXPECT_EQ(trip.visited, "b");
  EXPECT_FALSE(trip.map.IsMoving());
  EXPECT_FALSE(trip.bar.shown);
  // The block stays for whoever handles the ambush to lift.
  EXPECT_TRUE(trip.map.IsNodeInputBlocked());

  // Without an ambush listener, input is unblocked again.
  ambushed = {};
  // The first ambush left input blocked, which would refuse the move. The party then leaves b and
  // returns, because an ambush starts on entering.
  trip.map.SetNodeInputBlocked(false);
  trip.map.TryMoveToNode("a");
  trip.Pass(1);
  trip.map.TryMoveToNode("b");
  trip.Pass(1);
  EXPECT_FALSE(trip.map.IsNodeInputBlocked());
  EXPECT_TRUE(trip.bar.shown);
}

TEST(MapWalk, AListenerMayOpenAnotherMapDuringAMove) {
  Walker trip("a-b b-c");
  ASSERT_TRUE(trip.map.OpenMap("park"));
  Subscription restless = trip.map.OnNodeEntered.Subscribe([&](const std::string& id) {
    // Walker subscribed first, so visited already holds this node. The second arrival makes its
    // size 2, which ends the restarts.
    if (id != "b" || trip.visited.size() > 1) return;
    trip.map.OpenMap("park");
    trip.map.TryMoveToNode("b");
  });
  trip.map.TryMoveToNode("c");
  // The party reaches b after 0.5 s, is put back at a, and is 0.1 s into the new walk. The old
  // route to c must not go on.
  trip.Pass(0.6f);
  EXPECT_EQ(trip.map.CurrentNodeId(), "a");
  EXPECT_TRUE(trip.map.IsMoving());
  trip.Pass(2);
  EXPECT_EQ(trip.visited, "bb");
  EXPECT_EQ(trip.map.CurrentNodeId(), "b");
}

TEST(MapWalk, CollectionBonusRaisesTheSpeed) {
  struct Collection : IExplorationBonuses {
    Collection() { Provide(); }
    const ExplorationBonuses& Values() const override { return values; }
    ExplorationBonuses values;
  } collection;
  Expedition trip("a-b");
  // The bonus is a fraction: 4 * 1.5 = 6. At -2 the result would be negative, so the speed stops
  // at 0.
  collection.values.mapMoveSpeedPercent = 0.5f;
  EXPECT_EQ(trip.map.walk.GetEffectiveTeamMoveSpeed(), 6);
  collection.values.mapMoveSpeedPercent = -2;
  EXPECT_EQ(trip.map.walk.GetEffectiveTeamMoveSpeed(), 0);
}

}  // namespace
