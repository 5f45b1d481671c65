/*
 * Turns pointer events on a grid into calls on the shared InventoryController, which holds all
 * drag and tap state. Grids and press positions are passed along, so this component keeps nothing
 * itself.
 */
#include "screens/inventory/grid_interact.h"

#include "screens/inventory/inventory_controller.h"

void GridInteract::OnPointerEnter(const PointerEvent&) {
  InventoryController::Require().SetHoveredGrid(&Get<ItemGrid>());
}

// Clears the hover only if it is still this grid, since another grid may have been entered first.
// The controller may already be gone when the object is disabled.
void GridInteract::LeaveGrid() {
  auto* controller = InventoryController::Instance();
  if (controller && controller->HoveredGrid() == Find<ItemGrid>()) controller->SetHoveredGrid(nullptr);
}

void GridInteract::OnPointerClick(const PointerEvent& event) {
  InventoryController::Require().HandleTap(Get<ItemGrid>(), event.pressPosition, event.secondTap);
}

bool GridInteract::WantsDrag(const PointerEvent& event) {
  return InventoryController::Require().CanDrag(Get<ItemGrid>(), event.pressPosition);
}

void GridInteract::OnBeginDrag(const PointerEvent& event) {
  InventoryController::Require().BeginDrag(Get<ItemGrid>(), event.pressPosition);
}

void GridInteract::OnEndDrag(const PointerEvent& event) {
  auto* controller = InventoryController::Instance();
  if (!controller) return;
  // A cancelled drag returns the item instead of dropping it under the pointer.
  if (event.cancelled)
    controller->CancelActiveDrag();
  else
    controller->Drop();
}
