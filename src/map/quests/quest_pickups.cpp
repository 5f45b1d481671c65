/*
 * Hides quest items in a run's search loot and withdraws them again. Each copy is one Pickup in
 * the run's list, with a node, an entry id and an item object that is put into a loot record's
 * grid. It gets there at once if the default search of its node has a record already, or later
 * when a new record asks for its node's copies. The `picked` flag and the item's grid decide
 * whether a copy may still be placed.
 */
#include "map/quests/quest_pickups.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/core/random.h"
#include "engine/core/text.h"
#include "inventory/inventory_manager.h"
#include "map/loot/map_search.h"

namespace QuestPickups {
namespace {

using Pickup = MapQuestSessionPickupEntryRuntime;

std::vector<std::string> BuildMapQuestPickupNodeCandidates(const MapGraph& graph,
                                                           const MapQuestDefinitionSO& definition) {
  std::vector<std::string> candidates;
  for (const MapNodeData* node : graph.Nodes()) {
    const std::string& id = node->nodeId;
    const MapNodeType type = graph.GetRuntimeNodeType(id);
    if (!IsBlank(id) && type != MapNodeType::Boss && type != MapNodeType::Evac && id != graph.StartNodeId() &&
        id != definition.bossNodeId)
      candidates.push_back(id);
  }
  // The random order lets the caller take nodes from the front and still spread the copies by
  // chance.
  MapSearch::ShuffleNodeIds(candidates);
  return candidates;
}

std::string BuildMapQuestSessionPickupEntryId(MapRun& run, const std::string& questId) {
  // The run's counter keeps two copies of one quest apart: the first id of a run ends in 001, the
  // next in 002, whichever quest they belong to.
  return fmt::format("{}|questPickup|{}|{:03}", run.KeyPrefix(), questId,
                     ++run.mapQuestSessionPickupSequence);
}

void AppendMapQuestPickupToRecord(MapSearchLootRecordRuntime& record, const Pickup& pickup) {
  const ItemPtr& item = pickup.itemRuntime;
  // An item that has a grid is placed already, so it can't enter a second record. TryAddItem comes
  // last because it changes the grid; without space the copy stays unplaced, and a later record of
  // the node may take it.
  if (pickup.picked || item->Grid() || !record.gridData->TryAddItem(item)) return;
  record.entries.push_back({.entryId = pickup.entryId,
                            .itemData = item->Data(),
                            .itemRuntime = item,
                            .mapQuestPickup = true,
                            .mapQuestId = pickup.questId});
  // The record holds something new, so it counts as unopened again.
  record.openedOnce = false;
}

void TryAppendMapQuestPickupToExistingSearchRecord(const MapRun& run, const Pickup& pickup) {
  const auto found = run.searchLootByActionKey.find(
      MapSearch::BuildSearchActionKey(run, pickup.nodeId, MapSearch::BuildDefaultSearchActionConfig(run)));
  // No record means that the node's default search hasn't been set up yet;
  // AppendAssignedMapQuestPickupsToRecord can supply the copy later.
  if (found != run.searchLootByActionKey.end()) AppendMapQuestPickupToRecord(*found->second, pickup);
}

void RemoveMapQuestPickupFromSearchRecords(const MapRun& run, const Pickup& pickup) {
  for (const auto& [key, record] : run.searchLootByActionKey) {
    // All records are tried, without first finding the one that holds the copy. The entries aren't
    // erased, so their flags are synced after the grid has lost the item.
    record->gridData->RemoveItemData(pickup.itemRuntime);
    MapSearch::SyncSearchEntryPickedFlags(*record);
  }
}

}  // namespace

void BuildMapQuestSessionPickups(MapRun& run) {
  // The list and the counter are reset together, as ids may start over only when the old copies
  // are gone. Leftover copies would also make their quests look stocked.
  run.mapQuestSessionPickups.clear();
  run.mapQuestSessionPickupSequence = 0;
  for (const MapQuestRuntime& quest : run.activeQuestRuntimes)
    EnsureMapQuestSessionPickupsForQuest(run, *quest.definition);
}

void EnsureMapQuestSessionPickupsForQuest(MapRun& run, const MapQuestDefinitionSO& definition) {
  const ItemData* item = definition.requirement.MapSessionItem();
  const std::string questId = definition.QuestId();
  const bool stocked = std::ranges::any_of(run.mapQuestSessionPickups, [&](const auto& pickup) {
    return EqualsIgnoreCase(pickup->questId, questId);
  });
  // One copy in the list, even a picked one, counts as stocked. Quests past Accepted no longer
  // take items, so they get none.
  if (!item || stocked || definition.ProgressState() > MapQuestProgressState::Accepted) return;
  const std::vector<std::string> nodes = BuildMapQuestPickupNodeCandidates(run.graph, definition);
  if (nodes.empty()) return;

  for (size_t i = 0; i < size_t(definition.requirement.MapSessionItemSpawnCount()); ++i) {
    auto pickup = std::make_shared<Pickup>();
    // Copies get different nodes while there are enough: with 3 nodes and 5 copies, the last two
    // go to random nodes.
    pickup->nodeId = i < nodes.size() ? nodes[i] : Random::Pick(nodes);
    pickup->entryId = BuildMapQuestSessionPickupEntryId(run, questId);
    pickup->questId = questId;
    pickup->itemRuntime = MapSearch::CreateSearchRuntime(item);
    // Has to come before the push_back, which moves `pickup` away.
    TryAppendMapQuestPickupToExistingSearchRecord(run, *pickup);
    run.mapQuestSessionPickups.push_back(std::move(pickup));
  }
}

void AppendAssignedMapQuestPickupsToRecord(const MapRun& run, MapSearchLootRecordRuntime& record,
                                           std::string_view nodeId) {
  // Copies that are picked or lie in a grid are turned away by the append itself.
  for (const auto& pickup : run.mapQuestSessionPickups)
    if (pickup->nodeId == nodeId) AppendMapQuestPickupToRecord(record, *pickup);
}

// Copies and entries are matched by entry id. The flag is only set here and never cleared, so a
// copy counts as collected even if its entry changes later.
void MarkMapQuestSessionPickupsCollected(const QuestPickupList& pickups,
                                         const MapSearchLootRecordRuntime& record) {
  for (const auto& pickup : pickups)
    for (const MapSearchLootEntryRuntime& entry : record.entries)
      if (entry.picked && entry.entryId == pickup->entryId) pickup->picked = true;
}

void ClearMapQuestSessionPickupsForQuest(MapRun& run, std::string_view questId) {
  const auto belongs = [questId](const auto& pickup) { return EqualsIgnoreCase(pickup->questId, questId); };
  for (const auto& pickup : run.mapQuestSessionPickups) {
    if (!belongs(pickup)) continue;
    // Pickups are shared objects, so the flag also reaches anyone who still holds one after it has
    // left the run's list.
    pickup->picked = true;
    RemoveMapQuestPickupFromSearchRecords(run, *pickup);
  }
  std::erase_if(run.mapQuestSessionPickups, belongs);
}

void RemoveMapQuestSessionItemsFromBag(const MapRun& run) {
  InventoryManager& inventory = InventoryManager::Require();
  // Goes by the definitions, so the items of a quest without a runtime are removed too.
  for (const MapQuestDefinitionSO* quest : run.activeQuestDefinitions)
    if (const ItemData* item = quest->requirement.MapSessionItem())
      inventory.TryConsumeBagItem(*item, inventory.GetBagItemCount(*item));
}

}  // namespace QuestPickups
