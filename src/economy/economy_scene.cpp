/*
 * Gives each economy manager its own child object and passes in the definitions it works from. The
 * managers find one another as singletons at run time, so none is handed to another here.
 */
#include "economy/economy_scene.h"

#include "economy/building_manager.h"
#include "economy/building_unlock_service.h"
#include "economy/collection_buff_service.h"
#include "economy/market/black_market_manager.h"
#include "economy/tools/tool_resource_manager.h"
#include "economy/vehicles/vehicle_inventory_manager.h"
#include "engine/data/settings.h"

void BuildEconomyManagers(SceneObject& managers) {
  // Its CreationOrder of -10 puts its defaults in place before the buildings report their levels.
  managers.AddChild("BuildingUnlockService").Add<BuildingUnlockService>();
  managers.AddChild("BuildingManager").Add<BuildingManager>(Definitions::All<BuildingDefinitionSO>());
  // The databases are looked up by entry name, so renaming an entry means changing it here too.
  managers.AddChild("ToolResourceManager")
      .Add<ToolResourceManager>(Definitions::Find<ToolRecipeDatabaseSO>("ToolRecipeDatabase"));
  managers.AddChild("VehicleInventoryManager")
      .Add<VehicleInventoryManager>(Definitions::Find<VehicleDatabaseSO>("VehicleDatabase"));
  managers.AddChild("CollectionBuffService").Add<CollectionBuffService>();
  managers.AddChild("BlackMarketManager")
      .Add<BlackMarketManager>(&Settings<BlackMarketSettingsSO>("BlackMarketSettings"));
}
