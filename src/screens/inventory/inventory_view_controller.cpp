#include "screens/inventory/inventory_view_controller.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

int InventoryViewController::CurrentPage() const { Unwritten("InventoryViewController::CurrentPage"); }
bool InventoryViewController::ShowsWarehouse() const { Unwritten("InventoryViewController::ShowsWarehouse"); }
void InventoryViewController::SetBagOnlyMode(bool enabled) {
  Unwritten("InventoryViewController::SetBagOnlyMode");
}
void InventoryViewController::SetBagTotalValueVisible(bool visible) {
  Unwritten("InventoryViewController::SetBagTotalValueVisible");
}
void InventoryViewController::SelectType(ItemType type) { Unwritten("InventoryViewController::SelectType"); }
void InventoryViewController::SelectPage(int page) { Unwritten("InventoryViewController::SelectPage"); }
void InventoryViewController::SelectPortableContainerSilently(PortableContainerKind kind) {
  Unwritten("InventoryViewController::SelectPortableContainerSilently");
}
ItemGrid* InventoryViewController::GetCurrentPrimaryGrid() const {
  Unwritten("InventoryViewController::GetCurrentPrimaryGrid");
}
ItemGrid* InventoryViewController::GetPortableContainerDisplayGrid() const {
  Unwritten("InventoryViewController::GetPortableContainerDisplayGrid");
}
ItemGrid* InventoryViewController::GetBagGrid() const { Unwritten("InventoryViewController::GetBagGrid"); }
bool InventoryViewController::CanDragFrom(const ItemGrid& grid) const {
  Unwritten("InventoryViewController::CanDragFrom");
}
bool InventoryViewController::TryHandleTap(ItemGrid& grid, Item& item) {
  Unwritten("InventoryViewController::TryHandleTap");
}
bool InventoryViewController::TryQuickMove(ItemGrid& grid, Item& item) {
  Unwritten("InventoryViewController::TryQuickMove");
}
void InventoryViewController::Refresh() { Unwritten("InventoryViewController::Refresh"); }
void InventoryViewController::OnCreate() { Unwritten("InventoryViewController::OnCreate"); }
void InventoryViewController::OnEnable() { Unwritten("InventoryViewController::OnEnable"); }
void InventoryViewController::OnDisable() { Unwritten("InventoryViewController::OnDisable"); }
void InventoryViewController::ShowWarehousePage() { Unwritten("InventoryViewController::ShowWarehousePage"); }
void InventoryViewController::ShowPortableContainer() {
  Unwritten("InventoryViewController::ShowPortableContainer");
}
void InventoryViewController::RefreshButtons() { Unwritten("InventoryViewController::RefreshButtons"); }
void InventoryViewController::RefreshBagTotalValue() {
  Unwritten("InventoryViewController::RefreshBagTotalValue");
}
