/*
 * Switches the game between camp, map, battle and endless mode, and saves around those switches.
 * Entry and exit methods first settle what is pending, such as a battle transition or an endless
 * run, and then call SetMode, which brings roots, music, panels and map input in line with the new
 * mode. A flag for exploring outlasts a battle, so that EndBattle knows where to return. OnUpdate
 * drives two timers on real time, one saving in the camp and one restoring mana on a map.
 * Encounters, runs, returns and ad rewards are left to the collaborator objects.
 */
#include "shell/modes/battle_mode_controller.h"

#include <algorithm>
#include <optional>

#include "battle/battle_manager.h"
#include "battle/panels/battle_hud_panel.h"
#include "battle/panels/battle_result_panel.h"
#include "battle/panels/battle_start_prompt_panel.h"
#include "characters/player_manager.h"
#include "economy/market/black_market_manager.h"
#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/core/text.h"
#include "engine/draw/preload_picture.h"
#include "kit/notification_panel.h"
#include "kit/sound/audio_manager.h"
#include "kit/sound/ui_audio.h"
#include "kit/ui_manager.h"
#include "map/map_controller.h"
#include "map_screens/endless/endless_mode_panel.h"
#include "map_screens/formation/map_enemy_preview_panel.h"
#include "map_screens/loot/map_node_search_loot_panel.h"
#include "map_screens/map_beast_trap_panel.h"
#include "map_screens/map_desc_panel.h"
#include "map_screens/map_event_panel.h"
#include "map_screens/map_node_action_panel.h"
#include "map_screens/maps_panel.h"
#include "map_screens/quest_panel.h"
#include "persistence/accounts/login_service.h"
#include "persistence/save/save_manager.h"
#include "screens/character/character_attribute_panel.h"
#include "screens/forge/equip_upgrade_panel.h"
#include "shell/main_menu_panel.h"
#include "shell/resource_panel.h"

namespace {

using SceneMode = BattleModeController::SceneMode;

// Gives every panel type the same function signature, so that finders for different classes fit in
// one table.
template <class T>
UIPanel* Panel() {
  return FindPanel<T>();
}

// Panels switched by SetMode, and the mode that opens each. Every mode change closes those without a mode.
struct ManagedPanel {
  // A finder instead of a pointer: the panel is looked up anew at each mode change, and one that
  // does not exist is skipped.
  UIPanel* (*find)();
  std::optional<SceneMode> mode;
};
constexpr ManagedPanel ManagedPanels[] = {
    {&Panel<MainMenuPanel>, SceneMode::MainMenu},
    {&Panel<ResourcePanel>, SceneMode::MainMenu},
    {&Panel<EquipUpgradePanel>},
    {&Panel<CharacterAttributePanel>},
    {&Panel<MapsPanel>},
    {&Panel<EndlessModePanel>, SceneMode::Endless},
    {&Panel<MapDescPanel>},
    {&Panel<MapEnemyPreviewPanel>},
    {&Panel<MapNodeSearchLootPanel>},
    {&Panel<MapEventPanel>},
    {&Panel<MapBeastTrapPanel>},
    {&Panel<QuestPanel>},
    {&Panel<BattleHUDPanel>, SceneMode::Battle},
    {&Panel<BattleResultPanel>},
    {&Panel<BattleStartPromptPanel>},
};

// Merely logs; a missing panel does not stop the mode switching.
template <class T>
void WarnIfMissing(const char* field, const char* advice) {
  if (!FindPanel<T>()) Log::Warning("BattleModeController", "{} is not assigned. {}", field, advice);
}

void WarnAboutMissingPanels() {
  WarnIfMissing<MapsPanel>("mapPanel", "Assign MapsPanel to ensure mode switching can close/open it.");
  WarnIfMissing<EndlessModePanel>("endlessModePanel",
                                  "Assign EndlessModePanel for endless-floor progression UI.");
  WarnIfMissing<ResourcePanel>("resourcePanel",
                               "Assign ResourcePanel if gold HUD should follow mode visibility.");
  WarnIfMissing<BattleHUDPanel>("battleHudPanel",
                                "Assign BattleHUDPanel so the escape UI can open in battle mode.");
  WarnIfMissing<MapEventPanel>("mapEventPanel",
                               "Assign MapEventPanel so random event buttons can open their event UI.");
  WarnIfMissing<BattleStartPromptPanel>(
      "battleStartPromptPanel",
      "Assign BattleStartPromptPanel in the inspector to play the battle intro prompt.");
}

}  // namespace

