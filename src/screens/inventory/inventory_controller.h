#pragma once
#include <optional>

#include "screens/inventory/inventory_highlight.h"
#include "screens/inventory/item_transfer.h"

// Taps and drags on all item grids. A dragged item stays in its grid until the drop; only a ghost view
// follows the pointer. So saving, closing a panel, changing page or pausing during a drag loses nothing, and
// cancelling has nothing to undo.
class InventoryController : public Singleton<InventoryController> {
 public:
  // Dragging.
  bool HasActiveDrag() const { return carried_.item != nullptr; }
  void RotateItem();  // the dragged item
  bool CancelActiveDrag();
  bool CancelActiveDragFromGrid(const ItemGrid& grid);
  Event<bool> DragChanged;  // true when a drag begins, false when it ends

  // Called by GridInteract.
  void SetHoveredGrid(ItemGrid* grid) { hovered_ = grid; }
  ItemGrid* HoveredGrid() const { return hovered_.Get(); }
  bool CanDrag(ItemGrid& grid, Vec2 pressed) const;
  void BeginDrag(ItemGrid& grid, Vec2 pressed);
  void Drop();
  void HandleTap(ItemGrid& grid, Vec2 screen, bool secondTap);

 protected:
  void OnCreated() override;
  void OnUpdate() override;
  void OnDisable() override { CancelActiveDrag(); }

 private:
  struct Carried {
    ItemPtr item;
    Ref<ItemGrid> from;  // empty for an item made by a developer key
    Ref<Item> ghost;
    Vec2 slip;  // remaining offset from the pointer, in pixels
  };
  struct Tap {
    std::weak_ptr<ItemRuntime> item;
    Ref<ItemGrid> grid;
  };
  void Carry(const ItemPtr& item, ItemGrid* from, Vec2 place);
  bool DragSourceValid() const;  // false once the item was moved or its grid hidden
  void FollowPointer();
  std::optional<ItemTransfer> Landing() const;
  void HandleHighlight();
  Carried EndDrag();
  void GlideTo(ItemGrid* grid, const Carried& carried, float seconds);
  void HandleDeveloperKeys();
  Carried carried_;
  Tap lastTap_;
  Ref<ItemGrid> hovered_;
  Ref<InventoryHighlight> highlight_;
  Vec2 releasePosition_{-1, -1};  // of the last pointer release
};
