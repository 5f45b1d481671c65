#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/event.h"
#include "engine/core/log.h"
#include "map/encounters/map_ambushes.h"
#include "map/loot/map_search.h"
#include "map/map_countdown.h"
#include "map/map_node_actions.h"
#include "map/map_profile.h"
#include "map/map_walk.h"
#include "map/view/map_pan.h"
#include "map/view/map_view.h"

// An expedition: opens a map, and tells the game what happens there. The one door for the modes, the screens
// and the tutorial; the work is done in the rooms named at its end, around one run.
class MapController : public Component {
 public:
  static constexpr const char* TutorialMapId = "tutorial_intro";

  // Filled by the scene.
  MapSettings settings;
  std::vector<const MapProfile*> mapProfiles;
  const MapDefinitionSO* fallbackMapDefinition = nullptr;
  const MapActionRuleSO* fallbackActionRule = nullptr;

  // Opening. False when the map can't be built; without a land the run that was open stays.
  bool OpenMap(const std::string& mapId);
  void PreloadMap(const std::string& mapId) const;  // while the player still reads about it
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
  // Input is blocked until the listener starts the battle, or gives it back and shows the node's actions.
  Event<const std::string&> OnEnemyAmbushTriggered;  // encounter id
  Event<bool> OnMapPauseChanged;
  Event<> OnMapTimeExpired;  // the map is frozen by then

  // Input and rest.
  void SetNodeInputBlocked(bool blocked);  // unblocking waits for pauses and results
  bool IsNodeInputBlocked() const { return run.nodeInputBlocked; }
  void SetMapPaused(bool paused);
  void ToggleMapPaused() { SetMapPaused(!run.isPaused); }
  bool IsMapPaused() const { return run.isPaused; }
  void EnterResultResolutionState();  // frozen until the next map opens
  bool IsResolvingMapResult() const { return run.isResolvingResult; }

  // The party.
  bool UsesEightCharacterParty() const;
  CharacterList GetCurrentExplorationPartyCharacters() const;
  void SetCurrentExplorationPlayerFormation(const BattleFormationLayout& formation);
  bool TryGetCurrentExplorationPlayerFormation(BattleFormationLayout& formation) const;
  void ClearCurrentExplorationPlayerFormation() { run.explorationPlayerFormation.Clear(); }

  // Walking and looking.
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

  // Time.
  bool TryAdjustRemainingTimeSeconds(float deltaSeconds, float& appliedDelta) {
    return countdown.TryAdjustRemainingTimeSeconds(deltaSeconds, appliedDelta);
  }

  static void PushNotification(std::string_view message);

  // To the log, when the settings ask for it.
  template <class... Args>
  void LogVerbose(fmt::format_string<Args...> text, Args&&... args) const {
    if (settings.verboseLog) Log::Info("MapController", text, std::forward<Args>(args)...);
  }

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnUpdate() override;

 private:
  // What an id opens: chosen first, taken over only when there is a land.
  struct Choice {
    std::string mapId;
    const MapDefinitionSO* definition = nullptr;
    const MapActionRuleSO* rule = nullptr;
    Color backgroundTint;
  };
  Choice Choose(const std::string& mapId) const;
  const MapProfile* FindProfile(std::string_view mapId) const;  // the first with that id
  void BuildAndStart();
  void SelectStartNode();
  void ClearPause();
  void HideNodePanels();
  void TriggerEnemyAmbush(const std::string& encounterId);
  void HandleMapTimeExpired();
  void HandleCollectionChanged();

  bool skipNextOnEnableAutoOpen_ = false;
  Subscription collectionChanged_;

 public:
  // The rooms behind the door, for each other and for their tests.
  MapRun run;
  MapFog fog{run, settings};
  MapEncounters encounters{run, settings};
  MapAmbushes ambushes{run, settings, encounters, [this](const std::string& id) { TriggerEnemyAmbush(id); }};
  MapSearch search{run, settings, encounters};
  MapCountdown countdown{run, settings, [this] { HandleMapTimeExpired(); }};
  MapView view{run, fog};
  MapPan pan{run, settings};
  MapWalk walk{*this};
  MapNodeActions actions{*this};
};
