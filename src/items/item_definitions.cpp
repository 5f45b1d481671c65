#include "items/item_definitions.h"

#include "items/affix_pool.h"
#include "items/building_material_data.h"
#include "items/charm.h"
#include "items/consumable_data.h"
#include "items/equipment_data.h"
#include "items/item_database.h"
#include "items/upgrade_stone.h"

void RegisterItemDefinitions() {
  Definitions::Register<ItemData, ConsumableItemData, BuildingMaterialItemData, MaterialItemData,
                        ForgingOreData, ReagentItemData, EquipmentData, UpgradeStoneData,
                        CharacterCharmData>();

  Definitions::Register<AffixPoolSO, CharacterCharmSetSO, EquipmentExclusiveTraitRollConfigSO, ItemDatabaseSO,
                        RarityConfig>();
}
