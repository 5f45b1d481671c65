#pragma once
#include <optional>

#include "screens/inventory/inventory_highlight.h"
#include "screens/inventory/item_transfer.h"

// Taps and drags on all item grids. A carried item stays where it lies until it has landed: what follows the
// finger is only its likeness. So a save, a closed panel, a turned page or a pause in the middle of a drag
// loses nothing, and a cancelled drag has nothing to undo.
class InventoryController : public Singleton<InventoryController> {
 public:
  float dragThreshold = 12;  // units of the canvas
  float doubleClickThreshold = 0.3f;

  // Dragging.
  bool HasActiveDrag() const { return carried_.item != nullptr; }
  void RotateItem();  // the carried one
  bool CancelActiveDrag();
  bool CancelActiveDragFromGrid(const ItemGrid& grid);
  Event<bool> DragChanged;  // began or ended: for the control that turns the item

  // From the grids.
  void SetHoveredGrid(ItemGrid* grid) { hovered_ = grid; }
  ItemGrid* HoveredGrid() const { return hovered_.Get(); }
  bool CanDrag(ItemGrid& grid, Vec2 pressed) const;
  void BeginDrag(ItemGrid& grid, Vec2 pressed);
  void Drop();
  void HandleTap(ItemGrid& grid, Vec2 screen);

 protected:
  void OnCreated() override;
  void OnUpdate() override;
  void OnDisable() override { CancelActiveDrag(); }

 private:
  struct Carried {
    ItemPtr item;
    Ref<ItemGrid> from;  // none for what a developer has just made
    Ref<Item> likeness;
    Vec2 slip;  // the way that is left between it and the finger, in pixels
  };
  struct Tap {
    std::weak_ptr<ItemRuntime> item;
    Ref<ItemGrid> grid;
    double time = -10;  // real
  };
  void Carry(const ItemPtr& item, ItemGrid* from, Vec2 place);
  bool StillThere() const;  // nobody else has moved or hidden it meanwhile
  void FollowFinger();
  std::optional<ItemTransfer> Landing() const;
  void HandleHighlight();
  Carried EndDrag();
  void GlideTo(ItemGrid* grid, const Carried& carried, float seconds);
  void HandleDeveloperKeys();
  Carried carried_;
  Tap lastTap_;
  Ref<ItemGrid> hovered_;
  Ref<InventoryHighlight> highlight_;
  Vec2 restingFinger_{-1, -1};  // where it was lifted
  Subscription paused_, focusChanged_;
};
