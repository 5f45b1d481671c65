/*
 * Registers the definition classes of the item code with Definitions, in one function.
 */
#include "items/item_definitions.h"

#include "items/building_material_data.h"
#include "items/consumable_data.h"
#include "items/equipment/affix_pool.h"
#include "items/equipment/charm.h"
#include "items/equipment/equipment_data.h"
#include "items/equipment/upgrade_stone.h"
#include "items/item_database.h"

void RegisterItemDefinitions() {
  // ForgingOreData is listed beside MaterialItemData although it adds no fields, since its class
  // alone sets it apart.
  Definitions::Register<ItemData, ConsumableItemData, BuildingMaterialItemData, MaterialItemData,
                        ForgingOreData, ReagentItemData, EquipmentData, UpgradeStoneData,
                        CharacterCharmData>();

  Definitions::Register<AffixPoolSO, CharacterCharmSetSO, EquipmentExclusiveTraitRollConfigSO, ItemDatabaseSO,
                        RarityConfig>();
}
