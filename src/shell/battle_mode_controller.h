#pragma once
#include <string>
#include <vector>

#include "engine/core/object.h"
#include "shell/ui_panel.h"

// Owns the top-level mode of the running game: which part of the scene lives, which panels may be open, which
// music plays. Every screen enters a map, leaves a battle and goes home through it.
class BattleModeController : public Singleton<BattleModeController> {
 public:
  enum class SceneMode { MainMenu = 0, Map = 1, Battle = 2, Endless = 3 };

  bool IsInBattleMode() const { return currentMode_ == SceneMode::Battle; }
  bool IsInMapMode() const { return currentMode_ == SceneMode::Map; }
  bool IsInEndlessMode() const { return currentMode_ == SceneMode::Endless; }

  // Home, from anywhere.
  void ExitToMainMenu();

  // Filled by the scene; what is missing is skipped.
  Ref<SceneObject> mainMenuRoot, mapRoot, battleRoot;
  Ref<UIPanel> mainMenuPanel, resourcePanel;
  bool autoSaveInMainMenu = true;
  float mainMenuAutoSaveIntervalSeconds = 900;  // at least 60

 protected:
  void OnStart() override;
  void OnUpdate() override;

 private:
  void SetMode(SceneMode mode);
  void ShowPanelsOf(SceneMode mode);
  void PlayMusicOf(SceneMode mode);
  std::vector<UIPanel*> AllowedPanels(SceneMode mode) const;
  void TryAutoSaveInMainMenuInterval();

  SceneMode currentMode_ = SceneMode::MainMenu;
  std::vector<Ref<UIPanel>> managedPanels_;
  double nextMainMenuAutoSaveRealtime_ = 0;  // 0: not scheduled
};
