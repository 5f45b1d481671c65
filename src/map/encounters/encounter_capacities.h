#pragma once
#include <string>
#include <vector>

#include "map/map_action_rule.h"
#include "map/map_graph.h"

// The number of squads each node can still take: rolled per node, then raised to meet the rule's minimums.
class EncounterCapacities {
 public:
  EncounterCapacities(const MapGraph& graph, const MapActionRuleSO& rule);

  // Picks the next squad's node, preferring empty nodes until the rule's minimum node count is met. Returns
  // an empty id when all nodes are full.
  std::string TakeNode();
  int Total() const;
  static int GetTotalQuotaCount(const MapActionRuleSO& rule);

 private:
  struct Node {
    std::string nodeId;
    int capacity = 0;
    bool taken = false;
  };
  using NodeList = std::vector<Node*>;

  void ApplyGlobalMinimums(const MapActionRuleSO& rule);
  void OpenClosedNodes();  // raises zero capacities to 1 until requiredNodes_ can take a squad
  void RaiseTotal(int requiredSquads, int maxPerNode);
  template <class Condition>
  NodeList NodesWhere(Condition holds);

  std::vector<Node> nodes_;
  int requiredNodes_ = 0;
};
