#pragma once
#include <string>
#include <string_view>

#include "engine/core/text.h"
#include "map/map_run.h"

// Builds a test map from one line: "a-b b-c c>d" gives four nodes in a row, the last edge one-way. Nodes are
// placed two units apart, in order of first mention.
inline MapDefinitionSO Land(std::string_view ways) {
  MapDefinitionSO land;
  const auto place = [&land](const std::string& id) {
    for (const MapNodeData& node : land.nodes)
      if (node.nodeId == id) return;
    land.nodes.emplace_back(id, Vec2{2.0f * float(land.nodes.size()), 0});
  };
  for (const std::string& way : Split(ways, ' ')) {
    const size_t middle = way.find_first_of("->");
    const std::string from = way.substr(0, middle);
    place(from);
    if (middle == std::string::npos) continue;  // a node without an edge
    const std::string to = way.substr(middle + 1);
    place(to);
    land.edges.emplace_back(from, to, way[middle] == '-');
  }
  land.startNodeId = land.nodes.front().nodeId;
  return land;
}

inline MapNodeData& PlaceOf(MapDefinitionSO& land, std::string_view id) {
  for (MapNodeData& node : land.nodes)
    if (node.nodeId == id) return node;
  throw std::invalid_argument("no place " + std::string(id));
}

// A run with the party on its start node. The definition must outlive it.
inline MapRun RunOn(const MapDefinitionSO& land, const MapActionRuleSO* rule = nullptr) {
  MapRun run{.mapId = "park", .definition = &land, .rule = rule};
  run.graph.BuildDataGraph(land);
  run.graph.SelectRuntimeSpecialNodes(land);
  run.currentNodeId = run.graph.StartNodeId();
  run.isBuilt = true;
  return run;
}