void BattleModeController::OnCreated() {
  IBattleHost::Provide();
  IMapHost::Provide();
}

void BattleModeController::OnEnable() {
  encounters.ListenToBattleAndMap();
  endless.ListenToMap();
  // A phone may kill a paused app. What an endless run has brought is kept however it ends; what lies in the
  // bag on a land must be carried home first, so nothing is saved there.
  auto save = [this] {
    // Drops a delayed floor save, since during a run the save below stores the same progress at
    // once.
    pendingSave_.Stop();
    // The camp is already built behind the login page, so MainMenu alone does not mean that
    // somebody has logged in.
    const bool inCamp = currentMode_ == SceneMode::MainMenu && LoginService::IsLoggedIn();
    if (inCamp || IsEndlessMode()) TrySaveCurrent("leaving");
  };
  Listen(App::Paused, [save](bool paused) {
    if (paused) save();
  });
  Listen(App::Quitting, save);
}

void BattleModeController::OnStart() {
  WarnAboutMissingPanels();
  // The handler may be called after this controller is gone, so it holds a Ref and checks it on
  // each press.
  if (auto* actions = MapNodeActionPanel::Instance())
    actions->SetTeamButtonHandler([self = Ref<BattleModeController>(*this)] {
      if (self) self->OpenActivePartyPanel();
    });
  // Lives until OnStart returns and thus spans the panels opened by the first mode.
  UIAudio::Suppress silent;
  if (startInBattleMode)
    EnterBattle();
  else
    SetMode(SceneMode::MainMenu);
}

void BattleModeController::OnUpdate() {
  TryAutoSaveInMainMenuInterval();
  TryRecoverActivePartyManaInMapInterval();
}

// The mode and the exploring flag are set before anything that depends on them. The roots come
// next, then the panels, then map input, and last the timer of the mode just entered.
void BattleModeController::SetMode(SceneMode mode) {
  currentMode_ = mode;
  if (AudioManager* audio = AudioManager::Instance()) {
    // Battles keep the music that is playing.
    if (mode == SceneMode::MainMenu) audio->PlayBgm(AudioManager::MainMenuBgmId, 0.3f);
    if (mode == SceneMode::Map) audio->PlayBgm(AudioManager::MapBgmId, 0.3f);
  }
  if (mainMenuRoot) mainMenuRoot->SetActive(mode == SceneMode::MainMenu);
  // Battle leaves the flag as it was. From Map to Battle it stays true, so the map root remains
  // active and the battle returns to the map; a battle begun in the camp keeps false and returns
  // to the camp.
  if (mode != SceneMode::Battle) isExploring_ = mode == SceneMode::Map;
  if (mapRoot) mapRoot->SetActive(isExploring_);
  if (battleRoot) battleRoot->SetActive(mode == SceneMode::Battle);
  ShowPanelsOf(mode);
  if (mode != SceneMode::Map) HideMapTransientPanels();
  if (mapController) {
    if (mode == SceneMode::Map) {
      mapController->SetNodeInputBlocked(false);
      mapController->FocusOnCurrentNode();
    } else {
      // Applies to battles too: the map root may still be active beneath one, so its nodes must
      // not take input, and a pause set on the map must not linger.
      mapController->SetMapPaused(false);
      mapController->SetNodeInputBlocked(true);
    }
  }
  UIManager::Require().Close<BattleResultPanel>();
  // Each arrival in the camp starts a full interval, so time spent elsewhere does not trigger a
  // save at once.
  if (mode == SceneMode::MainMenu) ScheduleAutoSave();
  if (mode == SceneMode::Map) ScheduleManaRecovery();
}

void BattleModeController::ShowPanelsOf(SceneMode mode) {
  for (const ManagedPanel& managed : ManagedPanels) {
    UIPanel* panel = managed.find();
    if (!panel) continue;
    // An empty optional never equals a mode, which sends the panels without one to Close.
    if (managed.mode == mode)
      panel->Open();
    else
      panel->Close();
  }
}

void BattleModeController::HideMapTransientPanels() {
  if (auto* actions = MapNodeActionPanel::Instance()) actions->Hide();
  MapEventPanel::TryCloseInstance();
}

// Once a map is built, its own party counts; before that, the active party stands in.
CharacterList BattleModeController::GetCurrentMapExplorationParty() const {
  if (mapController && mapController->IsBuilt()) return mapController->GetCurrentExplorationPartyCharacters();
  return PlayerManager::Require().GetActivePartyCharacters(PlayerManager::MaxActivePartySize);
}

