/*
 * Declares the object that links the inventory screen's buttons to InventoryManager. Bind connects
 * the buttons, RefreshButtons sets their visibility and labels from the view and the selection,
 * and private commands do the work and report it.
 */
#pragma once
#include <string>
#include <vector>

#include "basics/ad_reward.h"
#include "engine/ui/widgets.h"
#include "inventory/item_sales.h"
#include "kit/confirmation.h"

class InventoryManager;
class InventoryViewController;
class WarehouseSelection;

std::string WarehouseTypeDisplayName(ItemType type);

// The inventory screen's command buttons and their toasts. Selling locked items needs a second tap.
class InventoryCommands {
 public:
  // Any of these may be empty; such a button is neither bound nor refreshed.
  struct Buttons {
    Ref<Button> storeAll, sort, sellBag, sellMedicalBag, purchasePage;
    Ref<Button> multiSelect, selectPage, sellSelected;
  };
  InventoryCommands(InventoryViewController& view, WarehouseSelection& selection)
      : view_(view), selection_(selection) {}

  void Bind();  // to the view's buttons
  void RefreshButtons();
  void WithdrawConfirmation() { confirmation_.Withdraw(); }

 private:
  // Names the question being confirmed, so a tap on one sale can't confirm another.
  enum class Sale { Bag, PortableMedicalBag, Selection };
  void StoreAllToWarehouse(InventoryManager& inventory);
  void SortWarehouse(InventoryManager& inventory);
  void SellAllBagItems(InventoryManager& inventory);
  void SellAllPortableMedicalBagItems(InventoryManager& inventory);
  void ToggleMultiSelect(InventoryManager& inventory);
  void SelectAllOnPage(InventoryManager& inventory);
  void SellSelected(InventoryManager& inventory);
  void PurchaseWarehousePage(InventoryManager& inventory);

  struct SaleTexts;
  void ReportSale(Sale container, const SaleResult& sale, const SaleTexts& texts);
  void RefreshPurchaseButton();
  void WatchAdForPage(ItemType type);
  void CompletePurchase(ItemType type, AdRewardResult result);
  // Held by reference: the view and the selection must outlive this object.
  InventoryViewController& view_;
  WarehouseSelection& selection_;
  Confirmation<Sale> confirmation_;
  // True from the ad request until its result; it blocks further page purchases.
  bool adInProgress_ = false;
  // The handlers capture `this`, so the subscriptions are kept here, with the object they call.
  std::vector<Subscription> clicks_;
};
