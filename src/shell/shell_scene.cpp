/*
 * Assembles the shell by adding panels to their UI layers and components to new children of the
 * managers object. The settings go on the popup layer and notifications on the overlay layer.
 */
#include "shell/shell_scene.h"

#include "kit/floating_gain_text.h"
#include "kit/notification_panel.h"
#include "shell/main_menu_panel.h"
#include "shell/modes/battle_mode_controller.h"
#include "shell/red_dot_service.h"
#include "shell/resource_panel.h"
#include "shell/settings_panel.h"

void BuildShellWidgets(UIManager& panels) {
  // The width of 600 holds both amounts, the second of which ends at 552.
  AddPanel<ResourcePanel>(panels, UILayer::Base, RectTransform::At(0, 0, 600, 140));
  AddPanel<NotificationPanel>(panels, UILayer::Overlay);
  ObjPools::EnsureInstance().AddPool({FloatingGainText::PoolTag, BuildFloatingGainText, 2});
}

BattleModeController& BuildModes(SceneObject& managers) {
  return managers.AddChild("BattleModeController").Add<BattleModeController>();
}

void BuildShell(SceneObject& managers, UIManager& panels) {
  AddPanel<MainMenuPanel>(panels, UILayer::Base);
  AddPanel<SettingsPanel>(panels, UILayer::Popup);
  managers.AddChild("RedDotService").Add<RedDotService>();
}
