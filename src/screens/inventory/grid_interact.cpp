#include "screens/inventory/grid_interact.h"

#include "screens/inventory/inventory_controller.h"

void GridInteract::OnPointerEnter(const PointerEvent&) {
  if (auto* controller = InventoryController::Instance()) controller->SetHoveredGrid(&Get<ItemGrid>());
}

void GridInteract::LeaveGrid() {
  auto* controller = InventoryController::Instance();
  if (controller && controller->HoveredGrid() == Find<ItemGrid>()) controller->SetHoveredGrid(nullptr);
}

void GridInteract::OnPointerClick(const PointerEvent& event) {
  if (auto* controller = InventoryController::Instance())
    controller->HandleTap(Get<ItemGrid>(), event.pressPosition, event.secondTap);
}

bool GridInteract::WantsDrag(const PointerEvent& event) {
  auto* controller = InventoryController::Instance();
  return controller && controller->CanDrag(Get<ItemGrid>(), event.pressPosition);
}

void GridInteract::OnBeginDrag(const PointerEvent& event) {
  if (auto* controller = InventoryController::Instance())
    controller->BeginDrag(Get<ItemGrid>(), event.pressPosition);
}

void GridInteract::OnEndDrag(const PointerEvent& event) {
  auto* controller = InventoryController::Instance();
  if (!controller) return;
  if (event.cancelled)
    controller->CancelActiveDrag();
  else
    controller->Drop();
}
