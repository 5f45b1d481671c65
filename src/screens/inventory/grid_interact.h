#pragma once
#include "engine/ui/pointer.h"
#include "screens/inventory/item_grid.h"

// Forwards the pointer events of the ItemGrid on the same object to InventoryController.
class GridInteract : public Component,
                     public IPointerEnter,
                     public IPointerExit,
                     public IPointerClick,
                     public IDragHandler {
 private:
  void OnPointerEnter(const PointerEvent&) override;
  void OnPointerExit(const PointerEvent&) override { LeaveGrid(); }
  void OnPointerClick(const PointerEvent& event) override;
  bool WantsSecondTap() const override { return true; }  // wears, uses or moves the item
  bool WantsDrag(const PointerEvent& event) override;    // only over an item; other drags scroll
  void OnBeginDrag(const PointerEvent& event) override;
  void OnDrag(const PointerEvent&) override {}
  void OnEndDrag(const PointerEvent& event) override;
  void OnDisable() override { LeaveGrid(); }
  void LeaveGrid();
};
