#include "screens/inventory/inventory_controller.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

void InventoryController::RotateItem() { Unwritten("InventoryController::RotateItem"); }
bool InventoryController::CancelActiveDrag() { Unwritten("InventoryController::CancelActiveDrag"); }
bool InventoryController::CancelActiveDragFromGrid(const ItemGrid& grid) {
  Unwritten("InventoryController::CancelActiveDragFromGrid");
}
bool InventoryController::CanDrag(ItemGrid& grid, Vec2 pressed) const {
  Unwritten("InventoryController::CanDrag");
}
void InventoryController::BeginDrag(ItemGrid& grid, Vec2 pressed) {
  Unwritten("InventoryController::BeginDrag");
}
void InventoryController::Drop() { Unwritten("InventoryController::Drop"); }
void InventoryController::HandleTap(ItemGrid& grid, Vec2 screen) {
  Unwritten("InventoryController::HandleTap");
}
void InventoryController::OnCreated() { Unwritten("InventoryController::OnCreated"); }
void InventoryController::OnUpdate() { Unwritten("InventoryController::OnUpdate"); }
bool InventoryController::StillThere() const { Unwritten("InventoryController::StillThere"); }
std::optional<ItemTransfer> InventoryController::Landing() const {
  Unwritten("InventoryController::Landing");
}
void InventoryController::HandleHighlight() { Unwritten("InventoryController::HandleHighlight"); }
void InventoryController::EndDrag() { Unwritten("InventoryController::EndDrag"); }
void InventoryController::FlyBack() { Unwritten("InventoryController::FlyBack"); }
