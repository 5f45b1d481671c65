/*
 * Tests the map graph on small lands written as text, then uses it to check the game's own maps. A
 * graph is first built from a land, which drops entries it can't use; a second step picks the
 * start and evacuation nodes among those that were built. The last two tests load the real content
 * first and go through every land and profile.
 */
#include <gtest/gtest.h>

#include <set>

#include "map/lands.h"
#include "map/map_profile.h"
#include "support/content.h"

namespace {

using Ids = std::vector<std::string>;

// Unlike RunOn, this doesn't select a start or evacuation node. Lookups and paths don't need them,
// and the selection test does that step itself.
MapGraph GraphOf(const MapDefinitionSO& land) {
  MapGraph graph;
  graph.BuildDataGraph(land);
  return graph;
}

TEST(MapGraph, SkipsDuplicateNodesAndDanglingEdges) {
  MapDefinitionSO land = Land("b-a a-c c>d");
  // The first a wins, so its type stays Normal and its place in the list is unchanged.
  land.nodes.emplace_back("a", Vec2{50, 50}, MapNodeType::Boss);
  // b-a already joins these two, so the reversed copy must add neither a neighbour nor an edge.
  // With the edge to nowhere dropped as well, three edges remain.
  land.edges.emplace_back("a", "b");
  land.edges.emplace_back("a", "nowhere");
  const MapGraph graph = GraphOf(land);

  EXPECT_EQ(graph.Nodes().size(), 4u);
  EXPECT_EQ(graph.Find("a")->nodeType, MapNodeType::Normal);
  EXPECT_EQ(graph.Find("A"), nullptr);
  EXPECT_EQ(graph.Neighbors("a"), (Ids{"b", "c"}));
  EXPECT_EQ(graph.Neighbors("d"), Ids{});
  EXPECT_TRUE(graph.IsDirectNeighbor("c", "d"));
  EXPECT_FALSE(graph.IsDirectNeighbor("d", "c"));

  // An edge key ignores direction and orders ids as text, not as numbers.
  ASSERT_EQ(graph.Edges().size(), 3u);
  // The edge keeps the direction it was written in, although its key puts a first.
  EXPECT_EQ(graph.Edges()[0].from, "b");
  EXPECT_EQ(graph.Edges()[0].key, "a->b");
  EXPECT_EQ(MapGraph::BuildEdgeKey("n2", "n10"), "n10->n2");
}

TEST(MapGraph, SelectsStartAndEvacAmongExistingNodes) {
  // Unknown and blank candidates are ignored. In the first row valid candidates win over the
  // land's own start a; in the second none is valid, so c is used; in the third c's counterpart
  // doesn't exist either, and the first node is taken. Without a valid exit candidate, the nodes
  // of type Evac are drawn from.
  struct {
    const char* name;
    Ids starts;
    std::string startNodeId;
    Ids exits;
    std::set<std::string> start, evac;
  } cases[] = {
      {"candidates", {"b", "gone", "c", " "}, "a", {"d"}, {"b", "c"}, {"d"}},
      {"the land's own start", {"gone"}, "c", {"gone"}, {"c"}, {"d", "e"}},
      {"the first place", {}, "gone", {}, {"a"}, {"d", "e"}},
  };
  for (const auto& c : cases) {
    MapDefinitionSO land = Land("a-b b-c c-d d-e");
    PlaceOf(land, "d").nodeType = PlaceOf(land, "e").nodeType = MapNodeType::Evac;
    land.startNodeCandidates = c.starts;
    land.startNodeId = c.startNodeId;
    land.evacNodeCandidates = c.exits;
    std::set<std::string> starts, exits;
    // The choice is random, so it is repeated until each possible result should have come up. With
    // two equally likely nodes, the chance of missing one in 60 draws is 2 / 2^60.
    for (int i = 0; i < 60; ++i) {
      MapGraph graph = GraphOf(land);
      graph.SelectRuntimeSpecialNodes(land);
      starts.insert(graph.StartNodeId());
      exits.insert(graph.EvacNodeId());
    }
    EXPECT_EQ(starts, c.start) << c.name;
    EXPECT_EQ(exits, c.evac) << c.name;
  }
}

TEST(MapGraph, OnlyTheSelectedNodeIsEvac) {
  MapDefinitionSO land = Land("a-b b-c c-d d-e");
  PlaceOf(land, "b").nodeType = MapNodeType::Evac;
  PlaceOf(land, "c").nodeType = MapNodeType::Hidden;
  PlaceOf(land, "d").nodeType = MapNodeType::Boss;
  land.evacNodeCandidates = {"e"};
  const MapRun run = RunOn(land);
  // b was declared Evac but not selected, so it counts as Normal at run time, while the selected e
  // turns from Normal into Evac. Hidden and Boss are kept.
  const MapNodeType expected[] = {MapNodeType::Normal, MapNodeType::Normal, MapNodeType::Hidden,
                                  MapNodeType::Boss, MapNodeType::Evac};
  for (size_t i = 0; i < 5; ++i)
    EXPECT_EQ(run.graph.GetRuntimeNodeType(land.nodes[i].nodeId), expected[i]) << land.nodes[i].nodeId;
  EXPECT_TRUE(run.graph.RequiresNodeDiscovery("d"));
  EXPECT_FALSE(run.graph.RequiresNodeDiscovery("e"));

  // With neither candidates nor an Evac node the exit id is empty, and the run can still be built.
  const MapDefinitionSO closed = Land("a-b");
  EXPECT_EQ(RunOn(closed).graph.EvacNodeId(), "");
}

TEST(MapGraph, FindsTheShortestPathPreferringEarlierEdges) {
  // Two equal paths from a to d, a longer one through e; f has no outgoing edge.
  const MapDefinitionSO land = Land("a-c a-b b-d c-d a-e e-g g-d d>f");
  const MapGraph graph = GraphOf(land);
  EXPECT_EQ(graph.FindPath("a", "d"), (Ids{"a", "c", "d"}));
  // The way back differs because b-d is listed before c-d, whereas from a the edge to c comes
  // first.
  EXPECT_EQ(graph.FindPath("d", "a"), (Ids{"d", "b", "a"}));
  EXPECT_EQ(graph.FindPath("a", "f"), (Ids{"a", "c", "d", "f"}));
  EXPECT_EQ(graph.FindPath("b", "b"), (Ids{"b"}));
  // An unreachable, an unknown and an empty target all give an empty path, while a path from a
  // node to itself holds that one node.
  for (const char* target : {"a", "nowhere", ""}) EXPECT_EQ(graph.FindPath("f", target), Ids{}) << target;
}

// For every start and evacuation node, evacuation stays reachable from wherever the party can go, and no path
// crosses a boss node.
TEST(Lands, EvacuationIsAlwaysReachable) {
  LoadContent();
  const auto lands = Definitions::All<MapDefinitionSO>();
  // The loops below would pass on an empty list, so the count guards against content that didn't
  // load. It has to be updated when a land is added.
  EXPECT_EQ(lands.size(), 14u);
  for (const MapDefinitionSO* land : lands) {
    const MapGraph graph = GraphOf(*land);
    EXPECT_FALSE(land->evacNodeCandidates.empty()) << land->name;
    EXPECT_FALSE(land->startNodeCandidates.empty()) << land->name;
    for (const Ids* special : {&land->startNodeCandidates, &land->evacNodeCandidates})
      for (const std::string& id : *special) EXPECT_TRUE(graph.Contains(id)) << land->name << " " << id;
    for (const std::string& start : land->startNodeCandidates)
      for (const MapNodeData* node : graph.Nodes()) {
        const MapPath path = graph.FindPath(start, node->nodeId);
        EXPECT_FALSE(path.empty()) << land->name << ": no path from " << start << " to " << node->nodeId;
        // A boss may be the destination but not a step on the way, since the party would have to
        // get past it.
        for (const std::string& id : path)
          EXPECT_TRUE(id == node->nodeId || graph.GetRuntimeNodeType(id) != MapNodeType::Boss)
              << land->name << ": the path to " << node->nodeId << " leads through " << id;
        // Checked from every node, because a one-way edge can lead somewhere without a way out.
        for (const std::string& evac : land->evacNodeCandidates)
          EXPECT_FALSE(graph.FindPath(node->nodeId, evac).empty())
              << land->name << ": no path from " << node->nodeId << " to " << evac;
      }
  }
}

TEST(Lands, EveryDifficultyHasItsOwnProfile) {
  LoadContent();
  std::set<std::string> mapIds;
  for (const MapProfile* profile : Definitions::All<MapProfile>()) {
    // insert reports false for an id already in the set, so two profiles sharing a mapId fail
    // here.
    EXPECT_TRUE(mapIds.insert(profile->mapId).second) << profile->mapId;
    EXPECT_TRUE(profile->mapDefinition) << profile->mapId;
    // Works both ways: 6city8 must allow the party of eight, and no other profile may.
    EXPECT_EQ(profile->mapDefinition->enableEightCharacterParty, profile->mapId == "6city8");
  }
  std::set<std::string> listed;
  for (const MapButtonEntry* entry : Definitions::All<MapButtonEntry>())
    for (const MapDifficultyInfo& difficulty : entry->difficulties) listed.insert(difficulty.mapId);
  // Equal sets mean that no profile lacks a button and no button names a map without a profile.
  EXPECT_EQ(listed, mapIds);
}

}  // namespace
