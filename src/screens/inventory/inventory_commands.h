#pragma once
#include "engine/ui/widgets.h"
#include "items/item_data.h"

class InventoryViewController;
class WarehouseSelection;

// What the inventory's buttons do, and what they say. Locked items are sold only by a second tap.
class InventoryCommands {
 public:
  struct Buttons {
    Ref<Button> storeAll, sort, sellBag, sellMedicalBag, purchasePage;
    Ref<Button> multiSelect, selectPage, sellSelected;
  };
  InventoryCommands(InventoryViewController& view, WarehouseSelection& selection)
      : view_(view), selection_(selection) {}

  void Bind();  // to the view's buttons
  void RefreshButtons();
  void Disarm();  // the second tap counts as a first one again

  void StoreAllToWarehouse();
  void SortWarehouse();
  void SellAllBagItems();
  void SellAllPortableMedicalBagItems();
  void ToggleMultiSelect();
  void SelectAllOnPage();
  void SellSelected();
  void PurchaseWarehousePage();

 private:
  enum class Armed { Nothing, Bag, PortableMedicalBag, Selection };
  void RefreshPurchaseButton();
  void CompletePurchase(ItemType type);
  InventoryViewController& view_;
  WarehouseSelection& selection_;
  Armed armed_ = Armed::Nothing;
  bool adInProgress_ = false;
  std::vector<Subscription> clicks_;
};
