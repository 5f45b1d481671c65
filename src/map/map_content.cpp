#include "map/map_content.h"

#include "map/endless/endless_mode_settings.h"
#include "map/map_profile.h"

void RegisterMapDefinitions() {
  Definitions::Register<EndlessModeSettings, MapDefinitionSO, MapActionRuleSO, MapProfile, MapButtonEntry,
                        MapDropTableSO, MapBeastTrapTableSO, RarityTierTableSO, MapQuestDefinitionSO,
                        MapEventDefinitionSO, MapEventPoolSO>();
}
