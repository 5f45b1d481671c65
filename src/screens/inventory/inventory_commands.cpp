#include "screens/inventory/inventory_commands.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

void InventoryCommands::Bind() { Unwritten("InventoryCommands::Bind"); }
void InventoryCommands::RefreshButtons() { Unwritten("InventoryCommands::RefreshButtons"); }
void InventoryCommands::Disarm() { Unwritten("InventoryCommands::Disarm"); }
void InventoryCommands::StoreAllToWarehouse() { Unwritten("InventoryCommands::StoreAllToWarehouse"); }
void InventoryCommands::SortWarehouse() { Unwritten("InventoryCommands::SortWarehouse"); }
void InventoryCommands::SellAllBagItems() { Unwritten("InventoryCommands::SellAllBagItems"); }
void InventoryCommands::SellAllPortableMedicalBagItems() {
  Unwritten("InventoryCommands::SellAllPortableMedicalBagItems");
}
void InventoryCommands::ToggleMultiSelect() { Unwritten("InventoryCommands::ToggleMultiSelect"); }
void InventoryCommands::SelectAllOnPage() { Unwritten("InventoryCommands::SelectAllOnPage"); }
void InventoryCommands::SellSelected() { Unwritten("InventoryCommands::SellSelected"); }
void InventoryCommands::PurchaseWarehousePage() { Unwritten("InventoryCommands::PurchaseWarehousePage"); }
void InventoryCommands::RefreshPurchaseButton() { Unwritten("InventoryCommands::RefreshPurchaseButton"); }
void InventoryCommands::CompletePurchase(ItemType type) { Unwritten("InventoryCommands::CompletePurchase"); }
