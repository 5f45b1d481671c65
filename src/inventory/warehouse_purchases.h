#pragma once
#include <array>
#include <string>

#include "inventory/inventory_containers.h"

// Further warehouse pages, three for each type: the first two for gold, the last for watching an ad.
class WarehousePurchases {
 public:
  static constexpr int MaxWarehousePurchaseCountPerType = 3;
  static constexpr int FirstWarehousePurchaseCostGold = 1000, SecondWarehousePurchaseCostGold = 3000;

  int GetPurchasedWarehousePageCount(ItemType type) const { return counts_[size_t(type)]; }
  void SetPurchasedWarehousePageCount(ItemType type, int count);  // from a save; clamped

  bool IsWarehousePurchaseMaxed(ItemType type) const;
  bool RequiresWarehousePurchaseAd(ItemType type) const;
  bool TryGetNextWarehousePurchaseGoldCost(ItemType type, int& goldCost) const;

  // The manager has the same operations, which also add the page.
  bool TryPurchaseWarehousePageWithGold(ItemType type, int& spentGold, std::string& reason);
  bool CanPurchaseWarehousePageWithAd(ItemType type, std::string& reason) const;
  bool CompleteWarehousePageAdPurchase(ItemType type, std::string& reason);

 private:
  bool CanPurchaseWarehousePage(ItemType type, std::string& reason) const;
  std::array<int, WarehouseTypes.size()> counts_{};
};
