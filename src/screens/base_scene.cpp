#include "screens/base_scene.h"

#include "economy/building_manager.h"
#include "economy/building_unlock_service.h"
#include "screens/recruit_panel.h"
#include "screens/team_panel.h"

void BuildBaseManagers(SceneObject& managers) {
  managers.AddChild("BuildingUnlockService").Add<BuildingUnlockService>();
  managers.AddChild("BuildingManager").Add<BuildingManager>(Definitions::All<BuildingDefinitionSO>());
}

void BuildBasePanels(SceneObject& baseLayerRoot) {
  auto& team = AddPanel<TeamPanel>(baseLayerRoot, "TeamPanel");
  team.recruitPanel = AddPanel<RecruitPanel>(baseLayerRoot, "RecruitPanel");
}
