/*
 * Decides which grid shows which data and redraws it when the view or the inventory changes. The
 * state is the item type, a remembered page for each type, the chosen bag and whether a bag takes
 * over the primary grid. Taps on tabs and inventory events end in RefreshAfterChange, which
 * rebuilds the grids at once and sets `stale_`; the next late update then brings tabs, buttons and
 * the total value up to date. Taps on items come in through the IItemGridHost methods and either
 * tick the item, move it or are left to the caller.
 */
#include "screens/inventory/inventory_view_controller.h"

#include <algorithm>

#include "basics/resources.h"
#include "engine/core/text.h"
#include "kit/notification_panel.h"
#include "kit/sound/ui_audio.h"
#include "screens/inventory/item_transfer.h"

// Lifecycle.

void InventoryViewController::OnCreate() {
  // A screen may lack any of these parts, so a missing tab bar is passed over. `taps_` holds the
  // subscriptions for as long as the controller lives.
  const auto follow = [this](const Ref<kit::TabBar>& tabs, auto tapped) {
    if (tabs) taps_.push_back(tabs->Tapped.Subscribe(tapped));
  };
  follow(parts.typeTabs, [this](int tab) { SelectType(parts.types[size_t(tab)]); });
  follow(parts.containerTabs,
         [this](int tab) { SelectPortableContainerSilently(PortableContainerKind(tab)); });
  // A tab's index counts from the first page on the bar. If the bar starts at 仓库3, tab 1 selects
  // page index 3, which is 仓库4.
  follow(parts.pageTabs, [this](int tab) { SelectPage(FirstTabbedPage() + tab); });
  const auto turn = [this](const Ref<Button>& button, int step) {
    if (!button) return;
    button->look.quick = true;
    taps_.push_back(button->OnClick.Subscribe([this, step] { SelectPage(CurrentPage() + step); }));
  };
  turn(parts.previousPageButton, -1);
  turn(parts.nextPageButton, 1);
  commands_.Bind();
}

void InventoryViewController::OnEnable() {
  InventoryManager& inventory = InventoryManager::Require();
  Listen(inventory.OnBagChanged, [this] { RefreshAfterChange(); });
  Listen(inventory.OnPortableMedicalBagChanged, [this] { RefreshAfterChange(); });
  Listen(inventory.OnWarehouseChanged, [this] {
    // Before the refresh, which draws its ticks from the selection.
    selection_.Recount();
    RefreshAfterChange();
  });
  // `|=` keeps an earlier request; a change of another resource must not clear it.
  Listen(ResourceService::Require().OnResourceChanged,
         [this](ResourceType type, int64_t, int64_t) { stale_ |= type == ResourceType::Gold; });
  bagOnlyMode_ = primaryShowsBag_ = showBagOnly;
  bagTotalValueVisible_ = showBagTotalValueByDefault;
  if (showBagOnly) currentContainer_ = PortableContainerKind::MainBag;
  // Only the type goes back to the start. `pageByType_` is kept, so the page last chosen for that
  // type returns.
  ResetToDefaultType();
  RefreshAfterChange();
}

void InventoryViewController::OnDisable() { selection_.Leave(); }

// View state.

const GridList& InventoryViewController::CurrentPages() const {
  // Returned by reference, so the empty list has to outlive the call.
  static const GridList none;
  const InventoryManager* inventory = InventoryManager::Instance();
  return inventory ? inventory->GetInventoryList(currentType_) : none;
}

// Limits the remembered page when it is read and leaves the stored value alone. A remembered index
// of 5 gives 2 while there are three pages, and 5 again once there are six. Without pages the
// result is 0.
int InventoryViewController::CurrentPage() const {
  const auto remembered = pageByType_.find(currentType_);
  const int last = std::max(0, int(CurrentPages().size()) - 1);
  return remembered == pageByType_.end() ? 0 : std::clamp(remembered->second, 0, last);
}

bool InventoryViewController::ShowsWarehouse() const {
  return parts.inventoryGrid && !bagOnlyMode_ && !primaryShowsBag_ && !CurrentPages().empty();
}

const std::vector<ItemPtr>& InventoryViewController::CurrentPageItems() const {
  static const std::vector<ItemPtr> none;
  // ShowsWarehouse is false for an empty page list, so the index has a page to refer to.
  return ShowsWarehouse() ? CurrentPages()[size_t(CurrentPage())]->Items() : none;
}

ItemGrid* InventoryViewController::GetCurrentPrimaryGrid() const {
  return parts.inventoryGrid ? parts.inventoryGrid.Get() : parts.bagGrid.Get();
}

