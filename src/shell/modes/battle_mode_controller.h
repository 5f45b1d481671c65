#pragma once
#include <functional>
#include <string>
#include <vector>

#include "battle/battle_services.h"
#include "engine/core/object.h"
#include "kit/ui_panel.h"
#include "map/map_services.h"
#include "shell/modes/encounter_battles.h"
#include "shell/modes/endless_entry.h"
#include "shell/modes/endless_runs.h"
#include "shell/modes/map_ad_rewards.h"
#include "shell/modes/map_returns.h"

class BattleManager;
class MapController;

// Owns the top-level mode: which scene roots are active, which panels are open, which music plays. Screens
// enter maps, leave battles and return to the camp through it.
class BattleModeController : public Singleton<BattleModeController>, public IBattleHost, public IMapHost {
 public:
  enum class SceneMode { MainMenu = 0, Map = 1, Battle = 2, Endless = 3 };

  // Set by the scene; missing references are skipped.
  Ref<SceneObject> mainMenuRoot, mapRoot, battleRoot;
  Ref<BattleManager> battleManager;
  Ref<MapController> mapController;
  std::string defaultMapId = "park";
  bool startInBattleMode = false;
  bool autoExitBattleOnEnd = false;  // only battles without a map encounter
  bool autoSaveInMainMenu = true, autoSaveBeforeMapEntry = true, autoSaveOnSuccessfulEvacuation = true;
  float mainMenuAutoSaveIntervalSeconds = 900;  // at least 60, real time
  bool recoverActivePartyManaInMap = true;

  bool IsInBattleMode() const { return currentMode_ == SceneMode::Battle; }
  bool IsInMapMode() const override { return currentMode_ == SceneMode::Map; }
  bool IsInEndlessMode() const { return currentMode_ == SceneMode::Endless; }
  bool HasMapMode() const { return mapRoot.Get() != nullptr; }

  void EnterMap(std::string mapId = {});
  void EnterMapFromDesc(const std::string& mapId) override;
  bool IsEightCharacterPartyMap(std::string_view mapId) const;
  void EnterBattle();  // without an encounter or a start prompt
  void EndBattle();    // returns to the exploration mode
  void ExitBattle() { EndBattle(); }
  void ExitToMainMenu() override;
  void OpenActivePartyPanel() const;  // the read-only character sheet of the exploring party

  // Endless runs. `endless` has the operations of the route panel.
  void OpenEndlessModePanel() { endlessEntry.OpenEndlessModePanel(); }  // the entry dialog or its lock
  bool EnterEndlessMode(int startFloor = 1);
  bool IsEndlessMode() const override;  // a run is under way; also during its battles
  bool DebugAdvanceEndlessFloors(int floorCount) { return endless.DebugAdvanceEndlessFloors(floorCount); }

  // For the result dialog.
  void HandleBattleResultPanelClosed() override { encounters.HandleResultClosed(); }
  void ExitToMainMenuAfterBattleFailure() override { returns.AfterBattleFailure(); }
  int ApplyActiveMapRewardedAdExpBonus(int baseExp) const override {
    return adRewards.ApplyCurrentMapRewardedAdExpBonus(baseExp);
  }

 protected:
  void OnCreated() override;
  void OnEnable() override;
  void OnStart() override;
  void OnUpdate() override;
  void OnDisable() override { encounters.CancelPendingBattleEntryTransition(false); }

 private:
  friend class EncounterBattles;
  friend class EndlessEntry;
  friend class EndlessRuns;
  friend class MapAdRewards;
  friend class MapReturns;
  void SetMode(SceneMode mode);
  void ShowPanelsOf(SceneMode mode);
  void HideMapTransientPanels();
  SceneMode GetExplorationReturnMode() const;
  // Building a land takes a frame by itself, and is when a phone most likely ends the game: so the camp is
  // saved first, and `enter` runs in the next frame.
  void SaveThenEnter(std::function<void()> enter);
  Routine EnterAfterSaving(std::function<void()> enter);
  void SaveBeforeEntry() const;
  void PrepareMapEntry();  // the game is saved already
  void ShowMap(const std::string& mapId);
  CharacterList GetCurrentMapExplorationParty() const;
  void TrySaveCurrent(const char* reason) const;
  void SaveSoon();  // once a new floor's pictures no longer take the processor
  Routine SaveAfterOpening();
  void ScheduleAutoSave();
  void ScheduleManaRecovery();
  void TryAutoSaveInMainMenuInterval();
  void TryRecoverActivePartyManaInMapInterval();
  void RecoverActivePartyManaInMap();

  SceneMode currentMode_ = SceneMode::MainMenu;
  bool isExploring_ = false;  // also while the party fights on the map
  RoutineHandle pendingSave_, entry_;
  double nextMainMenuAutoSaveRealtime_ = 0, nextMapManaRecoverRealtime_ = 0;  // 0: not scheduled

 public:
  // Collaborators.
  EncounterBattles encounters{*this};
  MapReturns returns{*this};
  MapAdRewards adRewards{*this};
  EndlessEntry endlessEntry{*this};
  EndlessRuns endless{*this};
};
