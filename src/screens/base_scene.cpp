/*
 * Adds the base's managers and panels to the objects that the caller passes in. The definitions
 * are looked up while the managers are being added, so they must be available by then.
 */
#include "screens/base_scene.h"

#include "economy/building_manager.h"
#include "economy/building_unlock_service.h"
#include "economy/tools/tool_resource_manager.h"
#include "economy/vehicles/vehicle_inventory_manager.h"
#include "screens/ads/rewarded_ad_daily_reward_panel.h"
#include "screens/character/character_attribute_panel.h"
#include "screens/team/recruit_panel.h"
#include "screens/team/team_panel.h"

void BuildBaseManagers(SceneObject& managers) {
  managers.AddChild("BuildingUnlockService").Add<BuildingUnlockService>();
  managers.AddChild("BuildingManager").Add<BuildingManager>(Definitions::All<BuildingDefinitionSO>());
  managers.AddChild("ToolResourceManager")
      .Add<ToolResourceManager>(Definitions::Find<ToolRecipeDatabaseSO>("ToolRecipeDatabase"));
  managers.AddChild("VehicleInventoryManager")
      .Add<VehicleInventoryManager>(Definitions::Find<VehicleDatabaseSO>("VehicleDatabase"));
}

void BuildBasePanels(UIManager& panels) {
  // The team panel comes first because it holds references to the recruit and attribute panels,
  // which are filled in as those are made. The daily reward panel is linked to nothing here and
  // goes on the popup layer.
  auto& team = AddPanel<TeamPanel>(panels, UILayer::Base);
  team.recruitPanel = AddPanel<RecruitPanel>(panels, UILayer::Base);
  AddPanel<RewardedAdDailyRewardPanel>(panels, UILayer::Popup);
  team.characterAttributePanel = AddPanel<CharacterAttributePanel>(panels, UILayer::Base);
}
