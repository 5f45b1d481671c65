#include "map/map_graph.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

void MapGraph::BuildDataGraph(const MapDefinitionSO& definition) { Unwritten("MapGraph::BuildDataGraph"); }
void MapGraph::SelectRuntimeSpecialNodes(const MapDefinitionSO& definition) {
  Unwritten("MapGraph::SelectRuntimeSpecialNodes");
}
const MapNodeData* MapGraph::Find(std::string_view nodeId) const { Unwritten("MapGraph::Find"); }
const std::vector<std::string>& MapGraph::Neighbors(std::string_view nodeId) const {
  Unwritten("MapGraph::Neighbors");
}
bool MapGraph::IsDirectNeighbor(std::string_view fromNodeId, std::string_view toNodeId) const {
  Unwritten("MapGraph::IsDirectNeighbor");
}
std::string MapGraph::BuildEdgeKey(std::string_view fromNodeId, std::string_view toNodeId) {
  Unwritten("MapGraph::BuildEdgeKey");
}
MapNodeType MapGraph::GetRuntimeNodeType(std::string_view nodeId) const {
  Unwritten("MapGraph::GetRuntimeNodeType");
}
bool MapGraph::RequiresNodeDiscovery(std::string_view nodeId) const {
  Unwritten("MapGraph::RequiresNodeDiscovery");
}
MapPath MapGraph::FindPath(std::string_view startNodeId, std::string_view targetNodeId) const {
  Unwritten("MapGraph::FindPath");
}
void MapGraph::TryAddNeighbor(const std::string& fromNodeId, const std::string& toNodeId) {
  Unwritten("MapGraph::TryAddNeighbor");
}
std::vector<std::string> MapGraph::CollectStartNodeCandidates(const MapDefinitionSO& definition) const {
  Unwritten("MapGraph::CollectStartNodeCandidates");
}
std::vector<std::string> MapGraph::CollectEvacNodeCandidates(const MapDefinitionSO& definition) const {
  Unwritten("MapGraph::CollectEvacNodeCandidates");
}
