/*
 * Carries one item at a time between grids and handles taps and highlights. During a drag the item
 * stays in its source grid while a ghost follows the pointer; only a committed ItemTransfer in
 * Drop moves it. Drop and cancel both finish through EndDrag, which clears the state, and GlideTo,
 * which brings the ghost to the item's view. OnUpdate checks each frame that the source is still
 * valid before the ghost is used.
 */
#include "screens/inventory/inventory_controller.h"

#include <algorithm>
#include <cmath>

#include "engine/anim/motion.h"
#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/ui/pointer.h"
#include "inventory/inventory_manager.h"
#include "kit/sound/ui_audio.h"
#include "screens/inventory/item_grid_host.h"

namespace {

constexpr float SlipLeftPerSecond = 1e-12f;
constexpr float LandingSeconds = 0.08f, ReturnSeconds = 0.16f, TurnSeconds = 0.12f;

ItemPtr ItemAt(const ItemGrid& grid, Vec2 screen) {
  const Vec2Int cell = grid.GetTileGridPosition(screen);
  return grid.GridData() ? grid.GridData()->ItemAt(cell.x, cell.y) : nullptr;
}

}  // namespace

void InventoryController::OnCreated() { highlight_ = Object().FindOrAdd<InventoryHighlight>(); }

void InventoryController::OnUpdate() {
  if (Keys::PressedThisFrame(Key::R)) RotateItem();
  if (App::DeveloperBuild()) HandleDeveloperKeys();
  // Must precede the next two steps: they dereference the ghost, and DragSourceValid is what
  // notices that it has gone.
  if (HasActiveDrag() && !DragSourceValid()) CancelActiveDrag();
  if (HasActiveDrag()) FollowPointer();
  HandleHighlight();
}

// Picking up.

bool InventoryController::CanDrag(ItemGrid& grid, Vec2 pressed) const {
  if (HasActiveDrag()) return false;
  const ItemPtr item = ItemAt(grid, pressed);
  const auto* host = grid.Object().FindInParents<IItemGridHost>();
  // A grid outside any host can be dragged from freely; with a host, both grid and host must
  // agree.
  return item && grid.CanPickUp(item) && (!host || host->CanDragFrom(grid));
}

void InventoryController::BeginDrag(ItemGrid& grid, Vec2 pressed) {
  if (!CanDrag(grid, pressed)) return;
  const ItemPtr item = ItemAt(grid, pressed);
  const Item* view = grid.FindView(item);
  // The ghost starts where the item's view is, so it doesn't jump to the pointer.
  Carry(item, &grid, view ? view->Object().WorldPosition() : pressed);
}

// `from` is null for an item that is in no grid yet. If no ghost can be spawned, no drag starts
// and nothing has changed.
void InventoryController::Carry(const ItemPtr& item, ItemGrid* from, Vec2 place) {
  Item* ghost = Item::Spawn(Object(), item);
  if (!ghost) return;
  IItemPopup::HideCurrent();
  // A tap made before the drag must not pair with one made after it.
  lastTap_ = {};
  carried_ = {item, from, ghost, place - Pointer::Position()};
  FollowPointer();
  DragChanged.Raise(true);
}

bool InventoryController::DragSourceValid() const {
  if (!carried_.ghost) return false;
  const ItemGrid* from = carried_.from.Get();
  // The item must still be in the grid it was taken from, or in none if it came without a source.
  // A source that is hidden also ends the drag.
  return carried_.item->Grid() == (from ? from->GridData().get() : nullptr) &&
         (!from || from->Object().ActiveInTree());
}

// The ghost's offset from the pointer decays to zero within a few frames.
void InventoryController::FollowPointer() {
  // Raising to the power of the frame time makes the decay independent of the frame rate. At 60
  // frames per second each frame keeps about 63%, so 100 units become 63, then 40.
  carried_.slip = carried_.slip * std::pow(SlipLeftPerSecond, Clock::RealDelta());
  carried_.ghost->Object().SetWorldPosition(Pointer::Position() + carried_.slip);
  Item* original = carried_.from ? carried_.from->FindView(carried_.item) : nullptr;
  // Repeated each frame, so a view that is replaced during the drag is faded as well.
  if (original) original->SetFaded(true);
}

void InventoryController::RotateItem() {
  if (!HasActiveDrag() || !carried_.ghost) return;
  Item& ghost = *carried_.ghost;
  // Only the ghost turns; the item keeps its rotation until the drop passes on the ghost's. The
  // new footprint applies at once, and the picture starts a quarter turn back and swings to 0.
  ghost.SetRotated(!ghost.Rotated());
  ghost.Object().SetLocalRotation(ghost.Rotated() ? -90 : 90);
  Motions::Rotate(ghost.Object(), 0, TurnSeconds).With(Ease::OutCubic).Real();
}

// Dropping.

std::optional<ItemTransfer> InventoryController::Landing() const {
  if (!hovered_ || !hovered_->Object().ActiveInTree() || !DragSourceValid()) return {};
  const Item& item = *carried_.ghost;
  const Vec2Int cell = hovered_->GetLandingPosition(Pointer::Position(), item.Width(), item.Height());
  // An item without a source grid uses the target as its source, because a transfer is built from
  // two grids.
  ItemGrid& from = carried_.from ? *carried_.from : *hovered_;
  return ItemTransfer(from, *hovered_, carried_.item, cell, item.Rotated());
}

void InventoryController::Drop() {
  if (!HasActiveDrag()) return;
  // Worked out and committed before EndDrag, which empties the state that Landing reads.
  std::optional<ItemTransfer> landing = Landing();
  if (!landing || !landing->TryCommit()) {
    UIAudio::PlayDragFail();
    CancelActiveDrag();
    return;
  }
  UIAudio::PlayDragDrop();
  // After the commit the item's view belongs to the hovered grid, so the ghost glides there.
  GlideTo(hovered_.Get(), EndDrag(), LandingSeconds);
}

