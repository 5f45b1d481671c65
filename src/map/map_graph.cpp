/*
 * Indexes a definition's nodes and edges for lookup, neighbour queries and path finding, and picks
 * the start and evacuation nodes of a run. BuildDataGraph must come first: it resets everything,
 * including earlier picks, and the candidates are filtered against its index. The graph keeps
 * pointers to the definition's nodes, so the definition must outlive it with its node list
 * unchanged.
 */
#include "map/map_graph.h"

#include <algorithm>
#include <deque>
#include <set>

#include "engine/core/random.h"
#include "engine/core/text.h"

static bool ListsNode(const std::vector<std::string>& ids, std::string_view id) {
  return std::ranges::find(ids, id) != ids.end();
}

void MapGraph::BuildDataGraph(const MapDefinitionSO& definition) {
  *this = {};
  for (const MapNodeData& node : definition.nodes) {
    // With repeated ids the first node wins; empty ids are dropped.
    if (node.nodeId.empty() || !byId_.try_emplace(node.nodeId, Node{&node, {}}).second) continue;
    nodes_.push_back(&node);
  }

  // Movement and drawing part here: A to B and B to A fill both neighbour lists, but share one key
  // and are drawn once.
  std::set<std::string> drawn;
  for (const MapEdgeData& edge : definition.edges) {
    if (!Contains(edge.fromNodeId) || !Contains(edge.toNodeId)) continue;
    TryAddNeighbor(edge.fromNodeId, edge.toNodeId);
    if (edge.bidirectional) TryAddNeighbor(edge.toNodeId, edge.fromNodeId);
    std::string key = BuildEdgeKey(edge.fromNodeId, edge.toNodeId);
    if (drawn.insert(key).second) edges_.push_back({edge.fromNodeId, edge.toNodeId, std::move(key)});
  }
}

// Both ids must already be indexed, as the lookup result is used unchecked. Appending keeps the
// neighbours in edge order.
void MapGraph::TryAddNeighbor(const std::string& fromNodeId, const std::string& toNodeId) {
  std::vector<std::string>& neighbors = byId_.find(fromNodeId)->second.neighbors;
  if (!ListsNode(neighbors, toNodeId)) neighbors.push_back(toNodeId);
}

void MapGraph::SelectRuntimeSpecialNodes(const MapDefinitionSO& definition) {
  startNodeId_ = Random::Pick(CollectStartNodeCandidates(definition));
  evacNodeId_ = Random::Pick(CollectEvacNodeCandidates(definition));
  // The start falls back to the first kept node; the evacuation node has no such fallback.
  if (startNodeId_.empty() && !nodes_.empty()) startNodeId_ = nodes_.front()->nodeId;
}

// Repeats are dropped, so listing an id twice doesn't give it two entries in the draw.
std::vector<std::string> MapGraph::NodesAmong(const std::vector<std::string>& ids) const {
  std::vector<std::string> found;
  for (const std::string& id : ids)
    if (Contains(id) && !ListsNode(found, id)) found.push_back(id);
  return found;
}

std::vector<std::string> MapGraph::CollectStartNodeCandidates(const MapDefinitionSO& definition) const {
  std::vector<std::string> candidates = NodesAmong(definition.startNodeCandidates);
  return candidates.empty() ? NodesAmong({definition.startNodeId}) : candidates;
}

// Listed candidates replace the Evac nodes entirely and may be of another type.
std::vector<std::string> MapGraph::CollectEvacNodeCandidates(const MapDefinitionSO& definition) const {
  std::vector<std::string> candidates = NodesAmong(definition.evacNodeCandidates);
  if (candidates.empty())
    for (const MapNodeData* node : nodes_)
      if (node->nodeType == MapNodeType::Evac) candidates.push_back(node->nodeId);
  return candidates;
}

const MapNodeData* MapGraph::Find(std::string_view nodeId) const {
  const auto found = byId_.find(nodeId);
  return found == byId_.end() ? nullptr : found->second.data;
}

const std::vector<std::string>& MapGraph::Neighbors(std::string_view nodeId) const {
  // Static, so the returned reference stays valid for an unknown id.
  static const std::vector<std::string> none;
  const auto found = byId_.find(nodeId);
  return found == byId_.end() ? none : found->second.neighbors;
}

bool MapGraph::IsDirectNeighbor(std::string_view fromNodeId, std::string_view toNodeId) const {
  return ListsNode(Neighbors(fromNodeId), toNodeId);
}

// Ordering the ends makes the key independent of direction: (b, a) and (a, b) both give "a->b".
std::string MapGraph::BuildEdgeKey(std::string_view fromNodeId, std::string_view toNodeId) {
  const auto [first, second] = std::minmax(fromNodeId, toNodeId);
  return std::string(first).append("->").append(second);
}

// Hidden and Boss outrank the evacuation pick. An Evac node that wasn't picked counts as Normal,
// and so does an unknown id.
MapNodeType MapGraph::GetRuntimeNodeType(std::string_view nodeId) const {
  const MapNodeData* node = Find(nodeId);
  if (!node) return MapNodeType::Normal;
  if (node->nodeType == MapNodeType::Hidden || node->nodeType == MapNodeType::Boss) return node->nodeType;
  return nodeId == evacNodeId_ ? MapNodeType::Evac : MapNodeType::Normal;
}

bool MapGraph::RequiresNodeDiscovery(std::string_view nodeId) const {
  const MapNodeType type = GetRuntimeNodeType(nodeId);
  return type == MapNodeType::Hidden || type == MapNodeType::Boss;
}

// Breadth-first, so the path has the fewest edges; ties follow neighbour order. It includes both
// ends: a node to itself gives one entry, while an unreachable target gives an empty path.
MapPath MapGraph::FindPath(std::string_view startNodeId, std::string_view targetNodeId) const {
  if (!Contains(startNodeId) || !Contains(targetNodeId)) return {};
  // Each node maps to the one it was reached from. The start's empty predecessor ends the walk
  // back, which works because indexed ids are never empty.
  std::map<std::string_view, std::string_view> cameFrom{{startNodeId, {}}};
  std::deque<std::string_view> waiting{startNodeId};
  while (!waiting.empty()) {
    const std::string_view node = waiting.front();
    waiting.pop_front();
    if (node == targetNodeId) {
      MapPath path;
      // Collected from target to start, C, B, A, then reversed to A, B, C.
      for (std::string_view at = node; !at.empty(); at = cameFrom.at(at)) path.emplace_back(at);
      std::ranges::reverse(path);
      return path;
    }
    for (const std::string& neighbor : Neighbors(node))
      if (cameFrom.try_emplace(neighbor, node).second) waiting.push_back(neighbor);
  }
  return {};
}
