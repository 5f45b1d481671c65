/*
 * Moves quests through their saved states and puts their NPCs and bosses on the map of a run.
 * SetActiveQuestDefinitions picks the definitions, and BuildQuestRuntimes then makes a runtime for
 * those that have something to show; the node lookups, accepting, submitting and boss kills work
 * on these runtimes in the shared MapRun. A quest's state is written through IQuestProgress and
 * read through its definition, while the runtime adds what concerns this run. A quest with a boss
 * passes through BossUnlocked, and one without goes from Accepted straight to BossDefeated.
 */
#include "map/quests/map_quests.h"

#include <algorithm>
#include <set>

#include "basics/refusal.h"
#include "engine/core/random.h"
#include "engine/core/text.h"
#include "map/quests/quest_pickups.h"
#include "map/quests/quest_requirements.h"
#include "map/quests/quest_texts.h"

namespace {

using QuestState = MapQuestProgressState;
using QuestIdSet = std::set<std::string, LessIgnoreCase>;

// The profile's quests whose ids aren't in `seen` yet; adds them to it.
QuestDefinitionList CollectQuestDefinitions(const MapProfile& profile, QuestIdSet& seen) {
  QuestDefinitionList quests;
  const auto add = [&](const MapQuestDefinitionSO* quest) {
    // The insert comes last, so a blank id never enters `seen`. Ids compare without case: after
    // "Q1", a "q1" is dropped.
    if (quest && !IsBlank(quest->QuestId()) && seen.insert(quest->QuestId()).second) quests.push_back(quest);
  };
  // The single quest goes first, so it keeps the front place when the list names it again.
  add(profile.questDefinition);
  std::ranges::for_each(profile.questDefinitions, add);
  return quests;
}

// A prerequisite that is past the required state counts too, as states compare by order. Blank ids
// are skipped, so an empty or all-blank list locks nothing.
bool CanShowQuestDefinition(const MapQuestDefinitionSO& quest) {
  return std::ranges::all_of(quest.unlockPrerequisiteQuestIds, [&](const std::string& id) {
    return IsBlank(id) || IQuestProgress::StateOf(id) >= quest.unlockRequiredState;
  });
}

void SetQuestState(const MapQuestRuntime& quest, QuestState state) {
  if (IQuestProgress* progress = IQuestProgress::Current())
    progress->SetMapQuestProgressState(quest.definition->QuestId(), state);
}

}  // namespace

// Building.

void MapQuests::SetActiveQuestDefinitions(const MapProfile* profile) {
  QuestIdSet seen;
  run_.activeQuestDefinitions = profile ? CollectQuestDefinitions(*profile, seen) : QuestDefinitionList();
}

void MapQuests::BuildQuestRuntimes() {
  // Must be empty before the loop: the choice of an NPC node below looks at the runtimes built so
  // far, and old ones would block their nodes.
  run_.activeQuestRuntimes.clear();
  for (const MapQuestDefinitionSO* quest : run_.activeQuestDefinitions) {
    const QuestState state = quest->ProgressState();
    if (state == QuestState::BossDefeated || !CanShowQuestDefinition(*quest)) continue;
    if (state == QuestState::BossUnlocked) {
      // No NPC is needed once the boss is unlocked, so npcNodeId stays empty. The runtime is
      // stored first so that the injection flag is set on the stored element and not on a copy.
      run_.activeQuestRuntimes.push_back({quest});
      EnsureQuestBossUnlocked(run_.activeQuestRuntimes.back());
    } else if (std::string nodeId = PickRandomQuestNpcNodeId(*quest); !nodeId.empty()) {
      // A quest whose NPC finds no free node gets no runtime, though its definition stays in the
      // run.
      run_.activeQuestRuntimes.push_back({quest, std::move(nodeId)});
    }
  }
}

std::string MapQuests::PickRandomQuestNpcNodeId(const MapQuestDefinitionSO& definition) const {
  const MapGraph& graph = run_.graph;
  std::vector<std::string> candidates = definition.npcNodeCandidates;
  std::erase_if(candidates, [&](const std::string& id) {
    // Contains is asked before the node's type, so the type is looked up only for nodes of this
    // graph. With candidates A, B and C, where A is the start and B has an NPC already, only C
    // remains.
    return IsBlank(id) || !graph.Contains(id) || id == definition.bossNodeId ||
           graph.GetRuntimeNodeType(id) == MapNodeType::Boss || TryGetNodeQuestRuntime(run_, id) ||
           id == graph.StartNodeId() || id == graph.EvacNodeId();
  });
  return Random::Pick(candidates);
}

