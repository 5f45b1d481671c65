/*
 * Runs a map from opening to result and ties together the helpers that share its run state.
 * OpenMap resolves an id to a definition and a rule, stores them in the run and lets StartRun
 * rebuild everything from them. After that, updates, clicks and ambushes are passed on to the
 * helpers for walking, fog, search, traps and countdown. Three flags of the run gate the input:
 * isPaused, isResolvingResult and nodeInputBlocked. The first two keep the third from being
 * cleared too early, so change them through the methods here.
 */
#include "map/map_controller.h"

#include "engine/core/clock.h"
#include "engine/core/text.h"
#include "engine/ui/pointer.h"
#include "items/exploration_bonuses.h"
#include "kit/notification_panel.h"
#include "kit/sound/ui_audio.h"
#include "kit/ui_manager.h"
#include "map/events/map_events.h"
#include "map/map_party.h"
#include "map/map_services.h"

// Opening.

bool MapController::OpenMap(const std::string& mapId) {
  // Endless ids must leave before Choose, which would treat them as a profile or as the fallback
  // map.
  if (IsEndlessMapId(mapId)) return OpenEndlessRun(1);
  Choice choice = Choose(mapId);
  // Nothing has been changed up to here, so a failed opening leaves the current run as it was.
  if (!choice.definition) return false;
  EndEndlessRun();
  run.mapId = std::move(choice.mapId);
  run.definition = choice.definition;
  run.rule = choice.rule;
  // The tutorial and the fallback map come without a profile and so use the fallback table.
  const MapBeastTrapTableSO* ownTable = choice.profile ? choice.profile->beastTrapTable : nullptr;
  run.activeBeastTrapTable = ownTable ? ownTable : fallbackBeastTrapTable;
  quests.SetActiveQuestDefinitions(choice.profile);
  StartRun(choice.backgroundTint);
  OnMapChanged.Raise(std::string(run.mapId));
  return run.isBuilt;
}

// ClearPause comes first because it raises OnMapPauseChanged only while isPaused is still set.
void MapController::StartRun(Color backgroundTint) {
  ClearPause();
  view.ApplyMapBackground(backgroundTint);
  BuildAndStart();
  run.currentMapOpenedTime = Clock::Now();
  countdown.InitializeMapCountdown();
}

void MapController::PreloadMap(const std::string& mapId) const {
  if (const MapDefinitionSO* definition = Choose(mapId).definition) MapView::PreloadBackground(*definition);
}

bool MapController::IsMapPreloading(const std::string& mapId) const {
  const MapDefinitionSO* definition = Choose(mapId).definition;
  return definition && MapView::IsBackgroundLoading(*definition);
}

// Tries the tutorial, then the profiles, then the fallback map. A tutorial id without its
// definition falls through to the later steps. A matching profile without a map definition does
// not: the choice then has a null definition and OpenMap refuses it. An unknown id keeps its name
// but gets the fallback map and rule.
MapController::Choice MapController::Choose(const std::string& mapId) const {
  if (EqualsIgnoreCase(mapId, TutorialMapId))
    if (auto* tutorial = Definitions::Find<MapDefinitionSO>("Tutorial/TutorialMapDefinition")) {
      auto* rule = Definitions::Find<MapActionRuleSO>("Tutorial/TutorialMapActionRule");
      return {TutorialMapId, tutorial, rule ? rule : fallbackActionRule, Color{1, 0.96f, 0.88f, 1}};
    }
  if (const MapProfile* profile = FindProfile(mapId))
    return {mapId, profile->mapDefinition, TryGetActionRule(mapId), profile->backgroundTint, profile};
  return {mapId.empty() ? "default" : mapId, fallbackMapDefinition, fallbackActionRule, Color::White};
}

// The match is exact, unlike the tutorial id, which ignores case. The first match wins, and an
// empty id finds nothing even if a profile has an empty id.
const MapProfile* MapController::FindProfile(std::string_view mapId) const {
  if (!mapId.empty())
    for (const MapProfile* profile : mapProfiles)
      if (profile && profile->mapId == mapId) return profile;
  return nullptr;
}

const MapActionRuleSO* MapController::TryGetActionRule(std::string_view mapId) const {
  // An endless run carries its rule in the run itself, so no profile is asked.
  if (IsEndlessMode() && IsEndlessMapId(mapId)) return run.rule;
  const MapProfile* profile = FindProfile(mapId);
  return profile && profile->actionRule ? profile->actionRule : fallbackActionRule;
}

bool MapController::IsEightCharacterPartyMap(std::string_view mapId) const {
  // These two are refused before the profile is read, so its setting can't turn the large party on
  // for them.
  if (EqualsIgnoreCase(mapId, TutorialMapId) || IsEndlessMapId(mapId)) return false;
  const MapProfile* profile = FindProfile(mapId);
  return profile && profile->mapDefinition && profile->mapDefinition->enableEightCharacterParty;
}

