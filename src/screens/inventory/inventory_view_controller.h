#pragma once
#include <functional>
#include <map>

#include "items/inventory_manager.h"
#include "screens/inventory/inventory_commands.h"
#include "screens/inventory/item_grid_host.h"
#include "screens/inventory/warehouse_selection.h"
#include "shell/kit/kit.h"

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
    Ref<kit::TabBar> typeTabs;  // in the order of `types`
    Ref<kit::TabBar> containerTabs;
    Ref<kit::TabBar> pageTabs;
    Ref<Button> previousPageButton, nextPageButton;
    Ref<Label> bagTotalValueText;
    InventoryCommands::Buttons commands;
  };
  explicit InventoryViewController(Parts parts) : parts(std::move(parts)) {}
  Parts parts;
  std::vector<ItemType> types = {
      ItemType::Equipment,        ItemType::Consumable, ItemType::Material,      ItemType::Reagent,
      ItemType::BuildingMaterial, ItemType::QuestItem,  ItemType::Miscellaneous, ItemType::Charm};
  bool showBagOnly = false;  // each time it is enabled
  BagDoubleClickTargetMode bagDoubleClickTarget = BagDoubleClickTargetMode::Warehouse;
  Ref<ItemGrid> bagDoubleClickPrimaryTargetOverride;
  // An embedding screen may know better what a double tap means.
  std::function<bool(ItemGrid&, Item&)> quickMove;

  // What is shown.
  ItemType CurrentWarehouseType() const { return currentType_; }
  int CurrentPage() const;
  bool ShowsWarehouse() const;  // and not a bag in its grid
  PortableContainerKind CurrentPortableContainer() const { return currentContainer_; }
  bool IsPortableOnlyMode() const { return bagOnlyMode_; }

  void SetBagOnlyMode(bool enabled);
  void SetBagTotalValueVisible(bool visible);
  void SelectType(ItemType type);
  void SelectPage(int page);  // wraps around
  void SelectPortableContainerSilently(PortableContainerKind kind);

  ItemGrid* GetCurrentPrimaryGrid() const;
  ItemGrid* GetPortableContainerDisplayGrid() const;
  ItemGrid* GetBagGrid() const;

  bool CanDragFrom(const ItemGrid& grid) const override;
  bool TryHandleTap(ItemGrid& grid, Item& item) override;
  bool TryQuickMove(ItemGrid& grid, Item& item) override;

  // Cancels a drag, then shows everything anew: buttons, page, bag, value.
  void Refresh();

 private:
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  void ShowWarehousePage();
  void ShowPortableContainer();
  void RefreshButtons();
  void RefreshBagTotalValue();
  ItemType currentType_ = ItemType::Equipment;
  bool primaryShowsBag_ = false, bagOnlyMode_ = false, bagTotalValueVisible_ = true;
  PortableContainerKind currentContainer_ = PortableContainerKind::MainBag;
  std::map<ItemType, int> pageByType_;
  WarehouseSelection selection_{*this};
  InventoryCommands commands_{*this, selection_};
  std::vector<Subscription> subscriptions_;
};