void BattleModeController::OpenActivePartyPanel() const {
  const CharacterList party = GetCurrentMapExplorationParty();
  if (party.empty()) return;
  UIManager::Require().Open<CharacterAttributePanel>(
      CharacterAttributePanelContext{.characters = party, .readOnly = true});
}

void BattleModeController::TrySaveCurrent(const char* reason) const {
  if (SaveManager* saves = SaveManager::Instance())
    saves->SaveCurrent();
  else
    Log::Warning("BattleModeController", "Auto save skipped: SaveManager is missing. reason={}", reason);
}

// One waiting save is enough for several calls, because it stores the state at the moment it runs,
// not at the moment of the call.
void BattleModeController::SaveSoon() {
  if (!pendingSave_) pendingSave_ = StartRoutine(SaveAfterOpening());
}

Routine BattleModeController::SaveAfterOpening() {
  co_await WaitReal(0.5f);
  TrySaveCurrent("new floor");
}

void BattleModeController::ScheduleAutoSave() {
  // Settings below a minute are raised: 10 gives 60, while the default 900 stays.
  nextMainMenuAutoSaveRealtime_ = Clock::RealNow() + std::max(mainMenuAutoSaveIntervalSeconds, 60.0f);
}

void BattleModeController::ScheduleManaRecovery() {
  if (mapController)
    nextMapManaRecoverRealtime_ =
        Clock::RealNow() + std::max(mapController->settings.mapManaRecoverIntervalSeconds, 0.1f);
}

// Zero means not scheduled. Being logged out resets it, so the first pass after login only sets
// the time and the first save follows a whole interval later.
void BattleModeController::TryAutoSaveInMainMenuInterval() {
  if (!LoginService::IsLoggedIn()) {
    nextMainMenuAutoSaveRealtime_ = 0;
    return;
  }
  if (!autoSaveInMainMenu || currentMode_ != SceneMode::MainMenu) return;
  bool scheduled = nextMainMenuAutoSaveRealtime_ > 0;
  if (scheduled && Clock::RealNow() < nextMainMenuAutoSaveRealtime_) return;
  // Set before saving, so that without a SaveManager the warning comes once per interval and not
  // on every frame.
  ScheduleAutoSave();
  if (scheduled) TrySaveCurrent("main menu interval");
}

void BattleModeController::TryRecoverActivePartyManaInMapInterval() {
  if (!recoverActivePartyManaInMap || currentMode_ != SceneMode::Map || !mapController) return;
  if (Clock::RealNow() < nextMapManaRecoverRealtime_) return;
  ScheduleManaRecovery();
  RecoverActivePartyManaInMap();
}

// Each living member who is not seriously injured and lacks mana gets a share of the maximum, but
// no less than the minimum. With a share of 0.1 and a minimum of 8, a maximum of 50 gives max(8,
// 5) = 8 and one of 200 gives 20.
void BattleModeController::RecoverActivePartyManaInMap() {
  const MapSettings& settings = mapController->settings;
  // Used as a fraction despite its name: 10 would be clamped to 1, the whole maximum.
  const float share = Clamp01(settings.mapManaRecoverMaxManaPercent);
  const float least = std::max(settings.mapManaRecoverMinimum, 0.0f);
  for (const CharacterPtr& member : GetCurrentMapExplorationParty()) {
    if (!member->IsAlive() || member->RecoveryState() == CharacterRecoveryState::SeriouslyInjured) continue;
    CharacterStats& stats = member->Stats();
    float maxMana = std::max(stats.maxMana.GetValue(), 0.0f);
    if (maxMana > 0 && stats.currentMana < maxMana) stats.RestoreMana(std::max(least, share * maxMana));
  }
}

bool BattleModeController::IsEndlessMode() const { return mapController && mapController->IsEndlessMode(); }

SceneMode BattleModeController::GetExplorationReturnMode() const {
  // Must come first: Endless mode clears the exploring flag, so a battle during a run would
  // otherwise return to the camp.
  if (IsEndlessMode()) return SceneMode::Endless;
  return isExploring_ ? SceneMode::Map : SceneMode::MainMenu;
}

// While one entry is waiting, a further request is dropped together with its function.
void BattleModeController::SaveThenEnter(std::function<void()> enter) {
  if (!entry_) entry_ = StartRoutine(EnterAfterSaving(std::move(enter)));
}

