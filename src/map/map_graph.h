#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "map/map_definition.h"

using MapPath = std::vector<std::string>;  // start and target included; empty: no way

// The places of a run and the ways between them. Lists keep the order in which they were drawn.
class MapGraph {
 public:
  // The first node with an id counts; ways to nodes that don't exist are left out.
  void BuildDataGraph(const MapDefinitionSO& definition);
  // One start and one way out a run.
  void SelectRuntimeSpecialNodes(const MapDefinitionSO& definition);
  const std::string& StartNodeId() const { return startNodeId_; }
  const std::string& EvacNodeId() const { return evacNodeId_; }  // may be empty

  const std::vector<const MapNodeData*>& Nodes() const { return nodes_; }
  const MapNodeData* Find(std::string_view nodeId) const;
  bool Contains(std::string_view nodeId) const { return Find(nodeId) != nullptr; }
  const std::vector<std::string>& Neighbors(std::string_view nodeId) const;
  bool IsDirectNeighbor(std::string_view fromNodeId, std::string_view toNodeId) const;

  // Each way once, whichever direction was drawn first.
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

  // With the fewest ways; the one drawn first among equals.
  MapPath FindPath(std::string_view startNodeId, std::string_view targetNodeId) const;

 private:
  void TryAddNeighbor(const std::string& fromNodeId, const std::string& toNodeId);
  std::vector<std::string> NodesAmong(const std::vector<std::string>& ids) const;  // each once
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
