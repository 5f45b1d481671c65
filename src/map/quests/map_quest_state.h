#pragma once
#include <memory>
#include <string>
#include <vector>

#include "items/item_runtime.h"
#include "map/quests/map_quest_definition.h"

// One quest in the current run. Its progress is saved; this record isn't.
struct MapQuestRuntime {
  const MapQuestDefinitionSO* definition = nullptr;
  std::string npcNodeId;                      // empty when the run began with the boss unlocked
  bool showCompletedDialogueThisRun = false;  // submitted, or its boss defeated
  bool bossEncounterInjectedThisRun = false;
};

// One copy of a quest's item, assigned to a node's search loot.
struct MapQuestSessionPickupEntryRuntime {
  std::string entryId;  // also the id of its loot entry
  std::string questId, nodeId;
  ItemPtr itemRuntime;
  bool picked = false;  // taken or withdrawn; never reset
};
using QuestPickupList = std::vector<std::shared_ptr<MapQuestSessionPickupEntryRuntime>>;
