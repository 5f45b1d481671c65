#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "map/encounters/map_encounters.h"
#include "map/map_profile.h"
#include "map/quests/map_quest_views.h"

// The quests of a run: places their NPCs and bosses and advances their saved progress. Callers refresh the
// visuals after a change. Changing a quest's progress doesn't save the game.
class MapQuests {
 public:
  MapQuests(MapRun& run, MapEncounters& encounters) : run_(run), encounters_(encounters) {}

  void SetActiveQuestDefinitions(const MapProfile* profile);  // before the build; null: no quests
  void BuildQuestRuntimes();  // an earlier quest wins a node that two NPCs could stand on

  // The NPC on a node. It stays for the rest of the run after its quest is completed.
  static const MapQuestRuntime* TryGetNodeQuestRuntime(const MapRun& run, std::string_view nodeId);
  static bool HasPendingQuest(const MapRun& run, std::string_view nodeId);
  static void AppendQuestAction(const MapRun& run, std::string_view nodeId, MapNodeActionList& actions);
  // `message` is for the player, also on success. A refusal changes nothing.
  bool TryAcceptNodeQuest(std::string_view nodeId, std::string& message);
  bool TrySubmitNodeQuest(std::string_view nodeId, std::string& message);

  // Any encounter won on a quest's boss node finishes the quest, except the daily challenge.
  bool TryMarkQuestBossDefeated(std::string_view encounterId);
  bool IsUnlockedBossNode(std::string_view nodeId) const;
  static void RevealQuestBossNode(MapRun& run, const std::string& nodeId);  // with its edges

  // The accepted and finished quests of all these maps, each once.
  static std::vector<MapQuestListEntryViewModel> GetTrackedQuestViewModels(
      const std::vector<const MapProfile*>& profiles);

 private:
  std::string PickRandomQuestNpcNodeId(const MapQuestDefinitionSO& definition) const;  // or empty
  MapQuestRuntime* FindAt(std::string_view nodeId);
  bool CanUnlockQuestBoss(const MapQuestDefinitionSO& definition, std::string& reason) const;
  void UnlockQuestBoss(MapQuestRuntime& quest);
  void EnsureQuestBossUnlocked(MapQuestRuntime& quest);

  MapRun& run_;
  MapEncounters& encounters_;
};
