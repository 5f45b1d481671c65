/*
 * Decides how many enemy squads each map node can take and hands out nodes one squad at a time.
 * The constructor rolls a capacity per node, then ApplyGlobalMinimums opens closed nodes and
 * raises the total. TakeNode uses up these capacities.
 */
#include "map/encounters/encounter_capacities.h"

#include <algorithm>

#include "engine/core/random.h"
#include "engine/core/text.h"

EncounterCapacities::EncounterCapacities(const MapGraph& graph, const MapActionRuleSO& rule) {
  for (const MapNodeData* node : graph.Nodes()) {
    if (graph.RequiresNodeDiscovery(node->nodeId)) continue;
    if (node->nodeId == graph.StartNodeId() && !rule.includeStartNodeForEnemyAllocation) continue;
    // The + 1 lets the roll reach the maximum itself.
    nodes_.push_back(
        {node->nodeId, Random::Range(rule.MinEnemySquadPerNode(), rule.MaxEnemySquadPerNode() + 1)});
  }
  // More nodes than exist, or than there are squads to place, cannot be required: a minimum of 5
  // with 3 nodes and 4 squads gives 3. It must be set before ApplyGlobalMinimums, which reads it.
  requiredNodes_ = std::min({rule.MinEnemyNodesPerMap(), int(nodes_.size()), GetTotalQuotaCount(rule)});
  ApplyGlobalMinimums(rule);
}

int EncounterCapacities::GetTotalQuotaCount(const MapActionRuleSO& rule) {
  int count = 0;
  for (const MapEnemySquadQuota& quota : rule.squadQuotas)
    if (!IsBlank(quota.squadId)) count = SaturatingAdd(count, quota.Count());
  return count;
}

int EncounterCapacities::Total() const {
  int total = 0;
  for (const Node& node : nodes_) total = SaturatingAdd(total, node.capacity);
  return total;
}

template <class Condition>
EncounterCapacities::NodeList EncounterCapacities::NodesWhere(Condition holds) {
  NodeList found;
  // The pointers stay valid because nodes_ does not grow after the constructor's loop.
  for (Node& node : nodes_)
    if (holds(node)) found.push_back(&node);
  return found;
}

std::string EncounterCapacities::TakeNode() {
  const auto hasCapacity = [](const Node& node) { return node.capacity > 0; };
  NodeList candidates = NodesWhere(hasCapacity);
  // With 2 required nodes, the first two squads go to different nodes if two have capacity; from
  // the third on, a node may be drawn again.
  if (std::ranges::count_if(nodes_, &Node::taken) < requiredNodes_) {
    NodeList untaken = NodesWhere([&](const Node& node) { return hasCapacity(node) && !node.taken; });
    if (!untaken.empty()) candidates = std::move(untaken);
  }
  if (candidates.empty()) return {};
  Node& node = *Random::Pick(candidates);
  node.taken = true;
  --node.capacity;
  return node.nodeId;
}

void EncounterCapacities::ApplyGlobalMinimums(const MapActionRuleSO& rule) {
  const int maxPerNode = rule.MaxEnemySquadPerNode();
  // A maximum of 0 outranks the minimums; without this return, OpenClosedNodes could still give
  // nodes a squad.
  if (maxPerNode == 0) return;
  OpenClosedNodes();
  const int maxTotal = SaturatingMultiply(int(nodes_.size()), maxPerNode);
  RaiseTotal(std::min({rule.MinEnemySquadsPerMap(), GetTotalQuotaCount(rule), maxTotal}), maxPerNode);
}

void EncounterCapacities::OpenClosedNodes() {
  NodeList closed = NodesWhere([](const Node& node) { return node.capacity == 0; });
  // With 6 nodes, 3 of them closed, and 4 required, 1 is missing. As requiredNodes_ is at most the
  // node count, this never exceeds the number of closed nodes.
  const int missing = requiredNodes_ - int(nodes_.size() - closed.size());
  Random::Shuffle(closed);
  for (int i = 0; i < missing; ++i) closed[size_t(i)]->capacity = 1;
}

void EncounterCapacities::RaiseTotal(int requiredSquads, int maxPerNode) {
  int missing = requiredSquads - Total();
  // Without nodes requiredSquads is at most 0, so this return also keeps the loop below from a
  // modulo by zero.
  if (missing <= 0) return;
  NodeList order = NodesWhere([](const Node&) { return true; });
  Random::Shuffle(order);
  // Nodes with the least capacity come first, and the stable sort keeps the shuffled order among
  // equals. Capacities 0, 1 and 3 with a maximum of 3 and 7 squads required become 2, 2 and 3.
  std::ranges::stable_sort(order, {}, &Node::capacity);
  // Terminates: requiredSquads never exceeds the nodes' combined maximum.
  for (size_t i = 0; missing > 0; i = (i + 1) % order.size())
    if (order[i]->capacity < maxPerNode) {
      ++order[i]->capacity;
      --missing;
    }
}
