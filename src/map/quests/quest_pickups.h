#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "map/map_run.h"

// The items that quests hide in a run's search loot. They never leave the map.
namespace QuestPickups {

// Stocks the map for every quest of the run, accepted or not.
void BuildMapQuestSessionPickups(MapRun& run);
void EnsureMapQuestSessionPickupsForQuest(MapRun& run, const MapQuestDefinitionSO& definition);  // once a run

// For a new record of a plain search. A copy goes into the first record of its node that has space.
void AppendAssignedMapQuestPickupsToRecord(const MapRun& run, MapSearchLootRecordRuntime& record,
                                           std::string_view nodeId);
// Marks the copies that have left the record. Needs no run, since the loot panel may close after it.
void MarkMapQuestSessionPickupsCollected(const QuestPickupList& pickups,
                                         const MapSearchLootRecordRuntime& record);

// Withdraws the quest's copies from the loot; those in the bag stay until the run ends.
void ClearMapQuestSessionPickupsForQuest(MapRun& run, std::string_view questId);
// Empties the bag of every kind of item that a quest of this map places, wherever it came from.
void RemoveMapQuestSessionItemsFromBag(const MapRun& run);

}  // namespace QuestPickups