// In bag-only mode, or without a bag grid, the bags are drawn in the primary grid. The result is
// null only when the controller has neither grid.
ItemGrid* InventoryViewController::GetPortableContainerDisplayGrid() const {
  return parts.bagGrid && !bagOnlyMode_ ? parts.bagGrid.Get() : GetCurrentPrimaryGrid();
}

bool InventoryViewController::HasDedicatedBagGrid() const {
  return !bagOnlyMode_ && parts.bagGrid && parts.inventoryGrid;
}

bool InventoryViewController::ShowsPortableContainer() const {
  return bagOnlyMode_ || primaryShowsBag_ || parts.bagGrid;
}

ItemGrid* InventoryViewController::GetBagGrid() const {
  const bool shown = ShowsPortableContainer() && currentContainer_ == PortableContainerKind::MainBag;
  return shown ? GetPortableContainerDisplayGrid() : nullptr;
}

// Selection of type, page and bag.

void InventoryViewController::ResetToDefaultType() {
  if (!parts.types.empty()) currentType_ = parts.types.front();
}

void InventoryViewController::SelectType(ItemType type) {
  if (bagOnlyMode_) return;
  currentType_ = type;
  // Takes a shared grid back from the bag.
  primaryShowsBag_ = false;
  RefreshAfterChange();
}

void InventoryViewController::SelectPage(int page) {
  if (!ShowsWarehouse()) return;
  // The page buttons pass one step beyond the ends: with four pages, -1 becomes 3 and 4 becomes 0.
  pageByType_[currentType_] = kit::WrapIndex(page, int(CurrentPages().size()));
  RefreshAfterChange();
}

void InventoryViewController::SelectPortableContainerSilently(PortableContainerKind kind) {
  if (!GetPortableContainerDisplayGrid()) return;
  currentContainer_ = kind;
  // With a single grid for both, the bag now replaces the warehouse in it, until SelectType, for
  // instance, brings the warehouse back.
  primaryShowsBag_ = !HasDedicatedBagGrid();
  RefreshAfterChange();
}

// Ends the multi-selection, because it works on warehouse pages and this mode hides them. Leaving
// the mode shows the default type, not the one viewed before.
void InventoryViewController::SetBagOnlyMode(bool enabled) {
  if (enabled == bagOnlyMode_) return;
  selection_.Leave();
  bagOnlyMode_ = primaryShowsBag_ = enabled;
  if (!enabled) ResetToDefaultType();
  RefreshAfterChange();
}

void InventoryViewController::SetBagTotalValueVisible(bool visible) {
  bagTotalValueVisible_ = visible;
  // The grids don't depend on this, so the late update is enough.
  stale_ = true;
}

// Taps on items.

bool InventoryViewController::CanDragFrom(const ItemGrid& grid) const {
  // False only for the warehouse grid during a multi-selection, where a tap ticks items instead.
  // The bag's own grid can still be dragged from.
  return !selection_.Active() || !ShowsWarehouse() || parts.inventoryGrid != &grid;
}

bool InventoryViewController::TryHandleTap(ItemGrid& grid, Item& item) {
  commands_.WithdrawConfirmation();  // the popup's buttons can unlock or forge the item
  stale_ = true;
  // A grid that refuses drags takes the tap as a tick. In other grids, false leaves the tap to the
  // caller.
  if (CanDragFrom(grid)) return false;
  selection_.Toggle(item.Runtime());
  UIAudio::PlayClick();
  return true;
}

// An item from outside the two bags goes into a bag; for one from a bag, `bagDoubleClickTarget`
// decides. True means that the move was made.
bool InventoryViewController::TryQuickMove(ItemGrid& grid, Item& item) {
  if (quickMove) return quickMove(grid, item);
  const ItemPtr stack = item.Runtime();
  if (!stack) return false;
  InventoryManager& inventory = InventoryManager::Require();
  const InventoryGridData* source = grid.GridData().get();
  if (!inventory.IsBagGridData(source) && !inventory.IsPortableMedicalBagGridData(source))
    return TryStoreInBags(grid, stack);
  if (bagDoubleClickTarget == BagDoubleClickTargetMode::Warehouse) {
    if (inventory.TryStoreInWarehouse(stack)) return true;
    NotificationPanel::PushRefusal(NoSpaceText("仓库", inventory.GetInventoryList(stack->Data()->itemType)));
    return false;
  }
  ItemGrid* target = bagDoubleClickPrimaryTargetOverride ? bagDoubleClickPrimaryTargetOverride.Get()
                                                         : GetCurrentPrimaryGrid();
  // Disabled also ends up here and fails the first test, so nothing moves. An item that is already
  // in the target grid stays where it is.
  return bagDoubleClickTarget == BagDoubleClickTargetMode::PrimaryGrid && target && target != &grid &&
         ItemTransfer(grid, *target, stack).TryCommit();
}