// The NPC.

const MapQuestRuntime* MapQuests::TryGetNodeQuestRuntime(const MapRun& run, std::string_view nodeId) {
  // Runtimes without an NPC have an empty npcNodeId, which an empty `nodeId` would match; the
  // blank check below turns that hit away. The result points into the vector, so it is good only
  // until the list is rebuilt.
  const auto found = std::ranges::find(run.activeQuestRuntimes, nodeId, &MapQuestRuntime::npcNodeId);
  return IsBlank(nodeId) || found == run.activeQuestRuntimes.end() ? nullptr : &*found;
}

MapQuestRuntime* MapQuests::FindAt(std::string_view nodeId) {
  return const_cast<MapQuestRuntime*>(TryGetNodeQuestRuntime(run_, nodeId));
}

// After a submission that unlocked a boss the saved state is only BossUnlocked, so the run's flag
// ends the pending state. A boss unlocked on accepting leaves the flag unset, and the quest stays
// pending until the boss falls.
bool MapQuests::HasPendingQuest(const MapRun& run, std::string_view nodeId) {
  const MapQuestRuntime* quest = TryGetNodeQuestRuntime(run, nodeId);
  return quest && !quest->showCompletedDialogueThisRun &&
         quest->definition->ProgressState() != QuestState::BossDefeated;
}

void MapQuests::AppendQuestAction(const MapRun& run, std::string_view nodeId, MapNodeActionList& actions) {
  if (const MapQuestRuntime* quest = TryGetNodeQuestRuntime(run, nodeId))
    actions.push_back(
        MapNodeActionConfig::Create(MapNodeActionType::Quest, "Quest", quest->definition->QuestId()));
}

bool MapQuests::TryAcceptNodeQuest(std::string_view nodeId, std::string& message) {
  MapQuestRuntime* quest = FindAt(nodeId);
  if (!quest) return Refuse(message, "当前节点没有可接受的委托。");
  if (quest->definition->ProgressState() != QuestState::NotStarted)
    return Refuse(message, "这个委托已经接下了。");
  const MapQuestDefinitionSO& definition = *quest->definition;
  // Such a quest skips Accepted, so it never reaches submission; beating the boss finishes it.
  if (definition.bossUnlocksOnAccept && definition.HasQuestBossReward()) {
    if (!CanUnlockQuestBoss(definition, message)) return false;
    UnlockQuestBoss(*quest);
    message = "已接受委托，首领节点已出现";
  } else {
    SetQuestState(*quest, QuestState::Accepted);
    // Adds nothing if copies for this quest are already in the run's list.
    QuestPickups::EnsureMapQuestSessionPickupsForQuest(run_, definition);
    message = "已接受委托";
  }
  return true;
}

bool MapQuests::TrySubmitNodeQuest(std::string_view nodeId, std::string& message) {
  MapQuestRuntime* quest = FindAt(nodeId);
  if (!quest) return Refuse(message, "当前节点没有可提交的委托。");
  const QuestState state = quest->definition->ProgressState();
  if (state == QuestState::NotStarted) return Refuse(message, "你还没有接受这个委托。");
  if (state != QuestState::Accepted) return Refuse(message, "这个委托已经完成了。");
  const MapQuestDefinitionSO& definition = *quest->definition;
  const bool hasBoss = definition.HasQuestBossReward();
  // Asked before any payment, so a quest whose boss can't appear costs the player nothing.
  if (hasBoss && !CanUnlockQuestBoss(definition, message)) return false;
  // The last step that may refuse. Once the payment is taken, the rest has to run through.
  if (!QuestRequirements::TryConsumeQuestRequirementFromBag(definition, run_, message)) return false;

  QuestPickups::ClearMapQuestSessionPickupsForQuest(run_, definition.QuestId());
  quest->showCompletedDialogueThisRun = true;
  if (hasBoss)
    UnlockQuestBoss(*quest);
  else
    SetQuestState(*quest, QuestState::BossDefeated);
  message = hasBoss ? "委托完成，首领节点已出现" : "委托完成";
  return true;
}

// Bosses.

