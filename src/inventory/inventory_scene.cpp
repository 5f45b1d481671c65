#include "inventory/inventory_scene.h"

#include "inventory/inventory_manager.h"

void BuildInventoryManager(SceneObject& managers) {
  ItemCatalogue& catalogue = managers.AddChild("InventoryManager").Add<InventoryManager>().catalogue;
  catalogue.itemDatabase = Definitions::Find<ItemDatabaseSO>("ItemDatabase");
  catalogue.affixPool = Definitions::Find<AffixPoolSO>("AffixPool_Main");
  catalogue.equipmentExclusiveTraitRollConfig =
      Definitions::Find<EquipmentExclusiveTraitRollConfigSO>("EquipmentExclusiveTraitRollConfig");
}
