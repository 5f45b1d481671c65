/*
 * Checks what MapFog reveals and remembers, with no scene or controller. Each test puts a run on a
 * land written as text, lets MapFog update the run's known sets, and compares those sets or the
 * visual states derived from them. The tests move the party by assigning the run's current node,
 * after which the fog has to be updated again.
 */
#include <gtest/gtest.h>

#include "items/exploration_bonuses.h"
#include "map/lands.h"
#include "map/map_fog.h"

namespace {

struct FogBonuses : IExplorationBonuses {
  FogBonuses() { Provide(); }
  const ExplorationBonuses& Values() const override { return values; }
  ExplorationBonuses values;
};

std::string Listed(const NodeIdSet& ids) { return Join({ids.begin(), ids.end()}, " "); }

TEST(MapFog, VisibilityFollowsEdgesAndStopsAtUndiscoveredBosses) {
  // The hidden node x doesn't block visibility; the boss does until it is discovered.
  MapDefinitionSO land = Land("a-b b-c c-d a-x x-y a-boss boss-z back>a");
  PlaceOf(land, "x").nodeType = MapNodeType::Hidden;
  PlaceOf(land, "boss").nodeType = MapNodeType::Boss;
  // Radius and bonus add up, and a negative sum counts as 0: 1 - 5 shows only a. The radius itself
  // is raised to 0 before the bonus is added, so -3 and 1 give 1 and show a, b and x, where a
  // plain sum of -2 would show a alone. At radius 2 an undiscovered boss hides itself and z behind
  // it.
  struct {
    int radius, bonus;
    bool bossFound;
    const char* seen;
  } cases[] = {
      {0, 0, true, "a"},          {1, 0, false, "a b x"},
      {1, 1, false, "a b c x y"}, {2, 0, true, "a b boss c x y z"},
      {1, -5, true, "a"},         {-3, 1, false, "a b x"},
  };
  for (const auto& c : cases) {
    FogBonuses collection;
    collection.values.mapNodeRevealRadiusBonus = c.bonus;
    MapSettings settings;
    settings.fogRevealRadius = c.radius;
    MapRun run = RunOn(land);
    if (c.bossFound) run.known.discoveredHiddenNodeIds.insert("boss");
    MapFog(run, settings).UpdateFogOfWar();
    EXPECT_EQ(Listed(run.known.currentlyVisibleNodeIds), c.seen) << c.radius << " " << c.bonus;
  }
}

TEST(MapFog, RevealedNodesAndEdgesStayRevealed) {
  const MapDefinitionSO land = Land("a-b b-c c-d");
  const MapSettings settings;
  MapRun run = RunOn(land);
  MapFog fog(run, settings);
  fog.UpdateFogOfWar();
  // The party jumps from a to d, so b is revealed by the first update and c only by the second.
  run.currentNodeId = "d";
  fog.UpdateFogOfWar();
  EXPECT_EQ(Listed(run.known.currentlyVisibleNodeIds), "c d");
  EXPECT_EQ(Listed(run.known.revealedNodeIds), "a b c d");
  // b and c were never visible at the same time.
  EXPECT_EQ(Listed(run.known.revealedEdgeKeys), "a->b c->d");
  EXPECT_EQ(Listed(run.known.currentlyVisibleEdgeKeys), "c->d");
}

TEST(MapFog, VisualStateFollowsExploration) {
  MapDefinitionSO land = Land("a-b a-c a-d a-boss b-known b-far far-unknown");
  for (const char* id : {"known", "unknown"}) PlaceOf(land, id).nodeType = MapNodeType::Hidden;
  PlaceOf(land, "unknown").startDiscovered = false;
  PlaceOf(land, "boss").nodeType = MapNodeType::Boss;
  const MapSettings settings;
  MapRun run = RunOn(land);
  MapFog fog(run, settings);
  fog.DiscoverStartNodes();
  // Sets up overlaps to test precedence: a is visited and cleared but shows as Current, and d is
  // visited but shows as Cleared.
  run.known.visitedNodeIds = {"a", "c", "d"};
  run.known.clearedNodeIds = {"a", "d"};

  using enum MapNodeVisualState;
  const std::pair<const char*, MapNodeVisualState> expected[] = {
      {"a", Current},    {"b", Reachable},
      {"c", Visited},    {"d", Cleared},
      {"far", Locked},   {"boss", HiddenUndiscovered},
      {"known", Locked}, {"unknown", HiddenUndiscovered}};
  for (const auto& [id, state] : expected) EXPECT_EQ(fog.CalculateNodeVisualState(id), state) << id;

  // Adjacency discovers hidden nodes, but not bosses.
  fog.DiscoverAdjacentHiddenNodes("far");
  // The boss is a direct neighbour of a, so this call is the one that could wrongly reveal it.
  fog.DiscoverAdjacentHiddenNodes("a");
  EXPECT_EQ(fog.CalculateNodeVisualState("unknown"), Locked);
  EXPECT_EQ(fog.CalculateNodeVisualState("boss"), HiddenUndiscovered);
}

}  // namespace
