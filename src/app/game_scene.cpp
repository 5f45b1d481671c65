/*
 * Builds the game's object tree in one pass. Managers gather under one object, the panel builders
 * receive the UIManager created near the start, and the mode controller is filled in bit by bit
 * with what later steps create. The order matters, since several steps use what an earlier one
 * returned.
 */
#include "app/game.h"
#include "basics/resources.h"
#include "battle/battle_manager.h"
#include "battle/battle_scene.h"
#include "characters/characters_scene.h"
#include "devtools/devtools_scene.h"
#include "economy/economy_scene.h"
#include "inventory/inventory_scene.h"
#include "kit/obj_pools.h"
#include "kit/ui_manager.h"
#include "map/map_controller.h"
#include "map/map_scene.h"
#include "map_screens/map_panels.h"
#include "persistence/persistence_scene.h"
#include "screens/camp/camp.h"
#include "screens/camp_scene.h"
#include "shell/login_home_page.h"
#include "shell/modes/battle_mode_controller.h"
#include "shell/shell_scene.h"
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
  BuildEconomyManagers(managers);
  BuildPanelLayers(root, panels);
  BuildShellWidgets(panels);
  BuildCampPanels(panels);
  BattleModeController& modes = BuildModes(managers);
  // Set before BuildDevTools, which is given the dereferenced root.
  modes.mainMenuRoot = BuildCamp(root);
  BuildDevTools(root, panels, *modes.mainMenuRoot);
  modes.battleManager = BuildBattleManager(managers);
  BuildSkillServices(managers);
  modes.battleRoot = root.AddChild("Battle");
  // Needs both battleRoot and battleManager, so it follows their assignments.
  BuildBattleScene(*modes.battleRoot, *modes.battleManager);
  BuildBattlePanels(panels);
  // The map starts inactive, unlike the battle root.
  SceneObject& mapRoot = root.AddInactiveChild("Map");
  MapController& map = BuildMapScene(mapRoot);
  BuildMapPanels(panels, map);
  modes.mapRoot = mapRoot;
  modes.mapController = map;
  BuildPersistenceManagers(managers);
  BuildShell(managers, panels);
  BuildTutorial(managers, panels);
  // The login page gets the camp's root, which has to exist by now.
  BuildLoginPage(root).mainPageRoot = modes.mainMenuRoot;
}
