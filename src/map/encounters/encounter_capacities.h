#pragma once
#include <string>
#include <vector>

#include "map/map_action_rule.h"
#include "map/map_graph.h"

// How many squads each node may still take. Drawn a node, then raised until the rule's minimums have room.
class EncounterCapacities {
 public:
  EncounterCapacities(const MapGraph& graph, const MapActionRuleSO& rule);

  // Where the next squad goes: to a node without any as long as there are too few of those. Empty when all
  // are full.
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
  void OpenClosedNodes();  // until enough of them take a squad
  void RaiseTotal(int requiredSquads, int maxPerNode);
  template <class Condition>
  NodeList NodesWhere(Condition holds);

  std::vector<Node> nodes_;
  int requiredNodes_ = 0;
};
