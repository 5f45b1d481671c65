#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/event.h"
#include "engine/core/log.h"
#include "map/encounters/map_ambushes.h"
#include "map/endless/endless_floors.h"
#include "map/loot/map_search.h"
#include "map/map_countdown.h"
#include "map/map_node_actions.h"
#include "map/map_profile.h"
#include "map/map_walk.h"
#include "map/quests/daily_boss_challenge.h"
#include "map/quests/map_quests.h"
#include "map/quests/random_bosses.h"
#include "map/view/map_pan.h"
#include "map/view/map_view.h"

// Runs an expedition: opens a map and raises its events. The facade for the modes, screens and tutorial; the
// collaborators declared at the end do the work on one shared MapRun.
class MapController : public Component {
 public:
  static constexpr const char* TutorialMapId = "tutorial_intro";

  // Filled by the scene.
  MapSettings settings;
  std::vector<const MapProfile*> mapProfiles;
  const MapDefinitionSO* fallbackMapDefinition = nullptr;
  const MapActionRuleSO* fallbackActionRule = nullptr;
  const MapBeastTrapTableSO* fallbackBeastTrapTable = nullptr;

  // Opening. False when the map can't be built; an id without a definition leaves the current run untouched.
  bool OpenMap(const std::string& mapId);
  void PreloadMap(const std::string& mapId) const;  // preloads its background before OpenMap
  bool IsMapPreloading(const std::string& mapId) const;
  void SkipNextOnEnableAutoOpen() { skipNextOnEnableAutoOpen_ = true; }
  const std::string& CurrentMapId() const { return run.mapId; }
  const std::string& CurrentNodeId() const { return run.currentNodeId; }
  bool IsBuilt() const { return run.isBuilt; }
  const MapActionRuleSO* TryGetActionRule(std::string_view mapId) const;  // or null
  bool IsEightCharacterPartyMap(std::string_view mapId) const;

  Event<const std::string&> OnMapChanged;  // map id
  Event<const std::string&> OnNodeEntered;
  Event<MapNodeActionType, const std::string&> OnNodeActionClicked;  // node id
  Event<MapNodeActionType, const std::string&, const std::string&> OnNodeActionClickedWithPayload;
  // Node input is blocked: the listener starts the battle, or unblocks it and shows the node's actions.
  Event<const std::string&> OnEnemyAmbushTriggered;  // encounter id
  Event<bool> OnMapPauseChanged;
  Event<> OnMapTimeExpired;  // raised after EnterResultResolutionState

  // Input and pause.
  void SetNodeInputBlocked(bool blocked);  // can't unblock while paused or resolving a result
  bool IsNodeInputBlocked() const { return run.nodeInputBlocked; }
  void SetMapPaused(bool paused);
  void ToggleMapPaused() { SetMapPaused(!run.isPaused); }
  bool IsMapPaused() const { return run.isPaused; }
  void EnterResultResolutionState();  // freezes the map until the next OpenMap
  bool IsResolvingMapResult() const { return run.isResolvingResult; }

  // The party.
  bool UsesEightCharacterParty() const;
  CharacterList GetCurrentExplorationPartyCharacters() const;
  void SetCurrentExplorationPlayerFormation(const BattleFormationLayout& formation);
  bool TryGetCurrentExplorationPlayerFormation(BattleFormationLayout& formation) const;
  void ClearCurrentExplorationPlayerFormation() { run.explorationPlayerFormation.Clear(); }

  // Movement and camera.
  bool IsMoving() const { return run.isMoving; }
  void HandleNodeClicked(const std::string& nodeId);
  bool TryMoveToNode(const std::string& targetNodeId) { return walk.TryMoveToNode(targetNodeId); }
  void FocusOnCurrentNode();
  bool TryGetNodeWorldPosition(std::string_view nodeId, Vec2& worldPosition) const {
    return view.TryGetNodeWorldPosition(nodeId, worldPosition);
  }
  void RefreshAllVisuals(bool instant = false) { view.RefreshAllVisuals(instant); }

  // Actions.
  void ShowCurrentNodeActions() { actions.ShowCurrentNodeActions(); }
  void RefreshNodeActionButtons(const std::string& nodeId) { actions.RefreshNodeActionButtons(nodeId); }
  void MarkCurrentNodeCleared();

  // Enemies.
  EncounterPtr TryGetEncounter(std::string_view encounterId) const {
    return encounters.TryGetEncounter(encounterId);
  }
  void MarkEncounterCleared(std::string_view encounterId) { encounters.MarkEncounterCleared(encounterId); }
  bool TryInjectEncounterFromComposition(const std::string& nodeId, std::string_view squadId,
                                         std::string_view buttonText);

  // Loot.
  bool OpenEncounterLoot(std::string_view encounterId) { return search.OpenEncounterLoot(encounterId); }
  bool TryAppendRuntimeToNodeSearchLoot(std::string nodeId, const ItemPtr& item);

  // Events. `reason` is also set on success.
  const MapNodeEventRuntime* TryGetNodeEvent(std::string_view nodeId) const;  // resolved or not; or null
  // A refusal has a message only when the option is too expensive.
  bool TryResolveNodeEvent(std::string nodeId, int optionIndex, std::string& notificationMessage);
  bool DebugTryAssignEventToNode(const std::string& nodeId, const MapEventDefinitionSO* definition,
                                 std::string& reason);
  bool DebugTryAssignEventToCurrentNode(const MapEventDefinitionSO* definition, std::string& reason) {
    return DebugTryAssignEventToNode(run.currentNodeId, definition, reason);
  }
  bool DebugTryClearNodeEvent(std::string nodeId, std::string& reason);
  bool DebugTryClearCurrentNodeEvent(std::string& reason) {
    return DebugTryClearNodeEvent(run.currentNodeId, reason);
  }
  bool TryHandlePassiveEvent(const std::string& nodeId);
  Event<const std::string&, const std::string&> OnPassiveEventTriggered;  // map id, node id

