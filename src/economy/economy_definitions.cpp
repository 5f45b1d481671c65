/*
 * Hands the economy's definition classes to the loader. BuildEconomyManagers asks Definitions for
 * several of them, such as the buildings and the tool and vehicle databases, so registration has
 * to come before loading and scene building.
 */
#include "economy/economy_definitions.h"

#include "basics/resources.h"
#include "economy/building_definition.h"
#include "economy/gold_prices.h"
#include "economy/market/black_market_settings.h"
#include "economy/reagent_crafting_service.h"
#include "economy/tools/tool_definition.h"
#include "items/vehicle_definition.h"

void RegisterEconomyDefinitions() {
  Definitions::Register<ResourceConfigSO, BuildingDefinitionSO, VehicleDefinitionSO, VehicleDatabaseSO>();
  Definitions::Register<ToolResourceDefinitionSO, ToolCraftRecipeSO, ToolRecipeDatabaseSO>();
  Definitions::Register<BlackMarketSettingsSO, GoldPrices, ReagentRecipeBook>();
}
