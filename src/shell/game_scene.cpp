/*
 * Builds the objects of the running game: the managers, the camp, the interface layers and the
 * panels on them. BuildGameScene hands the camp and two panels to BattleModeController, which from
 * then on decides when they show.
 */
#include "characters/characters_scene.h"
#include "economy/resources.h"
#include "engine/ui/canvas.h"
#include "shell/battle_mode_controller.h"
#include "shell/game.h"
#include "shell/kit/kit.h"
#include "shell/main_menu_panel.h"
#include "shell/obj_pools.h"
#include "shell/resource_panel.h"
#include "shell/shell_widgets.h"
#include "shell/ui_manager.h"

namespace {

// The camp: what lies behind the main menu.
SceneObject& BuildCamp(SceneObject& root) {
  // The order of -10 puts the camp behind the interface canvas at 0.
  SceneObject& camp = AddOverlayCanvas(root, "Camp", -10);
  kit::AddColor(camp, "Sky", RectTransform::Fill(), Color::Hex(0x20262d));
  kit::AddPicture(camp, "Ground", RectTransform::AtBottom(0, 0, 1080, 1440), "scenes/scene-camp");
  return camp;
}

void BuildLayers(SceneObject& root, UIManager& manager) {
  SceneObject& canvas = AddOverlayCanvas(root, "Interface", 0);
  for (auto [layer, name] : {std::pair{UILayer::Base, "BaseLayer"},
                             {UILayer::Popup, "PopupLayer"},
                             {UILayer::Overlay, "OverlayLayer"}})
    manager.SetLayerRoot(layer, AddRect(canvas, name, RectTransform::Fill()));
}

}  // namespace

void BuildGameScene(SceneObject& root) {
  SceneObject& managers = root.AddChild("Managers");
  UIManager& panels = managers.AddChild("UIManager").Add<UIManager>();
  managers.AddChild("ObjPools").Add<ObjPools>();
  managers.AddChild("ResourceService")
      .Add<ResourceService>(Definitions::Find<ResourceConfigSO>("ResourceConfig"));
  BuildCharacterManagers(managers);
  BuildLayers(root, panels);
  // The layer roots exist only after BuildLayers, and both are dereferenced here.
  SceneObject& base = *panels.GetLayerRoot(UILayer::Base);
  BuildShellWidgets(base, *panels.GetLayerRoot(UILayer::Overlay));
  auto& modes = managers.AddChild("BattleModeController").Add<BattleModeController>();
  // As the main menu's root, the camp is switched on and off with that mode.
  modes.mainMenuRoot = BuildCamp(root);
  modes.mainMenuPanel = AddPanel<MainMenuPanel>(base, "MainMenuPanel");
  // Looked up rather than created, so it must come after the step that puts the panel under the
  // base layer.
  modes.resourcePanel = base.FindInChildren<ResourcePanel>(SceneObject::Which::All);
}
