#include "map/map_content.h"

#include "map/map_profile.h"

void RegisterMapDefinitions() {
  Definitions::Register<MapDefinitionSO, MapActionRuleSO, MapProfile, MapButtonEntry, MapDropTableSO,
                        RarityTierTableSO, MapQuestDefinitionSO>();
}
