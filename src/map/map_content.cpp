/*
 * Registers the map's definition types in one call. MapController::Choose looks up the tutorial's
 * map and rule through the same Definitions.
 */
#include "map/map_content.h"

#include "map/map_profile.h"
#include "map/map_settings.h"

void RegisterMapDefinitions() {
  Definitions::Register<MapSettings, EndlessModeSettings, MapDefinitionSO, MapActionRuleSO, MapProfile,
                        MapButtonEntry, MapDropTableSO, MapBeastTrapTableSO, RarityTierTableSO,
                        MapQuestDefinitionSO, MapEventDefinitionSO, MapEventPoolSO>();
}
