/*
 * Registers the type of the capacity settings and builds the InventoryManager object under the
 * given parent. The build looks up the settings and the catalogue's three assets by fixed names,
 * which must match those in the game's data.
 */
#include "inventory/inventory_scene.h"

#include "engine/data/settings.h"
#include "inventory/inventory_manager.h"

void RegisterInventoryDefinitions() { Definitions::Register<InventoryCapacitySettings>(); }

void BuildInventoryManager(SceneObject& managers) {
  InventoryManager& inventory = managers.AddChild("InventoryManager").Add<InventoryManager>();
  inventory.capacity.settings = Settings<InventoryCapacitySettings>("InventoryCapacitySettings");
  ItemCatalogue& catalogue = inventory.catalogue;
  catalogue.itemDatabase = Definitions::Find<ItemDatabaseSO>("ItemDatabase");
  catalogue.affixPool = Definitions::Find<AffixPoolSO>("AffixPool_Main");
  catalogue.equipmentExclusiveTraitRollConfig =
      Definitions::Find<EquipmentExclusiveTraitRollConfigSO>("EquipmentExclusiveTraitRollConfig");
}
