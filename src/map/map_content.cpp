#include "map/map_content.h"

#include "map/map_profile.h"

void RegisterMapDefinitions() {
  Definitions::Register<MapDefinitionSO>("MapDefinitionSO");
  Definitions::Register<MapActionRuleSO>("MapActionRuleSO");
  Definitions::Register<MapProfile>("MapProfile");
  Definitions::Register<MapButtonEntry>("MapButtonEntry");
  Definitions::Register<MapDropTableSO>("MapDropTableSO");
  Definitions::Register<RarityTierTableSO>("RarityTierTableSO");
}