// Takes the function by value, because the routine outlives the call that started it and a
// reference would dangle after the frame's wait.
Routine BattleModeController::EnterAfterSaving(std::function<void()> enter) {
  SaveBeforeEntry();
  co_await NextFrame();
  enter();
}

void BattleModeController::SaveBeforeEntry() const {
  if (autoSaveBeforeMapEntry) TrySaveCurrent("map entry");
}

void BattleModeController::PrepareMapEntry() {
  if (battleManager && battleManager->IsBattleRunning()) battleManager->StopBattle();
  for (const char* scene : {"scenes/scene-battle", "scenes/scene-locker", "scenes/scene-bag"})
    PreloadPicture(scene);
}

void BattleModeController::EnterMap(std::string mapId) {
  if (IsBlank(mapId)) mapId = defaultMapId;
  adRewards.ActivateRewardedAdMapExpBonusForCurrentMap(mapId);
  // Going from one map directly to another does not save, as the bag has not been carried home.
  if (currentMode_ != SceneMode::Map) SaveBeforeEntry();
  ShowMap(mapId);
}

void BattleModeController::EnterMapFromDesc(const std::string& mapId) {
  // SaveThenEnter would refuse a second request anyway, but by then the experience bonus would
  // have been switched to the other map.
  if (entry_) return;
  adRewards.ActivateRewardedAdMapExpBonusForCurrentMap(mapId);
  // The id is captured by copy, since the caller's string may be gone by the next frame.
  SaveThenEnter([this, mapId] {
    ShowMap(mapId);
    UIManager::Require().Close<MapsPanel>();
    UIManager::Require().Close<MapDescPanel>();
  });
}

void BattleModeController::ShowMap(const std::string& mapId) {
  encounters.CancelPendingBattleEntryTransition(true);
  encounters.ForgetMap();
  // Without a map root there is nothing to explore, so the game goes straight into a battle.
  if (!HasMapMode()) return EnterBattle();
  if (!mapController) return;
  if (currentMode_ != SceneMode::Map) {
    endless.EndRun();
    PrepareMapEntry();
    // Has to precede SetMode, which activates the map root; the map to open is chosen explicitly
    // below.
    mapController->SkipNextOnEnableAutoOpen();
    SetMode(SceneMode::Map);
  }
  if (mapController->OpenMap(mapId)) {
    returns.BeginMapVisit();
    BlackMarketManager::Require().NotifyBattleMapEntered();
    UIAudio::PlayJingle("sfx_door_open");  // the camp's gate
  } else {
    // Don't leave the player on an empty map.
    NotificationPanel::Push("地图无法打开。");
    // Also clears the experience bonus that was activated for this map before the attempt.
    ExitToMainMenu();
  }
}

bool BattleModeController::EnterEndlessMode(int startFloor) {
  SaveBeforeEntry();
  return endless.EnterEndlessMode(startFloor);
}

bool BattleModeController::IsEightCharacterPartyMap(std::string_view mapId) const {
  return mapController && mapController->IsEightCharacterPartyMap(mapId);
}

void BattleModeController::EnterBattle() {
  if (IsInBattleMode()) return;
  SetMode(SceneMode::Battle);
  if (!battleManager) return;
  // Clears the action rule and party that a map encounter may have set, so they do not carry over
  // into this battle.
  battleManager->SetActiveMapActionRule({});
  battleManager->ClearPendingMapParty();
  if (battleManager->PrepareBattle())
    battleManager->StartPreparedBattle();
  else
    EndBattle();  // an empty battlefield has no exit
}

void BattleModeController::EndBattle() {
  // Comes before the mode check, so that a battle still in transition is called off even though
  // Battle mode has not begun.
  encounters.CancelPendingBattleEntryTransition(true);
  if (currentMode_ != SceneMode::Battle) return;
  if (battleManager && battleManager->IsBattleRunning()) battleManager->StopBattle();
  if (mapController) mapController->SkipNextOnEnableAutoOpen();
  SetMode(GetExplorationReturnMode());
}

// Leaves any mode for good: unlike EndBattle, it also stops a battle that is prepared but not
// running, and it ends the run and forgets the timeout and bonus, so none of them reaches the next
// visit.
void BattleModeController::ExitToMainMenu() {
  encounters.CancelPendingBattleEntryTransition(true);
  if (battleManager && (battleManager->IsBattleRunning() || battleManager->IsBattlePrepared()))
    battleManager->StopBattle();
  endless.EndRun();
  returns.ForgetTimeout();
  adRewards.ClearExpBonus();
  SetMode(SceneMode::MainMenu);
}
