/*
 * Builds the list of actions for a node, shows it in the action panel and routes the clicks. The
 * list is never stored: each showing derives it again from the shared run, so a change to the run
 * appears only after another show or refresh. The panel gets a callback that leads back to
 * HandleActionClicked, which has searches and beast traps carried out, redraws the buttons and
 * then raises the controller's events.
 */
#include "map/map_node_actions.h"

#include "engine/core/text.h"
#include "map/events/map_events.h"
#include "map/map_controller.h"
#include "map/map_services.h"

void MapNodeActions::ShowNodeActions(const std::string& nodeId) {
  IMapNodeActionPanel* panel = IMapNodeActionPanel::Current();
  if (!panel) return;
  // A frozen run or an unknown node hides the panel, so that buttons of an earlier node don't stay
  // clickable.
  if (map_.run.isResolvingResult || !map_.run.graph.Contains(nodeId)) return panel->Hide();
  // The callback keeps its own copy of nodeId, so a click acts on the node the list was built for.
  // It also holds this, which must outlive the panel's use of it.
  panel->Show(BuildRuntimeActionList(map_.run, nodeId),
              [this, nodeId](const MapNodeActionConfig& action) { HandleActionClicked(nodeId, action); });
}

void MapNodeActions::ShowCurrentNodeActions() {
  if (!map_.run.isResolvingResult && !map_.run.currentNodeId.empty()) ShowNodeActions(map_.run.currentNodeId);
}

void MapNodeActions::RefreshNodeActionButtons(const std::string& nodeId) {
  const MapRun& run = map_.run;
  if (run.isResolvingResult) return Hide();
  const IMapHost* host = IMapHost::Current();
  // Without a host the game counts as being in map mode. If this or the next test fails, the panel
  // is left as it is, not hidden.
  const bool mayBeSeen = !run.isMoving && (!host || host->IsInMapMode());
  if (mayBeSeen && nodeId == run.currentNodeId && run.graph.Contains(nodeId)) ShowNodeActions(nodeId);
}

void MapNodeActions::Hide() {
  if (IMapNodeActionPanel* panel = IMapNodeActionPanel::Current()) panel->Hide();
}

MapNodeActionList MapNodeActions::BuildRuntimeActionList(const MapRun& run, std::string_view nodeId) {
  MapNodeActionList actions;
  const auto addSearch = [&](MapNodeActionConfig search) {
    // The run can only turn the flag on; an action that arrives already marked as opened stays so.
    search.openedOnce |= MapSearch::HasSearchActionOpened(run, nodeId, search);
    actions.push_back(std::move(search));
  };

  const bool hasOwnLabel =
      run.rule && run.rule->alwaysShowSearchButton && !IsBlank(run.rule->searchButtonText);
  const bool isEndlessFloor = run.currentEndlessFloor > 0;  // it has nothing but its encounter
  if (!isEndlessFloor)
    addSearch(MapNodeActionConfig::Create(MapNodeActionType::Search,
                                          hasOwnLabel ? run.rule->searchButtonText : "Search", ""));

  if (const auto found = run.encountersByNodeId.find(nodeId); found != run.encountersByNodeId.end())
    for (const EncounterPtr& encounter : found->second) {
      // A cleared encounter offers its loot as a search, an uncleared one a fight with its id as
      // payload. With one of each, an endless floor lists just these two entries; other maps put
      // the general search before them.
      if (encounter->cleared)
        addSearch(MapNodeActionConfig::EncounterLoot(encounter->encounterId));
      else
        actions.push_back(MapNodeActionConfig::Create(
            MapNodeActionType::KnownEnemy,
            IsBlank(encounter->buttonText) ? MapEncounters::DefaultButtonText : encounter->buttonText,
            encounter->encounterId));
    }
  if (isEndlessFloor) return actions;

  MapEvents::AppendRandomEventAction(run, nodeId, actions);
  MapQuests::AppendQuestAction(run, nodeId, actions);
  MapBeastTraps::AppendRuntimeBeastTrapAction(run, nodeId, actions);
  if (const MapNodeData* node = run.graph.Find(nodeId))
    for (const MapNodeActionConfig& action : node->actions) {
      // The node's own searches and traps need state from the run; other actions are copied
      // unchanged.
      if (action.actionType == MapNodeActionType::Search)
        addSearch(action);
      else if (action.actionType == MapNodeActionType::BeastTrap)
        actions.push_back(MapBeastTraps::BuildBeastTrapActionConfig(run, nodeId, action));
      else
        actions.push_back(action);
    }
  if (run.graph.IsEvacNode(nodeId))
    actions.push_back(MapNodeActionConfig::Create(MapNodeActionType::Evacuate, "Evacuate", ""));
  return actions;
}

// Takes copies: refreshing the list destroys the button that owns the arguments.
void MapNodeActions::HandleActionClicked(std::string nodeId, MapNodeActionConfig action) {
  // A click dropped here raises no events either.
  if (map_.run.isResolvingResult || map_.run.isPaused || map_.run.nodeInputBlocked) return;
  map_.LogVerbose("Action clicked: {} @ {} payload={}", NameOf(action.actionType), nodeId, action.payload);
  if (action.actionType == MapNodeActionType::Search) {
    map_.search.HandleSearchAction(nodeId, action);
    RefreshNodeActionButtons(nodeId);
  } else if (action.actionType == MapNodeActionType::BeastTrap) {
    map_.traps.HandleBeastTrapAction(nodeId, action);
    RefreshNodeActionButtons(nodeId);
  }
  // Raised last, so listeners find a search or trap click already handled. Other types, such as
  // KnownEnemy and Evacuate, have no branch above and take effect only through these events.
  map_.OnNodeActionClicked.Raise(action.actionType, nodeId);
  map_.OnNodeActionClickedWithPayload.Raise(action.actionType, nodeId, action.payload);
}