  // Run modifiers. False when the amount changes nothing.
  bool TryAddRuntimeSearchRevealRadiusBonus(float amount, int& appliedBonus);
  bool TryAddRuntimeSearchLuckTierOffsetBonus(float amount, int& appliedBonus);
  bool TryAddRuntimeMapMoveSpeedPercentBonus(float amount, float& appliedBonus);
  bool TryAddRuntimeEscapeCooldownRefreshSpeedPercentBonus(float amount, float& appliedBonus);

  // Quests. `message` is for the player, also on success.
  bool HasNodeQuest(std::string_view nodeId) const { return MapQuests::TryGetNodeQuestRuntime(run, nodeId); }
  bool TryGetNodeQuestViewModel(std::string_view nodeId, MapQuestPanelViewModel& viewModel) const;
  bool TryAcceptNodeQuest(std::string_view nodeId, std::string& message);
  bool TrySubmitNodeQuest(std::string_view nodeId, std::string& message);
  void RemoveMapQuestSessionItemsFromBag();                                   // when a run ends
  std::vector<MapQuestListEntryViewModel> GetTrackedQuestViewModels() const;  // of all maps; needs no run

  // Bosses. `dailyBoss` answers the questions about the daily challenge.
  bool IsQuestBossNode(std::string_view nodeId) const;  // of a quest, a random boss or the daily challenge
  bool TryMarkQuestBossDefeated(std::string_view encounterId);
  void HandleBossEncounterVictory(std::string_view encounterId);  // for the daily and the random bosses
  void GrantDailyBossChallengeAdRefill();                         // for a watched ad
  void RefreshDailyBossChallengeEncounterState();
  void DebugResetDailyBossChallengeEncounterState();

  // Endless floors. Each is a map of its own without views; opening another map ends the endless run.
  bool IsEndlessMapId(std::string_view mapId) const { return settings.endlessMode.IsEndlessMapId(mapId); }
  bool IsEndlessMode() const { return run.currentEndlessFloor > 0; }
  int CurrentEndlessFloor() const { return run.currentEndlessFloor; }
  int EndlessBossFloorInterval() const { return settings.endlessMode.EndlessBossFloorInterval(); }
  bool OpenEndlessRun(int startFloor) { return OpenEndlessFloor(startFloor, true); }
  void EndEndlessRun() { endless.ReleaseRuntimeEndlessMapDefinition(); }  // leaves no map open
  bool TryAdvanceEndlessFloorIfReady();  // once the floor's encounter is cleared
  EncounterPtr TryGetCurrentEndlessEncounter() const { return endless.TryGetCurrentEndlessEncounter(); }
  bool DebugJumpToEndlessFloor(int floor) { return IsEndlessMode() && OpenEndlessFloor(floor, false); }
  Event<int> OnEndlessFloorChanged;

  // Time.
  bool TryAdjustRemainingTimeSeconds(float deltaSeconds, float& appliedDelta) {
    return countdown.TryAdjustRemainingTimeSeconds(deltaSeconds, appliedDelta);
  }

  static void PushNotification(std::string_view message);

  // Logs only when settings.verboseLog is set.
  template <class... Args>
  void LogVerbose(fmt::format_string<Args...> text, Args&&... args) const {
    if (settings.verboseLog) Log::Info("MapController", text, std::forward<Args>(args)...);
  }

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnUpdate() override;

 private:
  // What a map id resolves to. Applied to the run only when it has a definition.
  struct Choice {
    std::string mapId;
    const MapDefinitionSO* definition = nullptr;
    const MapActionRuleSO* rule = nullptr;
    Color backgroundTint;
    const MapProfile* profile = nullptr;
  };
  Choice Choose(const std::string& mapId) const;
  const MapProfile* FindProfile(std::string_view mapId) const;  // the first with that id
  bool OpenEndlessFloor(int floor, bool notifyMapChanged);
  void StartRun(Color backgroundTint);
  void BuildAndStart();
  void BuildQuests();
  void RefreshQuestRuntimeViews();
  void ShowNewQuestBoss(std::string_view questNodeId);
  Routine PanTo(std::string nodeId);
  void RefreshEventNode(const std::string& nodeId);
  void ApplyRuntimeBattleModifiers() const;
  void ResetRuntimeSessionModifiers();
  void SelectStartNode();
  void ClearPause();
  void HideNodePanels();
  void TriggerEnemyAmbush(const std::string& encounterId);
  void HandleMapTimeExpired();
  void HandleCollectionChanged();

  bool skipNextOnEnableAutoOpen_ = false;

 public:
  // The collaborators; public for each other and for tests.
  MapRun run;
  MapFog fog{run, settings};
  MapEncounters encounters{run, settings};
  MapAmbushes ambushes{run, settings, encounters, [this](const std::string& id) { TriggerEnemyAmbush(id); }};
  MapSearch search{run, settings, encounters};
  EndlessFloors endless{run, settings, encounters};
  MapQuests quests{run, encounters};
  DailyBossChallenge dailyBoss{run, settings, encounters};
  RandomBosses randomBosses{run, settings, encounters};
  MapCountdown countdown{run, settings, [this] { HandleMapTimeExpired(); }};
  MapView view{run, fog, [this](std::string_view nodeId) { return IsQuestBossNode(nodeId); }};
  MapPan pan{run, settings};
  MapWalk walk{*this};
  MapBeastTraps traps{*this};
  MapNodeActions actions{*this};
};
