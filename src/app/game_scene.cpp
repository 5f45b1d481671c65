#include "app/game.h"
#include "basics/resources.h"
#include "battle/battle_manager.h"
#include "battle/battle_scene.h"
#include "characters/characters_scene.h"
#include "devtools/devtools_scene.h"
#include "inventory/inventory_scene.h"
#include "kit/obj_pools.h"
#include "kit/ui_manager.h"
#include "map/map_controller.h"
#include "map/map_scene.h"
#include "map_screens/map_panels.h"
#include "persistence/persistence_scene.h"
#include "screens/base_scene.h"
#include "screens/camp/camp.h"
#include "screens/inventory/inventory_panel.h"
#include "shell/battle_mode_controller.h"
#include "shell/login_home_page.h"
#include "shell/main_menu_panel.h"
#include "shell/red_dot_service.h"
#include "shell/settings_panel.h"
#include "shell/shell_widgets.h"
#include "skills/skills_scene.h"
#include "tutorial/tutorial_scene.h"

void BuildGameScene(SceneObject& root) {
  SceneObject& managers = root.AddChild("Managers");
  UIManager& panels = managers.AddChild("UIManager").Add<UIManager>();
  managers.AddChild("ObjPools").Add<ObjPools>();
  managers.AddChild("ResourceService")
      .Add<ResourceService>(Definitions::Find<ResourceConfigSO>("ResourceConfig"));
  BuildCharacterManagers(managers);
  BuildInventoryManager(managers);
  BuildBaseManagers(managers);
  BuildPanelLayers(root, panels);
  BuildShellWidgets(panels);
  BuildBasePanels(panels);
  BuildInventory(panels);
  auto& modes = managers.AddChild("BattleModeController").Add<BattleModeController>();
  modes.mainMenuRoot = BuildCamp(root);
  BuildDevTools(root, panels, *modes.mainMenuRoot);
  modes.battleManager = BuildBattleManager(managers);
  BuildSkillServices(managers);
  modes.battleRoot = root.AddChild("Battle");
  BuildBattleScene(*modes.battleRoot, *modes.battleManager);
  BuildBattlePanels(panels);
  SceneObject& mapRoot = root.AddInactiveChild("Map");
  MapController& map = BuildMapScene(mapRoot);
  BuildMapPanels(panels, map);
  modes.mapRoot = mapRoot;
  modes.mapController = map;
  AddPanel<MainMenuPanel>(panels, UILayer::Base);
  AddPanel<SettingsPanel>(panels, UILayer::Popup);
  BuildPersistenceManagers(managers);
  managers.AddChild("RedDotService").Add<RedDotService>();
  BuildTutorial(managers, panels);
  BuildLoginPage(root).mainPageRoot = modes.mainMenuRoot;
}