// The order matters: each step uses the results of the earlier ones.
void MapController::BuildAndStart() {
  walk.StopMoveRoutine();
  view.ClearRuntimeViews();
  // The definition and rule stored by OpenMap are used again below, so Reset has to leave them in
  // place. Modifiers and party are set after it for the new run.
  run.Reset();
  ApplyRuntimeBattleModifiers();
  CaptureExplorationParty(run);
  if (!view.nodeViewTemplate) return;

  run.graph.BuildDataGraph(*run.definition);
  run.graph.SelectRuntimeSpecialNodes(*run.definition);
  // An endless run needs just the graph and its encounters: no traps, quests, events or node views
  // are built, and no start node is selected here.
  if (IsEndlessMode()) {
    endless.BuildEndlessNodeEncounters();
    run.isBuilt = true;
    return;
  }
  // Events come after bosses and search rooms because nodes that have either get no event.
  traps.BuildRuntimeBeastTrapPoints();
  encounters.BuildNodeEncounters();
  randomBosses.EnsureRandomBossEncounters();
  search.AssignRuntimeSearchRooms();
  MapEvents::BuildNodeEvents(run);
  BuildQuests();

  view.BuildMapViews([this](const std::string& nodeId) { HandleNodeClicked(nodeId); });
  pan.RebuildMapLocalBounds();
  SelectStartNode();
  fog.DiscoverAdjacentHiddenNodes(run.currentNodeId);
  fog.UpdateFogOfWar();
  RefreshAllVisuals(true);
  // Set last, since pausing and the refresh on collection changes are refused until the map is
  // complete.
  run.isBuilt = true;
}

void MapController::SelectStartNode() {
  run.currentNodeId = run.graph.StartNodeId();
  // Without a start node the map is still built, but no node is current and the team token is not
  // placed.
  if (run.currentNodeId.empty()) return;
  fog.DiscoverStartNodes();
  run.known.visitedNodeIds.insert(run.currentNodeId);
  walk.SnapTeamTokenToCurrentNode();
  FocusOnCurrentNode();
  ShowCurrentNodeActions();
}

// Lifecycle.

void MapController::OnEnable() {
  if (auto* bonuses = IExplorationBonuses::Current())
    Listen(bonuses->Changed, [this] { HandleCollectionChanged(); });
  // The flag is used up here, so it skips the opening once. The listener above is registered in
  // either case.
  if (std::exchange(skipNextOnEnableAutoOpen_, false)) return;
  if (settings.buildOnEnable) OpenMap(settings.defaultMapId);
}

void MapController::OnDisable() {
  walk.StopMoveRoutine();
  search.ClearSearchLootSession();
  traps.ClearBeastTrapSession();
  ClearPause();
  countdown.ResetMapCountdownState();
  ResetRuntimeSessionModifiers();
  run.isResolvingResult = false;
  pan.CancelDrag();
}

void MapController::OnUpdate() {
  countdown.HandleMapCountdownUpdate();
  traps.HandleBeastTrapUpdate();
  ambushes.HandleEnemyAmbushStayCheck();
  // Under a finger the map stands still, or else a tap would miss its place.
  if (run.isMoving && !run.isPaused && !Pointer::Held() && walk.teamToken)
    pan.KeepInView(walk.teamToken->WorldPosition());
  pan.HandleMapDragInput();
}

void MapController::HandleCollectionChanged() {
  // A bonus may change before any map is open; BuildAndStart does the same refresh itself at the
  // end.
  if (!run.isBuilt) return;
  fog.UpdateFogOfWar();
  RefreshAllVisuals(true);
}

// Input and pause.

void MapController::SetNodeInputBlocked(bool blocked) {
  // Blocking always works, unblocking only when neither a pause nor a result needs the block. A
  // panel that closes during a pause therefore can't free the input; the end of the pause does.
  if (blocked || (!run.isResolvingResult && !run.isPaused)) run.nodeInputBlocked = blocked;
}

void MapController::SetMapPaused(bool paused) {
  if (paused == run.isPaused) return;
  // These conditions refuse a new pause but never the end of one, so the map can't get stuck in
  // it.
  if (paused && (!run.isBuilt || run.isResolvingResult || run.timeExpired)) return;
  run.isPaused = paused;
  // Ending a pause frees the input unless a result is being resolved.
  run.nodeInputBlocked = paused || run.isResolvingResult;
  if (paused) pan.CancelDrag();
  ambushes.ResetEnemyAmbushStayTimer();
  OnMapPauseChanged.Raise(paused);
}

// Node input stays blocked; the caller unblocks it.
void MapController::ClearPause() {
  // The flag is cleared before the event, so a listener already sees the map as running and a
  // nested call does nothing.
  if (!std::exchange(run.isPaused, false)) return;
  ambushes.ResetEnemyAmbushStayTimer();
  OnMapPauseChanged.Raise(false);
}

