#include "screens/inventory/grid_interact.h"

#include "engine/core/app.h"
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
    controller->HandleTap(Get<ItemGrid>(), event.pressPosition);
}

bool GridInteract::WantsDrag(const PointerEvent& event) {
  auto* controller = InventoryController::Instance();
  return controller && controller->CanDrag(Get<ItemGrid>(), event.pressPosition);
}

void GridInteract::OnDrag(const PointerEvent& event) {
  auto* controller = InventoryController::Instance();
  if (!controller || pickedUp_) return;
  const float distance = Distance(event.position, event.pressPosition) * 1080 / float(App::ScreenSize().x);
  if (distance < controller->dragThreshold) return;
  pickedUp_ = true;
  controller->BeginDrag(Get<ItemGrid>(), event.pressPosition);
}

void GridInteract::OnEndDrag(const PointerEvent& event) {
  auto* controller = InventoryController::Instance();
  if (!controller) return;
  if (pickedUp_ && event.cancelled)
    controller->CancelActiveDrag();
  else if (pickedUp_)
    controller->Drop();
  else if (event.hit)  // below the drag threshold: a tap
    controller->HandleTap(Get<ItemGrid>(), event.pressPosition);
}
