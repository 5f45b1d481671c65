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

constexpr float slipLeftPerSecond = 1e-12f;
constexpr float landingSeconds = 0.08f, returnSeconds = 0.16f, turnSeconds = 0.12f;

void HidePopup() {
  if (IItemPopup* popup = IItemPopup::Current()) popup->Hide();
}

ItemPtr ItemAt(const ItemGrid& grid, Vec2 screen) {
  const Vec2Int cell = grid.GetTileGridPosition(screen);
  return grid.GridData() ? grid.GridData()->ItemAt(cell.x, cell.y) : nullptr;
}

}  // namespace

void InventoryController::OnCreated() {
  highlight_ = Object().FindOrAdd<InventoryHighlight>();
  // The release may never arrive.
  paused_ = App::Paused.Subscribe([this](bool) { CancelActiveDrag(); });
  focusChanged_ = App::FocusChanged.Subscribe([this](bool) { CancelActiveDrag(); });
}

void InventoryController::OnUpdate() {
  if (Keys::PressedThisFrame(Key::R)) RotateItem();
  if (App::DeveloperBuild()) HandleDeveloperKeys();
  if (HasActiveDrag() && !StillThere()) CancelActiveDrag();
  if (HasActiveDrag()) FollowFinger();
  HandleHighlight();
}

// Picking up.

bool InventoryController::CanDrag(ItemGrid& grid, Vec2 pressed) const {
  if (HasActiveDrag()) return false;
  const ItemPtr item = ItemAt(grid, pressed);
  const auto* host = grid.Object().FindInParents<IItemGridHost>();
  return item && grid.CanPickUp(item) && (!host || host->CanDragFrom(grid));
}

void InventoryController::BeginDrag(ItemGrid& grid, Vec2 pressed) {
  if (!CanDrag(grid, pressed)) return;
  const ItemPtr item = ItemAt(grid, pressed);
  const Item* view = grid.FindView(item);
  Carry(item, &grid, view ? view->Object().WorldPosition() : pressed);
}

void InventoryController::Carry(const ItemPtr& item, ItemGrid* from, Vec2 place) {
  Item* likeness = Item::Spawn(Object(), item);
  if (!likeness) return;
  HidePopup();
  lastTap_ = {};
  carried_ = {item, from, likeness, place - Pointer::Position()};
  FollowFinger();
  DragChanged.Raise(true);
}

bool InventoryController::StillThere() const {
  if (!carried_.likeness) return false;
  const ItemGrid* from = carried_.from.Get();
  return carried_.item->Grid() == (from ? from->GridData().get() : nullptr) &&
         (!from || from->Object().ActiveInTree());
}

// It glides under the finger within a few frames and stays there exactly.
void InventoryController::FollowFinger() {
  carried_.slip = carried_.slip * std::pow(slipLeftPerSecond, Clock::RealDelta());
  carried_.likeness->Object().SetWorldPosition(Pointer::Position() + carried_.slip);
  Item* original = carried_.from ? carried_.from->FindView(carried_.item) : nullptr;
  if (original) original->SetFaded(true);
}

void InventoryController::RotateItem() {
  if (!HasActiveDrag() || !carried_.likeness) return;
  Item& likeness = *carried_.likeness;
  likeness.SetRotated(!likeness.Rotated());
  likeness.Object().SetLocalRotation(likeness.Rotated() ? -90 : 90);
  Motions::Rotate(likeness.Object(), 0, turnSeconds).With(Ease::OutCubic).Real();
}

// Letting go.

std::optional<ItemTransfer> InventoryController::Landing() const {
  if (!hovered_ || !hovered_->Object().ActiveInTree() || !StillThere()) return {};
  const Item& item = *carried_.likeness;
  const Vec2Int cell = hovered_->GetLandingPosition(Pointer::Position(), item.Width(), item.Height());
  ItemGrid& from = carried_.from ? *carried_.from : *hovered_;
  return ItemTransfer(from, *hovered_, carried_.item, cell, item.Rotated());
}

void InventoryController::Drop() {
  if (!HasActiveDrag()) return;
  std::optional<ItemTransfer> landing = Landing();
  if (!landing || !landing->TryCommit()) {
    UIAudio::PlayDragFail();
    CancelActiveDrag();
    return;
  }
  UIAudio::PlayDragDrop();
  GlideTo(hovered_.Get(), EndDrag(), landingSeconds);
}