void MapController::EnterResultResolutionState() {
  if (run.isResolvingResult) return;
  ClearPause();
  // From here on, requests to unblock the input or to pause are refused. Both flags are set before
  // the panels are hidden, so a close callback that unblocks the input has no effect.
  run.isResolvingResult = run.nodeInputBlocked = true;
  walk.StopMoveRoutine();
  ambushes.ResetEnemyAmbushStayTimer();
  pan.CancelDrag();
  HideNodePanels();
}

void MapController::HideNodePanels() {
  actions.Hide();
  if (IMapSearchLootPanel* panel = IMapSearchLootPanel::Current()) panel->Hide();
  if (IMapBeastTrapPanel* panel = IMapBeastTrapPanel::Current()) panel->Hide();
}

void MapController::HandleMapTimeExpired() {
  // Listeners find the map already halted. The event is raised even if a result was being resolved
  // before.
  EnterResultResolutionState();
  OnMapTimeExpired.Raise();
}

// The party.

bool MapController::UsesEightCharacterParty() const { return ::UsesEightCharacterParty(run); }

CharacterList MapController::GetCurrentExplorationPartyCharacters() const {
  // The leading :: selects the free function; without it the name would mean this method, which
  // takes no run.
  return ::GetCurrentExplorationPartyCharacters(run);
}

void MapController::SetCurrentExplorationPlayerFormation(const BattleFormationLayout& formation) {
  run.explorationPlayerFormation = formation.HasEntries() ? formation : BattleFormationLayout();
}

bool MapController::TryGetCurrentExplorationPlayerFormation(BattleFormationLayout& formation) const {
  // The output is overwritten even when the result is false.
  formation = run.explorationPlayerFormation;
  return formation.HasEntries();
}

// Movement and camera.

void MapController::HandleNodeClicked(const std::string& nodeId) {
  // The first obstacle that applies is the one logged. The drag test keeps the release at the end
  // of a drag from counting as a click on a node.
  const char* obstacle = run.isResolvingResult     ? "map result is resolving"
                         : IsWorldBlockedByPanel() ? "world input is blocked by UI"
                         : pan.HasJustDragged()    ? "a map drag just ended"
                         : run.nodeInputBlocked    ? "input is blocked"
                                                   : nullptr;
  if (obstacle) return LogVerbose("Node click ignored because {}: {}", obstacle, nodeId);
  LogVerbose("Node clicked: {}, current={}, moving={}, pending={}", nodeId, run.currentNodeId,
             run.isMoving ? "True" : "False", walk.PendingMoveTargetNodeId());
  // The click sounds only if the move was accepted.
  if (TryMoveToNode(nodeId)) UIAudio::PlayClick();
}

void MapController::FocusOnCurrentNode() {
  Vec2 place;
  if (TryGetNodeWorldPosition(run.currentNodeId, place)) pan.FocusMapOnWorldPosition(place);
}

// Enemies and loot.

void MapController::MarkCurrentNodeCleared() {
  if (run.currentNodeId.empty()) return;
  run.known.clearedNodeIds.insert(run.currentNodeId);
  for (const EncounterPtr& encounter : encounters.GetNodeEncounters(run.currentNodeId))
    encounter->cleared = true;
  RefreshAllVisuals();
}

bool MapController::TryInjectEncounterFromComposition(const std::string& nodeId, std::string_view squadId,
                                                      std::string_view buttonText) {
  if (!encounters.TryInjectEncounterFromComposition(nodeId, squadId, buttonText)) return false;
  RefreshNodeActionButtons(nodeId);
  RefreshAllVisuals();
  return true;
}

void MapController::TriggerEnemyAmbush(const std::string& encounterId) {
  if (run.isResolvingResult || IsBlank(encounterId)) return;
  walk.StopMoveRoutine();
  search.InterruptLooting();
  HideNodePanels();
  // If there are listeners, the input stays blocked on return and they must release it. Without
  // any, the lines at the end release it and show the node's actions again, or else the player
  // would be stuck.
  run.nodeInputBlocked = true;
  ambushes.ResetEnemyAmbushStayTimer();
  if (!OnEnemyAmbushTriggered.Empty()) return OnEnemyAmbushTriggered.Raise(std::string(encounterId));
  SetNodeInputBlocked(false);
  ShowCurrentNodeActions();
}

bool MapController::TryAppendRuntimeToNodeSearchLoot(std::string nodeId, const ItemPtr& item) {
  // A blank id means the current node; the parameter is taken by value so that it can be replaced.
  if (IsBlank(nodeId)) nodeId = run.currentNodeId;
  if (!search.TryAppendRuntimeToNodeSearchLoot(nodeId, item)) return false;
  RefreshNodeActionButtons(nodeId);
  return true;
}

void MapController::PushNotification(std::string_view message) {
  // Without a panel the message is lost, not kept for later.
  if (!IsBlank(message) && NotificationPanel::HasInstance()) NotificationPanel::Push(message);
}
