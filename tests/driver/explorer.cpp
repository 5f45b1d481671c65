/*
 * Finds its way from the map's own data but moves, fights and searches by tapping. Walk looks up a
 * path and takes it node by node through Step, which settles the fights of a node both before it
 * leaves and after it arrives; Gather joins such walks with searches. The first failure ends the
 * whole chain. The reason is shared by all methods and often written ahead of a check, so it
 * counts only after a false.
 */
#include "driver/explorer.h"

#include <algorithm>

#include "engine/core/random.h"
#include "map/map_controller.h"
#include "map/quests/quest_requirements.h"
#include "shell/modes/battle_mode_controller.h"

// Needs an open map, as the controller is dereferenced unchecked.
static MapController& OpenMap() { return *BattleModeController::Require().mapController; }

// The result points into the run's own list and is good only while that entry stays in place.
static const MapQuestRuntime* QuestOfRun(const std::string& questId) {
  for (const MapQuestRuntime& quest : OpenMap().run.activeQuestRuntimes)
    if (quest.definition->QuestId() == questId) return &quest;
  return nullptr;
}

bool Explorer::Walk(const std::string& place) {
  const MapRun& run = OpenMap().run;
  const MapQuestRuntime* quest = QuestOfRun(place);
  // A quest's id is tried first, then the word "exit"; anything else is taken for a node id.
  const MapPath path = run.graph.FindPath(run.currentNodeId, quest             ? quest->npcNodeId
                                                             : place == "exit" ? run.graph.EvacNodeId()
                                                                               : place);
  reason_ = "there is no way to " + place;
  // A path begins with the node the party stands on, so that one is skipped. The test for an empty
  // path must come first, or begin() + 1 would be invalid. A path of one node needs no step and
  // succeeds.
  return !path.empty() &&
         std::all_of(path.begin() + 1, path.end(), [this](const std::string& id) { return Step(id); });
}

bool Explorer::PlaceEvent(const std::string& name, const std::string& nodeId) {
  return OpenMap().DebugTryAssignEventToNode(nodeId, Definitions::Find<MapEventDefinitionSO>(name), reason_);
}

bool Explorer::ScatterEvents() {
  // Drawn with repetition, so several nodes may get the same event. The first node that refuses
  // ends it.
  const auto events = Definitions::All<MapEventDefinitionSO>();
  return std::ranges::all_of(OpenMap().run.graph.Nodes(), [&](const MapNodeData* node) {
    return OpenMap().DebugTryAssignEventToNode(node->nodeId,
                                               events[size_t(Random::Range(0, int(events.size())))], reason_);
  });
}

bool Explorer::Step(const std::string& nodeId) {
  if (!Settle()) return false;
  MapController& map = OpenMap();
  Vec2 position;
  map.TryGetNodeWorldPosition(nodeId, position);
  // Brings the node into view, so that it can be tapped.
  map.pan.FocusMapOnWorldPosition(position);
  if (!Tap("#Node_" + nodeId)) return false;
  // Waits at most 100 times 0.1, ten seconds in all.
  for (int i = 0; i < 100 && map.IsMoving(); ++i) driver_.Hold(0.1f);
  if (!Settle()) return false;
  // Set only after Settle, whose taps and waits write to the same reason.
  reason_ = "the party didn't arrive at " + nodeId;
  return map.CurrentNodeId() == nodeId;
}

// Also fights the enemies that could still ambush the party on this node.
bool Explorer::Settle() {
  MapController& map = OpenMap();
  // Blocked input is taken to mean a battle that awaits its challenge button.
  if (map.IsNodeInputBlocked() && !WinBattle()) return false;
  // A list of its own, so the loop doesn't depend on the map's list while fights change the map.
  const EncounterList here = map.encounters.GetNodeEncounters(map.CurrentNodeId());
  return std::ranges::all_of(here, [this](const EncounterPtr& encounter) {
    // Equal labels lead to any of their encounters.
    while (MapEncounters::CanAmbush(*encounter))
      if (!Fight(encounter->buttonText)) return false;
    return true;
  });
}

bool Explorer::Fight(const std::string& label) { return Tap(label) && WinBattle(); }

bool Explorer::WinBattle() {
  if (!Tap("#ChallengeButton") || !driver_.WaitFor("#BattleResultPanel", 200, reason_)) return false;
  reason_ = "the battle was lost";
  // The result has to be read before it is confirmed. The search button (搜索) then shows that the
  // map is back.
  return !OpenMap().IsResolvingMapResult() && Tap("确认") && driver_.WaitFor("搜索", 5, reason_);
}

bool Explorer::Gather(const std::string& questId) {
  const MapRun& run = OpenMap().run;
  const MapQuestRuntime* quest = QuestOfRun(questId);
  reason_ = "this run has too few items for " + questId;
  if (!quest) return false;
  for (const auto& pickup : run.mapQuestSessionPickups) {
    // Skips the items of other quests and those already picked up.
    if (pickup->questId != questId || pickup->picked) continue;
    if (!Walk(pickup->nodeId) || !Search()) return false;
    // Measured after each search, so the walk ends as soon as the bag holds enough, even if more
    // items lie about.
    const auto [owned, required] = QuestRequirements::Measure(quest->definition->requirement, run);
    if (owned >= required) return true;
    // Walk and Search have written to the reason, so it is set again in case this was the last
    // item.
    reason_ = "the bag lacks items for " + questId;
  }
  return false;
}

bool Explorer::Search() {
  if (!Tap("搜索")) return false;
  // Waits up to 30 seconds for the button that takes everything (全部拾取). If it never comes, the tap
  // below fails and gives the reason.
  for (int i = 0; i < 300 && !driver_.Find("全部拾取", true, reason_).object; ++i) driver_.Hold(0.1f);
  if (!Tap("全部拾取") || !Tap("#MapNodeSearchLootPanel/Content/CloseButton")) return false;
  driver_.Hold(0.5f);
  return true;
}

// On failure, puts what was sought in front of the driver's reason.
bool Explorer::Tap(const std::string& what) {
  const SceneDriver::Target target = driver_.Reach(what, reason_);
  if (target.object)
    driver_.Tap(target.point);
  else
    reason_ = what + ": " + reason_;
  return target.object;
}
