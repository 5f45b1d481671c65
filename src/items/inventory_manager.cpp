/*
 * Defines InventoryManager's functions for storing, counting, consuming, selling and resizing.
 * Each body is a single call to Unwritten with the function's qualified name. No parameter is read
 * and no member is touched, so the order in which they are called makes no difference to what
 * these bodies do.
 */
#include "items/inventory_manager.h"

#include "characters/player_manager.h"
#include "economy/game_progress.h"
#include "engine/core/unwritten.h"
#include "items/collection_bonuses.h"
#include "items/item_stock.h"
#include "items/warehouse_sorting.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

bool InventoryManager::IsWarehouseGrid(const InventoryGridData* grid) const {
  // The literal is the only thing that tells one body from another, so a copied function needs its
  // own name put in.
  Unwritten("InventoryManager::IsWarehouseGrid");
}
bool InventoryManager::TryStoreInBag(const ItemPtr& item) { Unwritten("InventoryManager::TryStoreInBag"); }
bool InventoryManager::TryStoreInPortableMedicalBag(const ItemPtr& item) {
  Unwritten("InventoryManager::TryStoreInPortableMedicalBag");
}
bool InventoryManager::TryStoreInWarehouse(const ItemPtr& item) {
  Unwritten("InventoryManager::TryStoreInWarehouse");
}
void InventoryManager::KeepInWarehouse(const ItemPtr& item) {
  Unwritten("InventoryManager::KeepInWarehouse");
}
bool InventoryManager::CanStoreInBag(const ItemPtr& item) const {
  Unwritten("InventoryManager::CanStoreInBag");
}
bool InventoryManager::CanStoreInPortableMedicalBag(const ItemPtr& item) const {
  Unwritten("InventoryManager::CanStoreInPortableMedicalBag");
}
// The body doesn't assign failedCount, so the caller's variable keeps the value it had before the
// call.
int InventoryManager::TryStoreAllBagItemsToWarehouse(int& failedCount) {
  Unwritten("InventoryManager::TryStoreAllBagItemsToWarehouse");
}
// Has the same signature as IInventoryAccess::GetItemCount, which EquipmentForgingService asks for
// the ore before it opens a slot.
int InventoryManager::GetItemCount(const ItemData& item) const {
  Unwritten("InventoryManager::GetItemCount");
}
int InventoryManager::GetBagItemCount(const ItemData& item) const {
  Unwritten("InventoryManager::GetBagItemCount");
}
int InventoryManager::GetMaterialWarehouseItemCount(const ItemData& item) const {
  Unwritten("InventoryManager::GetMaterialWarehouseItemCount");
}
int InventoryManager::GetWarehouseMaterialAmount(MaterialKind kind) const {
  Unwritten("InventoryManager::GetWarehouseMaterialAmount");
}
// Matches IInventoryAccess::TryConsumeItem in its signature. EquipmentForgingService takes false
// from that function as a failed payment and closes the slot again.
bool InventoryManager::TryConsumeItem(const ItemData& item, int count) {
  Unwritten("InventoryManager::TryConsumeItem");
}
bool InventoryManager::TryConsumeBagItem(const ItemData& item, int count) {
  Unwritten("InventoryManager::TryConsumeBagItem");
}
bool InventoryManager::TryConsumeMaterialWarehouseItem(const ItemData& item, int count) {
  Unwritten("InventoryManager::TryConsumeMaterialWarehouseItem");
}
bool InventoryManager::TryConsumeWarehouseMaterial(MaterialKind kind, int amount) {
  Unwritten("InventoryManager::TryConsumeWarehouseMaterial");
}
bool InventoryManager::TryConsumeRuntime(const ItemPtr& item, int count) {
  Unwritten("InventoryManager::TryConsumeRuntime");
}
int InventoryManager::SortWarehouse(ItemType type) { Unwritten("InventoryManager::SortWarehouse"); }
// As with the other functions that have a result, there is no return statement after the call, so
// Unwritten must not hand control back.
SaleResult InventoryManager::TrySellAllBagItems(bool includeLocked) {
  Unwritten("InventoryManager::TrySellAllBagItems");
}
SaleResult InventoryManager::TrySellAllPortableMedicalBagItems(bool includeLocked) {
  Unwritten("InventoryManager::TrySellAllPortableMedicalBagItems");
}
SaleResult InventoryManager::TrySellWarehouseItems(const ItemSelection& selected, bool includeLocked) {
  Unwritten("InventoryManager::TrySellWarehouseItems");
}
void InventoryManager::RefreshBagCapacity() { Unwritten("InventoryManager::RefreshBagCapacity"); }
void InventoryManager::RefreshPortableMedicalBagCapacity() {
  Unwritten("InventoryManager::RefreshPortableMedicalBagCapacity");
}
void InventoryManager::RefreshWarehouseCapacity() { Unwritten("InventoryManager::RefreshWarehouseCapacity"); }
int InventoryManager::AddWarehousePages(int additionalPageCount) {
  Unwritten("InventoryManager::AddWarehousePages");
}
// Neither spentGold nor reason is written here, so a caller that reads them afterwards sees its
// own initial values.
bool InventoryManager::TryPurchaseWarehousePageWithGold(ItemType type, int& spentGold, std::string& reason) {
  Unwritten("InventoryManager::TryPurchaseWarehousePageWithGold");
}
bool InventoryManager::CompleteWarehousePageAdPurchase(ItemType type, std::string& reason) {
  Unwritten("InventoryManager::CompleteWarehousePageAdPurchase");
}
void InventoryManager::NotifyGridDataChanged(const InventoryGridData* grid) {
  Unwritten("InventoryManager::NotifyGridDataChanged");
}
void InventoryManager::ClearBagInventory() { Unwritten("InventoryManager::ClearBagInventory"); }
// Taken by value, so the parameter is a separate object that the call creates and that is
// destroyed afterwards, though the body doesn't use it.
void InventoryManager::LoadInventoryState(InventoryContainers loaded) {
  Unwritten("InventoryManager::LoadInventoryState");
}
// The functions without a result make the call as well, so this one and those below aren't empty
// hooks: calling one reaches Unwritten just as a query does.
void InventoryManager::OnCreated() { Unwritten("InventoryManager::OnCreated"); }
void InventoryManager::OnEnable() { Unwritten("InventoryManager::OnEnable"); }
void InventoryManager::OnDisable() { Unwritten("InventoryManager::OnDisable"); }
void InventoryManager::OnStart() { Unwritten("InventoryManager::OnStart"); }
void InventoryManager::FollowOthers() { Unwritten("InventoryManager::FollowOthers"); }
// The callable isn't invoked here, so whatever placement it wraps doesn't take place.
bool InventoryManager::Store(const ItemPtr& item, const std::function<bool()>& place) {
  Unwritten("InventoryManager::Store");
}
// The bag has to come by reference, since InventoryGridData deletes its copy operations. The
// grid's own Resize returns the stacks left without a cell, which its caller must store.
void InventoryManager::Resize(InventoryGridData& bag, Vec2Int size) { Unwritten("InventoryManager::Resize"); }
