/*
 * Supplies fallbacks for a quest's blank texts; a blank NPC name takes the title, which may itself
 * be the default.
 */
#include "map/quests/map_quest_definition.h"

#include "engine/core/text.h"

std::string MapQuestDefinitionSO::QuestId() const { return TrimOr(questId, name); }
std::string MapQuestDefinitionSO::QuestTitle() const { return TrimOr(questTitle, "委托"); }
std::string MapQuestDefinitionSO::NpcName() const { return TrimOr(npcName, QuestTitle()); }
std::string MapQuestDefinitionSO::BossButtonText() const { return TrimOr(bossButtonText, "首领"); }
// Either field alone is enough, even without the other.
bool MapQuestDefinitionSO::HasQuestBossReward() const {
  return !IsBlank(bossNodeId) || !IsBlank(bossSquadId);
}
