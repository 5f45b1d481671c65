#pragma once
#include <string>

#include "map/map_profile.h"
#include "map/map_run.h"
#include "map/quests/map_quest_views.h"

// The texts of the NPC dialog and the quest log.
namespace QuestTexts {

// Both are empty for a quest that asks for nothing.
std::string BuildQuestRequirementText(const MapQuestRequirementData& requirement);
std::string BuildQuestRequirementProgressText(const MapQuestRequirementData& requirement, const MapRun& run);

MapQuestPanelViewModel BuildQuestDialog(const MapQuestRuntime& quest, const MapRun& run);

std::string ResolveQuestMapDisplayName(const MapProfile& profile, const MapQuestDefinitionSO& definition);
// For a quest that has been accepted.
MapQuestListEntryViewModel BuildQuestListEntryViewModel(const MapProfile& profile,
                                                        const MapQuestDefinitionSO& definition,
                                                        MapQuestProgressState state, int sourceOrder);

}  // namespace QuestTexts
