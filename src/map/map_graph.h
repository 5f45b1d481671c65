#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "map/map_definition.h"

using MapPath = std::vector<std::string>;  // start and target included; empty: unreachable

// The nodes and edges of a run. Lists keep the definition's order.
class MapGraph {
 public:
  // Keeps the first node of each id; skips edges to unknown nodes.
  void BuildDataGraph(const MapDefinitionSO& definition);
  // Picks the run's start node and evacuation node.
  void SelectRuntimeSpecialNodes(const MapDefinitionSO& definition);
  const std::string& StartNodeId() const { return startNodeId_; }
  const std::string& EvacNodeId() const { return evacNodeId_; }  // may be empty

  const std::vector<const MapNodeData*>& Nodes() const { return nodes_; }
  const MapNodeData* Find(std::string_view nodeId) const;
  bool Contains(std::string_view nodeId) const { return Find(nodeId) != nullptr; }
  const std::vector<std::string>& Neighbors(std::string_view nodeId) const;
  bool IsDirectNeighbor(std::string_view fromNodeId, std::string_view toNodeId) const;

  // One per pair of nodes, in the direction that was defined first.
  struct Edge {
    std::string from, to, key;
  };
  const std::vector<Edge>& Edges() const { return edges_; }
  static std::string BuildEdgeKey(std::string_view fromNodeId, std::string_view toNodeId);

  MapNodeType GetRuntimeNodeType(std::string_view nodeId) const;
  bool IsHiddenNode(std::string_view nodeId) const {
    return GetRuntimeNodeType(nodeId) == MapNodeType::Hidden;
  }
  bool IsEvacNode(std::string_view nodeId) const { return GetRuntimeNodeType(nodeId) == MapNodeType::Evac; }
  bool RequiresNodeDiscovery(std::string_view nodeId) const;

  // The path with the fewest edges; earlier edges win ties.
  MapPath FindPath(std::string_view startNodeId, std::string_view targetNodeId) const;

 private:
  void TryAddNeighbor(const std::string& fromNodeId, const std::string& toNodeId);
  std::vector<std::string> NodesAmong(const std::vector<std::string>& ids) const;  // without duplicates
  std::vector<std::string> CollectStartNodeCandidates(const MapDefinitionSO& definition) const;
  std::vector<std::string> CollectEvacNodeCandidates(const MapDefinitionSO& definition) const;

  struct Node {
    const MapNodeData* data = nullptr;
    std::vector<std::string> neighbors;
  };
  std::vector<const MapNodeData*> nodes_;
  std::map<std::string, Node, std::less<>> byId_;
  std::vector<Edge> edges_;
  std::string startNodeId_, evacNodeId_;
};