bool InventoryController::CancelActiveDrag() {
  if (!HasActiveDrag()) return false;
  const Carried carried = EndDrag();
  GlideTo(carried.from.Get(), carried, returnSeconds);
  return true;
}

bool InventoryController::CancelActiveDragFromGrid(const ItemGrid& grid) {
  return carried_.from == &grid && CancelActiveDrag();
}

InventoryController::Carried InventoryController::EndDrag() {
  const Carried carried = std::exchange(carried_, {});
  if (highlight_) highlight_->Hide();
  DragChanged.Raise(false);
  return carried;
}

// The likeness becomes one with the item, wherever that lies now.
void InventoryController::GlideTo(ItemGrid* grid, const Carried& carried, float seconds) {
  if (!carried.likeness) return;
  const Ref<Item> likeness = carried.likeness, view = grid ? grid->FindView(carried.item) : nullptr;
  const auto arrive = [likeness, view] {
    if (view) view->SetFaded(false);
    if (likeness) likeness->Release();
  };
  if (!view || !view->Object().ActiveInTree() || !Working()) return arrive();
  view->SetFaded(true);
  view->Settle();
  likeness->SetRotated(view->Rotated());
  Motions::Move(likeness->Object(), view->Object().WorldPosition(), seconds)
      .With(Ease::OutCubic)
      .Real()
      .OnEnd(arrive);
}

// Where it would land; without a load, what lies under the pointer. A lifted finger points at nothing.
void InventoryController::HandleHighlight() {
  if (!highlight_) return;
  if (Pointer::ReleasedThisFrame()) restingFinger_ = Pointer::Position();
  ItemGrid* grid = hovered_.Get();
  if (!grid || !grid->Object().ActiveInTree() || !grid->GridData()) return highlight_->Hide();
  if (HasActiveDrag()) {
    const Item& item = *carried_.likeness;
    const int width = std::min(item.Width(), grid->GridData()->Width()),
              height = std::min(item.Height(), grid->GridData()->Height());
    const std::optional<ItemTransfer> landing = Landing();
    return highlight_->Show(
        *grid, grid->GetLandingPosition(Pointer::Position(), width, height), width, height,
        landing && landing->Possible() ? InventoryHighlightState::Valid : InventoryHighlightState::Invalid);
  }
  const ItemPtr item = ItemAt(*grid, Pointer::Position());
  if (!item || (!Pointer::Held() && Pointer::Position() == restingFinger_)) return highlight_->Hide();
  highlight_->Show(*grid, {item->GridX(), item->GridY()}, item->Width(), item->Height(),
                   InventoryHighlightState::Normal);
}

// Taps.

void InventoryController::HandleTap(ItemGrid& grid, Vec2 screen) {
  if (HasActiveDrag()) return Drop();
  const Tap before = std::exchange(lastTap_, {});
  Item* view = grid.FindView(ItemAt(grid, screen));
  auto* host = grid.Object().FindInParents<IItemGridHost>();
  if (!view || (host && host->TryHandleTap(grid, *view))) return HidePopup();
  const ItemPtr item = view->Runtime();
  const bool again = before.item.lock() == item && before.grid == &grid &&
                     Clock::RealNow() - before.time <= double(doubleClickThreshold);
  if (!again) {
    IItemPopup* popup = IItemPopup::Current();
    if (popup && !view->Covered()) popup->Toggle(*view);
    lastTap_ = {item, grid, Clock::RealNow()};
  } else if (host && grid.CanPickUp(item) && host->TryQuickMove(grid, *view)) {
    UIAudio::PlayDragDrop();
    HidePopup();
  }
}

// W lays a random item into the grid under the pointer, Q puts one into the hand; a click lets it go.
void InventoryController::HandleDeveloperKeys() {
  InventoryManager* inventory = InventoryManager::Instance();
  const bool insert = Keys::PressedThisFrame(Key::W), carry = Keys::PressedThisFrame(Key::Q);
  if (!inventory || (!insert && !carry)) return;
  const ItemPtr item = inventory->catalogue.CreateRuntimeForDrop(inventory->catalogue.GetRandomItem());
  if (!item || !item->Data()) return;
  if (insert && hovered_ && hovered_->GridData() && hovered_->GridData()->TryAddItem(item))
    inventory->NotifyGridDataChanged(item->Grid());
  if (carry && !HasActiveDrag() && !item->Grid()) Carry(item, nullptr, Pointer::Position());
}