// Consumables prefer the medical bag. Shows the bag that received the item, or says why none did.
bool InventoryViewController::TryStoreInBags(ItemGrid& from, const ItemPtr& item) {
  InventoryManager& inventory = InventoryManager::Require();
  // True when the medical bag took the item. Its refusal isn't reported, since the main bag is
  // tried next.
  const bool healing = inventory.TryStoreInPortableMedicalBag(item);
  if (!healing && !inventory.TryStoreInBag(item)) {
    NotificationPanel::PushRefusal(NoSpaceText("背包", {inventory.BagInventoryData()}));
    return false;
  }
  from.OnItemLeft(item);
  SelectPortableContainerSilently(healing ? PortableContainerKind::PortableMedicalBag
                                          : PortableContainerKind::MainBag);
  return true;
}

// Refreshing.

void InventoryViewController::Refresh() {
  stale_ = true;
  const InventoryManager* inventory = InventoryManager::Instance();
  if (!inventory) return;
  if (ShowsWarehouse()) parts.inventoryGrid->BuildFromData(CurrentPages()[size_t(CurrentPage())]);
  // In this mode the bag is drawn in the warehouse's grid; without clearing, its items would be
  // seen twice.
  if (bagOnlyMode_ && parts.inventoryGrid && parts.bagGrid) parts.bagGrid->Clear();
  if (ShowsPortableContainer())
    GetPortableContainerDisplayGrid()->BuildFromData(currentContainer_ == PortableContainerKind::MainBag
                                                         ? inventory->BagInventoryData()
                                                         : inventory->PortableMedicalBagData());
  // Last, so that the ticks go onto the views the rebuilt grids now hold.
  selection_.ShowTicks();
}

void InventoryViewController::RefreshAfterChange() {
  commands_.WithdrawConfirmation();
  Refresh();
}

void InventoryViewController::OnLateUpdate() {
  // The flag is cleared before the work, so a request made during it survives until the next late
  // update. Several changes in one frame cost a single pass.
  if (!std::exchange(stale_, false)) return;
  if (parts.inventorySectionRoot) parts.inventorySectionRoot->SetActive(!bagOnlyMode_);
  if (parts.bagSectionRoot) parts.bagSectionRoot->SetActive(true);
  RefreshTabs();
  commands_.RefreshButtons();
  RefreshBagTotalValue();
}

// Scrolls just far enough to put the current page on the last tab. With four tabs, page indices 0
// to 3 start the bar at 0, and index 5 starts it at 2.
int InventoryViewController::FirstTabbedPage() const {
  const int tabs = parts.pageTabs ? parts.pageTabs->TabCount() : 0;
  return std::max(0, CurrentPage() - tabs + 1);
}

void InventoryViewController::RefreshTabs() {
  if (parts.typeTabs) {
    const auto found = std::ranges::find(parts.types, currentType_);
    parts.typeTabs->Object().SetActive(!bagOnlyMode_);
    // -1 stands for no tab, as when the grid shows a bag.
    parts.typeTabs->Choose(ShowsWarehouse() ? int(found - parts.types.begin()) : -1);
  }
  if (parts.containerTabs)
    parts.containerTabs->Choose(ShowsPortableContainer() ? int(currentContainer_) : -1);

  const int pages = ShowsWarehouse() ? int(CurrentPages().size()) : 0, first = FirstTabbedPage();
  if (kit::TabBar* tabs = parts.pageTabs.Get()) {
    tabs->ShowFirstTabs(pages - first);
    for (int i = 0; i < tabs->TabCount(); ++i)
      kit::SetButtonText(tabs->Tab(i), "仓库" + std::to_string(first + i + 1));
    tabs->Choose(CurrentPage() - first);
  }
  for (const Ref<Button>& button : {parts.previousPageButton, parts.nextPageButton}) {
    if (!button) continue;
    button->Object().SetActive(!bagOnlyMode_);
    // A single page would only wrap around to itself.
    button->SetInteractable(pages > 1);
  }
}

void InventoryViewController::RefreshBagTotalValue() {
  if (!parts.bagTotalValue) return;
  parts.bagTotalValue->SetActive(bagTotalValueVisible_);
  // Searches inactive objects too, because the plate may just have been hidden.
  if (Label* label = parts.bagTotalValue->FindInChildren<Label>(SceneObject::Which::All))
    label->SetText("总价值: " +
                   FormatCompactNumber(InventoryManager::Require().BuildBagValueSummary().totalValue));
}