bool MapQuests::CanUnlockQuestBoss(const MapQuestDefinitionSO& definition, std::string& reason) const {
  if (!run_.graph.Contains(definition.bossNodeId)) return Refuse(reason, "首领节点未配置。");
  return !IsBlank(definition.bossSquadId) || Refuse(reason, "首领敌人编组未配置。");
}

// The saved state and the boss node are separate steps because BuildQuestRuntimes needs only the
// second for a boss that was unlocked before.
void MapQuests::UnlockQuestBoss(MapQuestRuntime& quest) {
  SetQuestState(quest, QuestState::BossUnlocked);
  EnsureQuestBossUnlocked(quest);
}

void MapQuests::EnsureQuestBossUnlocked(MapQuestRuntime& quest) {
  const MapQuestDefinitionSO& definition = *quest.definition;
  RevealQuestBossNode(run_, definition.bossNodeId);
  const auto isTheBoss = [&](const EncounterPtr& other) { return other->squadId == definition.bossSquadId; };
  // Goes from left to right and stops at the first success: injected earlier, the same squad
  // already on the node, and only then a new encounter. Repeated calls thus don't add a second
  // boss, and a failed injection is tried again by the next call.
  quest.bossEncounterInjectedThisRun =
      quest.bossEncounterInjectedThisRun ||
      std::ranges::any_of(encounters_.GetNodeEncounters(definition.bossNodeId), isTheBoss) ||
      encounters_.TryInjectEncounterFromComposition(definition.bossNodeId, definition.bossSquadId,
                                                    definition.BossButtonText());
}

void MapQuests::RevealQuestBossNode(MapRun& run, const std::string& nodeId) {
  if (!run.graph.Contains(nodeId)) return;
  run.known.discoveredHiddenNodeIds.insert(nodeId);
  run.known.revealedNodeIds.insert(nodeId);
  // Either end counts: for a boss on C, the edges A-C and C-D are revealed, but not A-B.
  for (const MapGraph::Edge& edge : run.graph.Edges())
    if (edge.from == nodeId || edge.to == nodeId) run.known.revealedEdgeKeys.insert(edge.key);
}

bool MapQuests::TryMarkQuestBossDefeated(std::string_view encounterId) {
  const EncounterPtr& encounter = encounters_.TryGetEncounter(encounterId);
  if (!encounter || encounter->isDailyBossChallenge) return false;
  const auto quest = std::ranges::find(run_.activeQuestRuntimes, encounter->nodeId,
                                       [](const MapQuestRuntime& one) { return one.definition->bossNodeId; });
  if (quest == run_.activeQuestRuntimes.end()) return false;
  // The runtime stays in the list, so its NPC can still be found and shows the completed text.
  quest->showCompletedDialogueThisRun = true;
  SetQuestState(*quest, QuestState::BossDefeated);
  return true;
}

// Asks the definitions and not the runtimes, so the answer doesn't depend on a runtime having been
// built.
bool MapQuests::IsUnlockedBossNode(std::string_view nodeId) const {
  return std::ranges::any_of(run_.activeQuestDefinitions, [nodeId](const MapQuestDefinitionSO* quest) {
    return quest->bossNodeId == nodeId && quest->ProgressState() == QuestState::BossUnlocked;
  });
}

// The log.

std::vector<MapQuestListEntryViewModel> MapQuests::GetTrackedQuestViewModels(
    const std::vector<const MapProfile*>& profiles) {
  // Gives each profile its own block of numbers: the fourth quest of the third profile gets 203.
  // The blocks stay apart while a profile has at most 100 quests. A null profile still uses up its
  // block.
  constexpr int OrdersPerProfile = 100;
  std::vector<MapQuestListEntryViewModel> rows;
  // Shared by the whole loop, so a quest that several maps offer is listed under the first of
  // them.
  QuestIdSet seen;
  for (size_t i = 0; i < profiles.size(); ++i) {
    if (!profiles[i]) continue;
    int order = OrdersPerProfile * int(i);
    for (const MapQuestDefinitionSO* quest : CollectQuestDefinitions(*profiles[i], seen)) {
      if (const QuestState state = quest->ProgressState(); state != QuestState::NotStarted)
        rows.push_back(QuestTexts::BuildQuestListEntryViewModel(*profiles[i], *quest, state, order));
      // Quests that aren't started count too, so accepting one doesn't shift the numbers of the
      // others.
      ++order;
    }
  }
  return rows;
}
