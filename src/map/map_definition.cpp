/*
 * Normalises the ids of nodes and edges, assembles layouts in code and checks loaded ones. The
 * constructors look at a single record; relations between records are examined in OnLoaded, which
 * only reports and changes nothing. CreateRuntime doesn't run that check, but MapGraph skips
 * repeated ids and edges with unknown ends when it builds.
 */
#include "map/map_definition.h"

#include <algorithm>

#include "engine/core/text.h"

// Two nodes with blank ids both become node_0, and MapGraph then keeps only the first.
MapNodeData::MapNodeData(std::string_view nodeId, Vec2 position, MapNodeType type, bool startDiscovered,
                         bool forceEnemyAmbushOnEnter, MapNodeActionList actions)
    : nodeId(TrimOr(nodeId, "node_0")),
      position(position),
      nodeType(type),
      startDiscovered(startDiscovered),
      forceEnemyAmbushOnEnter(forceEnemyAmbushOnEnter),
      actions(std::move(actions)) {}

// The two defaults differ, so an edge with both ends blank joins node_0 to node_1 rather than
// looping.
MapEdgeData::MapEdgeData(std::string_view fromNodeId, std::string_view toNodeId, bool bidirectional)
    : fromNodeId(TrimOr(fromNodeId, "node_0")),
      toNodeId(TrimOr(toNodeId, "node_1")),
      bidirectional(bidirectional) {}

std::unique_ptr<MapDefinitionSO> MapDefinitionSO::CreateRuntime(std::string_view startNodeId,
                                                                std::vector<MapNodeData> nodes,
                                                                std::vector<MapEdgeData> edges,
                                                                Picture background, Vec2 backgroundCanvasSize,
                                                                Vec2 backgroundOffset) {
  auto made = std::make_unique<MapDefinitionSO>();
  made->startNodeId = TrimOr(startNodeId, "node_0");
  // A single candidate makes the start fixed instead of random, provided it is one of the nodes.
  made->startNodeCandidates = {made->startNodeId};
  made->backgroundReferenceSprite = std::move(background);
  made->backgroundCanvasSize = backgroundCanvasSize;
  made->backgroundOffset = backgroundOffset;
  made->nodes = std::move(nodes);
  made->edges = std::move(edges);
  return made;
}

void MapDefinitionSO::OnLoaded(const std::function<void(std::string complaint)>& complain) {
  // Edge ends must match exactly, including case, unlike the duplicate check below.
  const auto isNode = [&](const std::string& id) {
    return std::ranges::any_of(nodes, [&](const MapNodeData& node) { return node.nodeId == id; });
  };
  // Comparing only with earlier nodes reports each pair once; three nodes with one id give three
  // complaints.
  for (size_t i = 0; i < nodes.size(); ++i)
    for (size_t j = 0; j < i; ++j)
      if (EqualsIgnoreCase(nodes[i].nodeId, nodes[j].nodeId))
        complain("two nodes share the id " + nodes[i].nodeId);
  for (const MapEdgeData& edge : edges)
    for (const std::string& end : {edge.fromNodeId, edge.toNodeId})
      if (!isNode(end)) complain("an edge leads to " + end + ", which is no node");
}
