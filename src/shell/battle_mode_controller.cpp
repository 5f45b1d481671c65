/*
 * Switches the scene between modes. SetMode is the single path: it records the mode, then sets the
 * music, the scene roots and the managed panels to match. OnStart gathers those panels once, so
 * the scene has to assign them before that.
 */
#include "shell/battle_mode_controller.h"

#include <algorithm>

#include "engine/core/clock.h"
#include "shell/audio_manager.h"
#include "shell/ui_audio.h"

void BattleModeController::OnStart() {
  for (const auto& panel : {mainMenuPanel, resourcePanel})
    if (panel && std::ranges::find(managedPanels_, panel) == managedPanels_.end())
      managedPanels_.push_back(panel);
  // Lasts until the end of OnStart, so opening the first panels makes no interface sound.
  UIAudio::Suppress silent;
  SetMode(SceneMode::MainMenu);
}

void BattleModeController::OnUpdate() { TryAutoSaveInMainMenuInterval(); }

void BattleModeController::SetMode(SceneMode mode) {
  currentMode_ = mode;
  PlayMusicOf(mode);
  if (mainMenuRoot) mainMenuRoot->SetActive(mode == SceneMode::MainMenu);
  // The map stays active under a battle. Endless matches none of the three roots, so it turns them
  // all off.
  if (mapRoot) mapRoot->SetActive(mode == SceneMode::Map || mode == SceneMode::Battle);
  if (battleRoot) battleRoot->SetActive(mode == SceneMode::Battle);
  ShowPanelsOf(mode);
  if (mode == SceneMode::MainMenu)
    nextMainMenuAutoSaveRealtime_ = Clock::RealNow() + std::max(mainMenuAutoSaveIntervalSeconds, 60.0f);
}

void BattleModeController::PlayMusicOf(SceneMode mode) {
  AudioManager* audio = AudioManager::Instance();
  if (!audio) return;
  // The other modes request no track here.
  if (mode == SceneMode::MainMenu) audio->PlayBgm(AudioManager::MainMenuBgmId, 0.3f);
  if (mode == SceneMode::Map) audio->PlayBgm(AudioManager::MapBgmId, 0.3f);
}

std::vector<UIPanel*> BattleModeController::AllowedPanels(SceneMode mode) const {
  std::vector<UIPanel*> allowed;
  // Any other mode leaves the list empty, which makes ShowPanelsOf close every managed panel.
  if (mode == SceneMode::MainMenu) allowed = {mainMenuPanel.Get(), resourcePanel.Get()};
  return allowed;
}

void BattleModeController::ShowPanelsOf(SceneMode mode) {
  auto allowed = AllowedPanels(mode);
  for (const auto& panel : managedPanels_) {
    if (!panel) continue;
    if (std::ranges::find(allowed, panel.Get()) != allowed.end())
      panel->Open();
    else
      panel->Close();
  }
}

void BattleModeController::ExitToMainMenu() { SetMode(SceneMode::MainMenu); }

void BattleModeController::TryAutoSaveInMainMenuInterval() {}