bool InventoryController::CancelActiveDrag() {
  if (!HasActiveDrag()) return false;
  const Carried carried = EndDrag();
  GlideTo(carried.from.Get(), carried, ReturnSeconds);
  return true;
}

bool InventoryController::CancelActiveDragFromGrid(const ItemGrid& grid) {
  return carried_.from == &grid && CancelActiveDrag();
}

InventoryController::Carried InventoryController::EndDrag() {
  // Emptied before the event is raised, so listeners find no active drag.
  const Carried carried = std::exchange(carried_, {});
  if (highlight_) highlight_->Hide();
  DragChanged.Raise(false);
  return carried;
}

// Moves the ghost onto the item's view, then releases it.
void InventoryController::GlideTo(ItemGrid* grid, const Carried& carried, float seconds) {
  if (!carried.ghost) return;
  const Ref<Item> ghost = carried.ghost, view = grid ? grid->FindView(carried.item) : nullptr;
  // Holds references instead of raw pointers, as the view or the ghost may be destroyed during the
  // glide.
  const auto arrive = [ghost, view] {
    if (view) view->SetFaded(false);
    if (ghost) ghost->Release();
  };
  // With no visible view to glide to, or a controller that isn't working, the ghost is released at
  // once.
  if (!view || !view->Object().ActiveInTree() || !Working()) return arrive();
  // The view stays faded under the moving ghost, so the item isn't seen twice.
  view->SetFaded(true);
  view->Settle();
  ghost->SetRotated(view->Rotated());
  Motions::Move(ghost->Object(), view->Object().WorldPosition(), seconds)
      .With(Ease::OutCubic)
      .Real()
      .OnEnd(arrive);
}

// Highlights the drop cells during a drag, otherwise the hovered item. A released touch hovers nothing.
void InventoryController::HandleHighlight() {
  if (!highlight_) return;
  if (Pointer::ReleasedThisFrame()) releasePosition_ = Pointer::Position();
  ItemGrid* grid = hovered_.Get();
  if (!grid || !grid->Object().ActiveInTree() || !grid->GridData()) return highlight_->Hide();
  if (HasActiveDrag()) {
    const Item& item = *carried_.ghost;
    const InventoryGridData& cells = *grid->GridData();
    // A slot for one item is highlighted whole; elsewhere the size is cut to the grid, so a 3-wide
    // item over a 2-wide grid marks 2 columns. Landing still uses the full size, so the marked
    // cells can show as invalid.
    const int width = grid->HoldsOneItem() ? cells.Width() : std::min(item.Width(), cells.Width());
    const int height = grid->HoldsOneItem() ? cells.Height() : std::min(item.Height(), cells.Height());
    const std::optional<ItemTransfer> landing = Landing();
    return highlight_->Show(
        *grid, grid->GetLandingPosition(Pointer::Position(), width, height), width, height,
        landing && landing->Possible() ? InventoryHighlightState::Valid : InventoryHighlightState::Invalid);
  }
  const ItemPtr item = ItemAt(*grid, Pointer::Position());
  // After a release the pointer's last position stays over the item. The highlight returns once
  // the pointer moves or is pressed.
  if (!item || (!Pointer::Held() && Pointer::Position() == releasePosition_)) return highlight_->Hide();
  highlight_->Show(*grid, {item->GridX(), item->GridY()}, item->Width(), item->Height(),
                   InventoryHighlightState::Normal);
}

// Taps.

void InventoryController::HandleTap(ItemGrid& grid, Vec2 screen, bool secondTap) {
  if (HasActiveDrag()) return Drop();
  // Taken and emptied at once, so a third quick tap starts a new pair.
  const Tap before = std::exchange(lastTap_, {});
  Item* view = grid.FindView(ItemAt(grid, screen));
  if (!view) return IItemPopup::HideCurrent();
  const ItemPtr item = view->Runtime();
  auto* host = grid.Object().FindInParents<IItemGridHost>();
  // Both taps must hit the same item in the same grid; otherwise the second counts as a first tap
  // on the new item.
  if (secondTap && before.item.lock() == item && before.grid == &grid) {
    if (!host || !CanDrag(grid, screen) || !host->TryQuickMove(grid, *view)) return;
    UIAudio::PlayDragDrop();
    return IItemPopup::HideCurrent();
  }
  lastTap_ = {item, grid};
  // The host gets the first say; only a tap that it leaves alone reaches the popup.
  if (host && host->TryHandleTap(grid, *view)) return IItemPopup::HideCurrent();
  IItemPopup* popup = IItemPopup::Current();
  if (popup && !view->Covered()) popup->Toggle(*view);
}

// W adds a random item to the hovered grid; Q starts dragging one, and a click drops it.
void InventoryController::HandleDeveloperKeys() {
  InventoryManager* inventory = InventoryManager::Instance();
  const bool insert = Keys::PressedThisFrame(Key::W), carry = Keys::PressedThisFrame(Key::Q);
  if (!inventory || (!insert && !carry)) return;
  const ItemPtr item = inventory->catalogue.CreateRuntimeForDrop(inventory->catalogue.GetRandomItem());
  if (!item || !item->Data()) return;
  if (insert && hovered_ && hovered_->GridData() && hovered_->GridData()->TryAddItem(item))
    inventory->NotifyGridDataChanged(item->Grid());
  // The grid check keeps an item that W has just inserted from also being carried when both keys
  // go down in the same frame.
  if (carry && !HasActiveDrag() && !item->Grid()) Carry(item, nullptr, Pointer::Position());
}
