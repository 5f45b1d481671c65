/*
 * Each member passes its own qualified name to Unwritten and has no other statement. No argument
 * is read, the out parameters goldCost, spentGold and reason get no value here, and no state of
 * the object is touched. The members with a bool result contain no return statement, so they
 * depend on Unwritten not coming back to them; SetPurchasedWarehousePageCount returns nothing and
 * has no such need.
 */
#include "items/warehouse_purchases.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

void WarehousePurchases::SetPurchasedWarehousePageCount(ItemType type, int count) {
  Unwritten("WarehousePurchases::SetPurchasedWarehousePageCount");
}
bool WarehousePurchases::IsWarehousePurchaseMaxed(ItemType type) const {
  Unwritten("WarehousePurchases::IsWarehousePurchaseMaxed");
}
bool WarehousePurchases::RequiresWarehousePurchaseAd(ItemType type) const {
  Unwritten("WarehousePurchases::RequiresWarehousePurchaseAd");
}
bool WarehousePurchases::TryGetNextWarehousePurchaseGoldCost(ItemType type, int& goldCost) const {
  Unwritten("WarehousePurchases::TryGetNextWarehousePurchaseGoldCost");
}
bool WarehousePurchases::TryPurchaseWarehousePageWithGold(ItemType type, int& spentGold,
                                                          std::string& reason) {
  Unwritten("WarehousePurchases::TryPurchaseWarehousePageWithGold");
}
bool WarehousePurchases::CanPurchaseWarehousePageWithAd(ItemType type, std::string& reason) const {
  Unwritten("WarehousePurchases::CanPurchaseWarehousePageWithAd");
}
bool WarehousePurchases::CompleteWarehousePageAdPurchase(ItemType type, std::string& reason) {
  Unwritten("WarehousePurchases::CompleteWarehousePageAdPurchase");
}
bool WarehousePurchases::CanPurchaseWarehousePage(ItemType type, std::string& reason) const {
  Unwritten("WarehousePurchases::CanPurchaseWarehousePage");
}
