#include "economy/economy_definitions.h"

#include "economy/building_definition.h"
#include "economy/resources.h"
#include "economy/vehicle_definition.h"

void RegisterEconomyDefinitions() {
  Definitions::Register<ResourceConfigSO>("ResourceConfigSO");
  Definitions::Register<BuildingDefinitionSO>("BuildingDefinitionSO");
  Definitions::Register<VehicleDefinitionSO>("VehicleDefinitionSO");
  Definitions::Register<VehicleDatabaseSO>("VehicleDatabaseSO");
}
