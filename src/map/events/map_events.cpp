/*
 * Spreads a run's random events over its nodes and answers questions about them afterwards.
 * BuildNodeEvents gathers the eligible nodes, rolls how many events to place, draws that many from
 * the weighted pool and stores each through Place in run.eventByNodeId. The other functions read
 * that map through FindPending, so an event marked resolved is no longer offered. Search rooms
 * must already be assigned, because a node with a special room is not eligible.
 */
#include "map/events/map_events.h"

#include <algorithm>

#include "engine/core/random.h"
#include "map/loot/map_search.h"

namespace {

// Reads run.rule without a check, so BuildNodeEvents tests it first. Boss nodes are refused
// whatever the rule says.
bool CanHoldEvent(const MapRun& run, const std::string& nodeId) {
  const MapActionRuleSO& rule = *run.rule;
  const MapNodeType type = run.graph.GetRuntimeNodeType(nodeId);
  return type != MapNodeType::Boss &&
         (nodeId != run.graph.StartNodeId() || rule.includeStartNodeForEventAllocation) &&
         (type != MapNodeType::Evac || rule.includeEvacNodeForEventAllocation) &&
         (type != MapNodeType::Hidden || rule.includeHiddenNodeForEventAllocation) &&
         MapSearch::GetRuntimeSearchRoomType(run, nodeId) == MapSearchRoomType::None;
}

std::vector<std::string> CollectEventCandidateNodeIds(const MapRun& run) {
  std::vector<std::string> nodeIds;
  for (const MapNodeData* node : run.graph.Nodes())
    if (CanHoldEvent(run, node->nodeId)) nodeIds.push_back(node->nodeId);
  return nodeIds;
}

// Returns fewer than `count` when the pool runs out.
std::vector<const MapEventDefinitionSO*> RollMapEventDefinitions(const MapEventPoolSO& pool, int count) {
  std::map<const MapEventPoolEntry*, int> copies;
  // An entry that has used up its copies weighs nothing, so a pool with a single entry limited to
  // 2 copies yields 2 events even when 3 are asked for.
  const auto remainingWeight = [&](const MapEventPoolEntry& entry) {
    return entry.eventDefinition && copies[&entry] < entry.MaxCopiesPerMap() ? entry.Weight() : 0;
  };
  std::vector<const MapEventDefinitionSO*> drawn;
  while (std::ssize(drawn) < count) {
    const MapEventPoolEntry* entry = Random::PickByWeight(pool.entries, remainingWeight);
    if (!entry) break;
    ++copies[entry];
    drawn.push_back(entry->eventDefinition);
  }
  return drawn;
}

}  // namespace

void MapEvents::BuildNodeEvents(MapRun& run) {
  run.eventByNodeId.clear();
  if (!run.rule || !run.rule->EnableRandomEvents()) return;
  std::vector<std::string> nodeIds = CollectEventCandidateNodeIds(run);
  const int most = std::min(int(nodeIds.size()), run.rule->MaxEventCountPerMap());
  if (most < 1) return;
  // The upper bound is exclusive. With 5 candidates, a minimum of 2 and a maximum of 3 this rolls
  // 2 or 3; with a single candidate the minimum is lowered to 1.
  const int count = Random::Range(std::min(most, run.rule->MinEventCountPerMap()), most + 1);
  for (const MapEventDefinitionSO* definition : RollMapEventDefinitions(*run.rule->eventPool, count))
    Place(run, Random::Take(nodeIds), *definition);
}

void MapEvents::Place(MapRun& run, const std::string& nodeId, const MapEventDefinitionSO& definition) {
  // Keeps a pointer to the definition, which must therefore outlive this entry.
  run.eventByNodeId[nodeId] = {.nodeId = nodeId,
                               .eventId = IsBlank(definition.eventId) ? definition.name : definition.eventId,
                               .definition = &definition};
}

const MapNodeEventRuntime* MapEvents::FindPending(const MapRun& run, std::string_view nodeId) {
  const auto found = run.eventByNodeId.find(nodeId);
  return found == run.eventByNodeId.end() || found->second.resolved ? nullptr : &found->second;
}

bool MapEvents::UsesUpTheClock(const MapRun& run, std::string_view nodeId, int optionIndex) {
  const MapNodeEventRuntime* event = FindPending(run, nodeId);
  if (!run.hasActiveTimeLimit || !event || optionIndex >= std::ssize(event->definition->options))
    return false;
  return std::ranges::any_of(event->definition->options[size_t(optionIndex)].effects,
                             [&](const MapEventEffectData& effect) {
                               // Reaching exactly zero counts: with 30 seconds left, an amount of
                               // -30 uses up the clock and -29 does not.
                               return effect.effectType == MapEventEffectType::ModifyMapTimeSeconds &&
                                      run.remainingTimeSeconds + effect.amount <= 0;
                             });
}

void MapEvents::AppendRandomEventAction(const MapRun& run, std::string_view nodeId,
                                        MapNodeActionList& actions) {
  if (const MapNodeEventRuntime* event = FindPending(run, nodeId))
    actions.push_back(
        MapNodeActionConfig::Create(MapNodeActionType::RandomEvent, "随机事件", event->eventId));
}
