/*
 * Keeps a purchase count per item type and moves it one step at a time through the gold stages and
 * the final ad stage. Both purchase routes pass CanPurchaseWarehousePage before they raise the
 * count, so it can't exceed the maximum.
 */
#include "inventory/warehouse_purchases.h"

#include <algorithm>

#include "basics/refusal.h"
#include "basics/resources.h"

void WarehousePurchases::SetPurchasedWarehousePageCount(ItemType type, int count) {
  // The clamp also keeps the count a valid index into the cost table.
  counts_[size_t(type)] = std::clamp(count, 0, MaxWarehousePurchaseCountPerType);
}

bool WarehousePurchases::IsWarehousePurchaseMaxed(ItemType type) const {
  return GetPurchasedWarehousePageCount(type) >= MaxWarehousePurchaseCountPerType;
}

bool WarehousePurchases::RequiresWarehousePurchaseAd(ItemType type) const {
  return GetPurchasedWarehousePageCount(type) == MaxWarehousePurchaseCountPerType - 1;
}

bool WarehousePurchases::TryGetNextWarehousePurchaseGoldCost(ItemType type, int& goldCost) const {
  // Indexed by the pages already bought: 0 gives 1000, 1 gives 3000, and 2 or 3 give 0, which
  // means no gold price and a false result.
  constexpr int Costs[] = {FirstWarehousePurchaseCostGold, SecondWarehousePurchaseCostGold, 0, 0};
  goldCost = Costs[GetPurchasedWarehousePageCount(type)];
  return goldCost > 0;
}

bool WarehousePurchases::TryPurchaseWarehousePageWithGold(ItemType type, int& spentGold,
                                                          std::string& reason) {
  spentGold = 0;
  if (!CanPurchaseWarehousePage(type, reason)) return false;
  int cost = 0;
  ResourceService* wallet = ResourceService::Instance();
  if (!TryGetNextWarehousePurchaseGoldCost(type, cost)) return Refuse(reason, "当前扩容阶段需要观看广告。");
  if (!wallet) return Refuse(reason, "资源系统未初始化。");
  if (!wallet->CanAfford(ResourceType::Gold, cost)) return Refuse(reason, "金币不足。");
  // The count and spentGold change only after the wallet has paid, so a failed payment leaves both
  // as they were, with spentGold at 0.
  if (!wallet->TrySpend(ResourceType::Gold, cost, "WarehousePagePurchase:" + NameOf(type)))
    return Refuse(reason, "金币扣除失败。");
  spentGold = cost;
  ++counts_[size_t(type)];
  return true;
}

bool WarehousePurchases::CanPurchaseWarehousePageWithAd(ItemType type, std::string& reason) const {
  if (!CanPurchaseWarehousePage(type, reason)) return false;
  // The call above left the reason empty, so an empty reason now means yes.
  if (!RequiresWarehousePurchaseAd(type)) reason = "当前扩容阶段不需要广告。";
  return reason.empty();
}

bool WarehousePurchases::CompleteWarehousePageAdPurchase(ItemType type, std::string& reason) {
  if (!CanPurchaseWarehousePageWithAd(type, reason)) return false;
  ++counts_[size_t(type)];
  return true;
}

bool WarehousePurchases::CanPurchaseWarehousePage(ItemType type, std::string& reason) const {
  // Overwrites any old text, which lets callers pass a used string.
  reason = IsWarehousePurchaseMaxed(type) ? "当前仓库已达到购买上限。" : "";
  return reason.empty();
}
