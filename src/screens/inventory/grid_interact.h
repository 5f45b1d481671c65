#pragma once
#include "engine/ui/pointer.h"
#include "screens/inventory/item_grid.h"

// Beside a grid that the player may touch: tells the drag-and-drop controller.
class GridInteract : public Component,
                     public IPointerEnter,
                     public IPointerExit,
                     public IPointerClick,
                     public IDragHandler {
 private:
  void OnPointerEnter(const PointerEvent&) override;
  void OnPointerExit(const PointerEvent&) override { LeaveGrid(); }
  void OnPointerClick(const PointerEvent& event) override;
  bool WantsDrag(const PointerEvent& event) override;  // over an item; the rest is for scrolling
  void OnBeginDrag(const PointerEvent&) override { pickedUp_ = false; }
  void OnDrag(const PointerEvent& event) override;
  void OnEndDrag(const PointerEvent& event) override;
  void OnDisable() override { LeaveGrid(); }
  void LeaveGrid();
  bool pickedUp_ = false;  // by this drag
};
