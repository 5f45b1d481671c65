#include "items/item_definitions.h"

#include "items/affix_pool.h"
#include "items/building_material_data.h"
#include "items/charm.h"
#include "items/consumable_data.h"
#include "items/equipment_data.h"
#include "items/item_database.h"
#include "items/upgrade_stone.h"

void RegisterItemDefinitions() {
  Definitions::Register<ItemData>("ItemData");
  Definitions::Register<ConsumableItemData>("ConsumableItemData");
  Definitions::Register<BuildingMaterialItemData>("BuildingMaterialItemData");
  Definitions::Register<MaterialItemData>("MaterialItemData");
  Definitions::Register<ForgingOreData>("ForgingOreData");
  Definitions::Register<ReagentItemData>("ReagentItemData");
  Definitions::Register<EquipmentData>("EquipmentData");
  Definitions::Register<UpgradeStoneData>("UpgradeStoneData");
  Definitions::Register<CharacterCharmData>("CharacterCharmData");

  Definitions::Register<AffixPoolSO>("AffixPoolSO");
  Definitions::Register<CharacterCharmSetSO>("CharacterCharmSetSO");
  Definitions::Register<EquipmentExclusiveTraitRollConfigSO>("EquipmentExclusiveTraitRollConfigSO");
  Definitions::Register<ItemDatabaseSO>("ItemDatabaseSO");
  Definitions::Register<RarityConfig>("RarityConfig");
}
