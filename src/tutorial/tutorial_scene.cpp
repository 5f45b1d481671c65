/*
 * Registers the settings type and builds the tutorial's panels and manager, which is given the
 * settings found under a fixed path.
 */
#include "tutorial/tutorial_scene.h"

#include "kit/ui_manager.h"
#include "tutorial/tutorial_manager.h"
#include "tutorial/tutorial_map_hint_panel.h"
#include "tutorial/tutorial_overlay_panel.h"

void RegisterTutorialDefinitions() { Definitions::Register<TutorialSettingsSO>(); }

void BuildTutorial(SceneObject& managers, UIManager& panels) {
  AddPanel<TutorialMapHintPanel>(panels, UILayer::Overlay);
  AddPanel<TutorialOverlayPanel>(panels, UILayer::Overlay);
  // Added last, when both panels have already been added.
  managers.AddChild("TutorialManager")
      .Add<TutorialManager>(Definitions::Find<TutorialSettingsSO>("Tutorial/TutorialSettings"));
}
