#pragma once
#include <functional>
#include <map>

#include "inventory/inventory_manager.h"
#include "kit/kit.h"
#include "screens/inventory/inventory_commands.h"
#include "screens/inventory/item_grid.h"
#include "screens/inventory/item_grid_host.h"
#include "screens/inventory/warehouse_selection.h"

enum class PortableContainerKind { MainBag, PortableMedicalBag };
enum class BagDoubleClickTargetMode { Warehouse, PrimaryGrid, Disabled };

// Shows the warehouse page by page beside what goes on the road. It also serves the character sheet and the
// search for loot: each gives it the grids and buttons that it has, all others stay empty.
class InventoryViewController : public Component, public IItemGridHost {
 public:
  // Without a bag grid the bags share the warehouse's.
  struct Parts {
    Ref<ItemGrid> inventoryGrid, bagGrid;
    Ref<SceneObject> inventorySectionRoot, bagSectionRoot;
    std::vector<ItemType> types;     // of the warehouse; the first one is shown at first
    Ref<kit::TabBar> typeTabs;       // in their order
    Ref<kit::TabBar> containerTabs;  // in the order of PortableContainerKind
    Ref<kit::TabBar> pageTabs;       // with more pages than tabs they follow the page that is shown
    Ref<Button> previousPageButton, nextPageButton;
    Ref<SceneObject> bagTotalValue;  // with a label on it or below
    InventoryCommands::Buttons commands;
  };
  explicit InventoryViewController(Parts parts) : parts(std::move(parts)) {}
  Parts parts;
  bool showBagOnly = false, showBagTotalValueByDefault = true;  // each time it is enabled
  BagDoubleClickTargetMode bagDoubleClickTarget = BagDoubleClickTargetMode::Warehouse;
  Ref<ItemGrid> bagDoubleClickPrimaryTargetOverride;
  // An embedding screen may know better what a double tap means.
  std::function<bool(ItemGrid&, Item&)> quickMove;

  // What is shown.
  ItemType CurrentWarehouseType() const { return currentType_; }
  int CurrentPage() const;
  bool ShowsWarehouse() const;  // and not a bag in its grid
  const std::vector<ItemPtr>& CurrentPageItems() const;
  PortableContainerKind CurrentPortableContainer() const { return currentContainer_; }
  bool IsPortableOnlyMode() const { return bagOnlyMode_; }

  void SetBagOnlyMode(bool enabled);
  void SetBagTotalValueVisible(bool visible);
  void SelectType(ItemType type);  // on the page where it was left
  void SelectPage(int page);       // wraps around
  void SelectPortableContainerSilently(PortableContainerKind kind);

  ItemGrid* GetCurrentPrimaryGrid() const;
  ItemGrid* GetPortableContainerDisplayGrid() const;
  ItemGrid* GetBagGrid() const;  // null while it doesn't show the main bag

  bool CanDragFrom(const ItemGrid& grid) const override;
  bool TryHandleTap(ItemGrid& grid, Item& item) override;
  bool TryQuickMove(ItemGrid& grid, Item& item) override;

  // Shows everything anew: the grids at once, buttons and value in this frame.
  void Refresh();

 private:
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnLateUpdate() override;
  const GridList& CurrentPages() const;
  int FirstTabbedPage() const;
  bool HasDedicatedBagGrid() const;
  bool ShowsPortableContainer() const;
  bool TryStoreInBags(ItemGrid& from, const ItemPtr& item);
  void ResetToDefaultType();
  void RefreshTabs();
  void RefreshBagTotalValue();
  ItemType currentType_ = ItemType::Equipment;
  bool primaryShowsBag_ = false, bagOnlyMode_ = false, bagTotalValueVisible_ = true, stale_ = true;
  PortableContainerKind currentContainer_ = PortableContainerKind::MainBag;
  std::map<ItemType, int> pageByType_;
  WarehouseSelection selection_{*this};
  InventoryCommands commands_{*this, selection_};
  std::vector<Subscription> taps_, news_;
};
