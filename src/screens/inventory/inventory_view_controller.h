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

// Shows warehouse pages and the bags. The character sheet and the loot panel use it too; each fills in only
// the Parts that it has.
// The views of this folder also refresh while the scene is destroyed, perhaps after the managers: what can
// run then asks for Instance().
class InventoryViewController : public Component, public IItemGridHost {
 public:
  // Without a bag grid the bags share the warehouse's.
  struct Parts {
    Ref<ItemGrid> inventoryGrid, bagGrid;
    Ref<SceneObject> inventorySectionRoot, bagSectionRoot;
    std::vector<ItemType> types;     // warehouse types; the first is the default
    Ref<kit::TabBar> typeTabs;       // in the order of `types`
    Ref<kit::TabBar> containerTabs;  // in the order of PortableContainerKind
    Ref<kit::TabBar> pageTabs;       // scrolls when there are more pages than tabs
    Ref<Button> previousPageButton, nextPageButton;
    Ref<SceneObject> bagTotalValue;  // has a Label on itself or a descendant
    InventoryCommands::Buttons commands;
  };
  explicit InventoryViewController(Parts parts) : parts(std::move(parts)) {}
  Parts parts;
  bool showBagOnly = false, showBagTotalValueByDefault = true;  // applied on every enable
  BagDoubleClickTargetMode bagDoubleClickTarget = BagDoubleClickTargetMode::Warehouse;
  Ref<ItemGrid> bagDoubleClickPrimaryTargetOverride;
  // Optional: replaces the default double-tap move.
  std::function<bool(ItemGrid&, Item&)> quickMove;

  // View state.
  ItemType CurrentWarehouseType() const { return currentType_; }
  int CurrentPage() const;
  bool ShowsWarehouse() const;  // false while a bag uses the primary grid
  const std::vector<ItemPtr>& CurrentPageItems() const;
  PortableContainerKind CurrentPortableContainer() const { return currentContainer_; }
  bool IsPortableOnlyMode() const { return bagOnlyMode_; }

  void SetBagOnlyMode(bool enabled);
  void SetBagTotalValueVisible(bool visible);
  void SelectType(ItemType type);  // shows the type's remembered page
  void SelectPage(int page);       // wraps around
  void SelectPortableContainerSilently(PortableContainerKind kind);

  ItemGrid* GetCurrentPrimaryGrid() const;
  ItemGrid* GetPortableContainerDisplayGrid() const;
  ItemGrid* GetBagGrid() const;  // null while it doesn't show the main bag

  bool CanDragFrom(const ItemGrid& grid) const override;
  bool TryHandleTap(ItemGrid& grid, Item& item) override;
  bool TryQuickMove(ItemGrid& grid, Item& item) override;

  // Refreshes the grids immediately, buttons and total value in the late update.
  void Refresh();

 private:
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnLateUpdate() override;
  void RefreshAfterChange();  // a change of view or items: a sale that waits for its second tap asks again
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
  std::vector<Subscription> taps_;
};
