/*
 * Keeps the player's knowledge of the map in run_.known and derives each node's visual state from
 * it. Discovery adds hidden nodes to a set that only grows here, while UpdateFogOfWar recomputes
 * what is visible from the current node and adds it to the revealed sets. Call it after the
 * current node, the discoveries or the radius change, since the discovery methods don't recompute
 * visibility.
 */
#include "map/map_fog.h"

#include <deque>

#include "items/exploration_bonuses.h"

void MapFog::DiscoverStartNodes() {
  for (const MapNodeData* node : run_.graph.Nodes())
    if (node->startDiscovered && run_.graph.IsHiddenNode(node->nodeId))
      run_.known.discoveredHiddenNodeIds.insert(node->nodeId);
}

// Neighbours follow edge direction, so a one-way edge discovers only the node it leads to.
void MapFog::DiscoverAdjacentHiddenNodes(std::string_view centerNodeId) {
  for (const std::string& neighbor : run_.graph.Neighbors(centerNodeId))
    if (run_.graph.IsHiddenNode(neighbor)) run_.known.discoveredHiddenNodeIds.insert(neighbor);
}

void MapFog::UpdateFogOfWar() {
  MapKnowledge& known = run_.known;
  known.currentlyVisibleNodeIds.clear();
  known.currentlyVisibleEdgeKeys.clear();
  // Without a valid current node nothing is visible, but what was revealed earlier stays revealed.
  if (!run_.graph.Contains(run_.currentNodeId)) return;

  const int radius = GetEffectiveFogRevealRadius();
  known.currentlyVisibleNodeIds.insert(run_.currentNodeId);
  // A breadth-first search, so each node is queued at its shortest distance. The views point into
  // the run and its graph, which must not change during the loop.
  std::deque<std::pair<std::string_view, int>> waiting{{run_.currentNodeId, 0}};
  while (!waiting.empty()) {
    const auto [nodeId, depth] = waiting.front();
    waiting.pop_front();
    // A node at the radius is visible but not expanded: on a chain A-B-C with radius 1, standing
    // on A shows B but not C.
    if (depth == radius) continue;
    // The insert doubles as the visited check. An undiscovered hidden node isn't stopped here: it
    // enters the set and lets visibility pass through.
    for (const std::string& neighbor : run_.graph.Neighbors(nodeId))
      if (!IsUndiscoveredBoss(neighbor) && known.currentlyVisibleNodeIds.insert(neighbor).second)
        waiting.emplace_back(neighbor, depth + 1);
  }

  known.revealedNodeIds.insert(known.currentlyVisibleNodeIds.begin(), known.currentlyVisibleNodeIds.end());
  // An edge needs only both ends visible, even if the search didn't travel along it.
  for (const MapGraph::Edge& edge : run_.graph.Edges())
    if (known.currentlyVisibleNodeIds.contains(edge.from) && known.currentlyVisibleNodeIds.contains(edge.to))
      known.currentlyVisibleEdgeKeys.insert(edge.key);
  known.revealedEdgeKeys.insert(known.currentlyVisibleEdgeKeys.begin(), known.currentlyVisibleEdgeKeys.end());
}

bool MapFog::IsUndiscoveredBoss(std::string_view nodeId) const {
  return run_.graph.GetRuntimeNodeType(nodeId) == MapNodeType::Boss &&
         !run_.known.discoveredHiddenNodeIds.contains(nodeId);
}

// A negative setting counts as 0 before bonuses, so -2 with a bonus of 1 gives 1. The outer clamp
// matters because the search stops on depth == radius, which a negative radius would never meet.
int MapFog::GetEffectiveFogRevealRadius() const {
  return std::max(std::max(settings_.fogRevealRadius, 0) +
                      IExplorationBonuses::Get().mapNodeRevealRadiusBonus +
                      run_.modifiers.runtimeSearchRevealRadiusBonus,
                  0);
}

// The first match wins, so an undiscovered node stays hidden even when it is the current one, and
// a visited neighbour shows as Visited, not Reachable. The visibility sets play no part.
MapNodeVisualState MapFog::CalculateNodeVisualState(std::string_view nodeId) const {
  const MapKnowledge& known = run_.known;
  if (run_.graph.RequiresNodeDiscovery(nodeId) && !known.discoveredHiddenNodeIds.contains(nodeId))
    return MapNodeVisualState::HiddenUndiscovered;
  if (nodeId == run_.currentNodeId) return MapNodeVisualState::Current;
  if (known.clearedNodeIds.contains(nodeId)) return MapNodeVisualState::Cleared;
  if (known.visitedNodeIds.contains(nodeId)) return MapNodeVisualState::Visited;
  if (run_.graph.IsDirectNeighbor(run_.currentNodeId, nodeId)) return MapNodeVisualState::Reachable;
  return MapNodeVisualState::Locked;
}
