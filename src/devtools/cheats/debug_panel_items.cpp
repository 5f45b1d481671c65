/*
 * Carries out the debug panel's buttons for items, collections and vehicles. A handler takes an id
 * from a text input or goes through a whole database, calls the manager that owns the data, then
 * reports through the log and often a toast. A blank id returns early, before a manager is asked
 * to change anything. The collection handlers then save and refresh the panel through one shared
 * helper; the item and vehicle handlers end without calling it. Managers are fetched with
 * Require() at the click, so no reference to them is kept between clicks.
 */
#include <algorithm>

#include "devtools/cheats/debug_panel.h"
#include "economy/collection_buff_service.h"
#include "economy/vehicles/vehicle_inventory_manager.h"
#include "engine/core/log.h"
#include "engine/core/text.h"
#include "inventory/inventory_fillers.h"
#include "items/building_material_data.h"
#include "kit/notification_panel.h"
#include "persistence/save/save_manager.h"

namespace {

// Shared by both fill buttons. `fill` does the storing, returns how many items went in and writes
// the number of failures through its last argument. `toast` must hold {0} for the added and {1}
// for the failed count. With 40 added and 2 failed the toast shows 40 and 2, and the log line
// becomes a warning because `failed` is above zero.
void FillWarehouse(int (*fill)(InventoryManager&, int, int&), int extraPages, const char* toast,
                   const char* what) {
  InventoryManager& inventory = InventoryManager::Require();
  int failed = 0;
  // Gets extraPages as configured, even when negative; the log line below shows it as at least 0.
  const int added = fill(inventory, extraPages, failed);
  NotificationPanel::Push(FillTemplate(toast, {added, failed}));
  Log::Write(
      failed > 0 ? Log::Level::Warning : Log::Level::Info, DebugPanelLog,
      fmt::format(
          "Added all {} to warehouse. addedCount={}, failedCount={}, extraPages={}, currentPageCount={}",
          what, added, failed, std::max(0, extraPages), inventory.capacity.settings.basePageCount));
}

void RefuseVehicle(const std::string& toast, const std::string& warning) {
  // The text goes in as an argument and not as the format, since it can contain an id typed by the
  // user, with braces in it.
  Log::Warning(DebugPanelLog, "{}", warning);
  NotificationPanel::Push(toast);
}

}  // namespace

// Called by the collection handlers once their change is made, so that the save includes it.
void DebugPanel::SaveAndRefresh() {
  SaveManager::Require().SaveCurrent();
  Refresh();
}

void DebugPanel::OnClickAddItem() {
  const std::string& id = addItemIdInput_->Text();
  if (IsBlank(id)) return Log::Warning(DebugPanelLog, "Add item skipped: itemID is empty.");
  // Spaces around the typed id are cut for the lookup alone; the log lines show the text as typed.
  const ItemData* item = InventoryManager::Require().FindItemById(Trim(id));
  if (!item) return Log::Warning(DebugPanelLog, "Add item failed: item not found. itemID={}", id);
  InventoryManager& inventory = InventoryManager::Require();
  // The warehouse gets a new runtime item built from the definition, not the shared definition
  // itself.
  if (!inventory.TryStoreInWarehouse(inventory.catalogue.CreateRuntimeForDrop(item)))
    return Log::Warning(DebugPanelLog, "Add item failed: warehouse is full or unavailable. itemID={}", id);
  Log::Info(DebugPanelLog, "Added item to warehouse: itemID={}, itemName={}", id, item->name);
}

void DebugPanel::OnClickAddAllItemsToWarehouse() {
  FillWarehouse(InventoryFillers::DebugAddAllItemsToWarehouse, addAllItemsExtraWarehousePages,
                "已生成{0}个物品到仓库，失败{1}个。", "item definitions");
}

void DebugPanel::OnClickAddAllCollectiblesToWarehouse() {
  FillWarehouse(InventoryFillers::DebugAddAllCollectiblesToWarehouse, addAllItemsExtraWarehousePages,
                "已为每个可收藏物品各增加1个，成功{0}个，失败{1}个。", "collectibles");
}

// Collections.

void DebugPanel::OnClickCollectAllCollectibles() {
  const auto& items = InventoryManager::Require().catalogue.GetAllItemDefinitions();
  // An empty catalogue is refused first, so a failed load can't end in a save and a success toast
  // for nothing.
  if (items.empty())
    return Log::Warning(DebugPanelLog, "Collect all collectibles failed: item database is missing or empty.");
  const int count = CollectionBuffService::Require().DebugCollectAll(items);
  SaveAndRefresh();
  NotificationPanel::Push("已将全部收藏标记为已收藏。");
  Log::Info(DebugPanelLog, "Marked all collectibles as collected. count={}", count);
}

void DebugPanel::OnClickClearAllCollectibles() {
  const int count = CollectionBuffService::Require().DebugClearAllCollections();
  SaveAndRefresh();
  NotificationPanel::Push("已取消全部收藏。");
  Log::Info(DebugPanelLog, "Cleared all collected collectibles. count={}", count);
}

void DebugPanel::OnClickCancelCollectibleCollection() {
  // The cancel field wins. When it is blank, the id in the add-item field is used, so an item just
  // added can be cancelled without typing it again. Both blank give an empty id.
  const std::string id =
      TrimOr(cancelCollectibleCollectionItemIdInput_->Text(), Trim(addItemIdInput_->Text()));
  if (id.empty())
    return Log::Warning(DebugPanelLog, "Cancel collectible collection skipped: itemID is empty.");
  const ItemData* item =
      InventoryManager::Require().FindItemById(id);  // an unknown item may still have a record
  int removedLevel = 0;
  // Used when a known item isn't collectible: the || below then stops before DebugCancelCollection
  // could write a reason of its own.
  std::string reason = "item is not collectible.";
  if ((item && !AsCollectible(item)) ||
      !CollectionBuffService::Require().DebugCancelCollection(id, removedLevel, reason))
    return Log::Warning(DebugPanelLog, "Cancel collectible collection failed: {} itemID={}", reason, id);
  SaveAndRefresh();
  NotificationPanel::Push("已取消收藏：" + (item ? item->name : id) + "。");
  Log::Info(DebugPanelLog, "Canceled collectible collection. itemID={}, removedLevel={}", id, removedLevel);
}

// Vehicles.

void DebugPanel::AddDebugVehicle(const std::string& variantId) {
  const std::string& id = vehicleIdInput_->Text();
  if (IsBlank(id)) return RefuseVehicle("请输入载具编号。", "Add vehicle skipped: vehicleId is empty.");
  VehicleInventoryManager& garage = VehicleInventoryManager::Require();
  // A missing database and an unknown id both end as null and share one refusal.
  const VehicleDefinitionSO* vehicle =
      garage.VehicleDatabase() ? garage.VehicleDatabase()->GetById(Trim(id)) : nullptr;
  if (!vehicle)
    return RefuseVehicle("找不到载具配置: " + id,
                         "Add vehicle failed: vehicle definition not found. vehicleId=" + id);
  const std::string ids = fmt::format("vehicleId={}, variantId={}", vehicle->vehicleId, variantId);
  const VehicleVariantEntry* variant = vehicle->GetVariant(variantId);
  // The id is compared again so that a lookup answering with some other entry counts as not found,
  // instead of adding a variant nobody asked for.
  if (!variant || variant->variantId != variantId)
    return RefuseVehicle("该载具没有变体: " + variantId, "Add vehicle failed: variant not found. " + ids);
  const auto added = garage.AddVehicle(vehicle, variantId, 1);
  if (!added)
    return Log::Warning(DebugPanelLog, "Add vehicle failed: runtime creation returned null. {}", ids);
  Log::Info(DebugPanelLog, "Added vehicle. {}, instanceId={}", ids, added->instanceId);
  NotificationPanel::Push(
      fmt::format("已添加载具: {} / {}", vehicle->DisplayName(), TrimOr(variant->displayName, variantId)));
}

void DebugPanel::OnClickAddAllVehicleVariants() {
  VehicleInventoryManager& garage = VehicleInventoryManager::Require();
  if (!garage.VehicleDatabase() || garage.VehicleDatabase()->vehicles.empty())
    return RefuseVehicle("载具数据库为空。", "Add all vehicle variants failed: vehicle database is empty.");
  int added = 0, skipped = 0;
  for (const VehicleDefinitionSO* vehicle : garage.VehicleDatabase()->vehicles) {
    if (!vehicle || vehicle->variants.empty()) {
      // A vehicle without variants is added once with its default variant id; a null entry counts
      // as one skipped. The ?: yields the counter itself, so ++ raises either `added` or
      // `skipped`.
      ++(vehicle && garage.AddVehicle(vehicle, vehicle->defaultVariantId, 1) ? added : skipped);
      continue;
    }
    // A blank id is skipped before AddVehicle sees it. Three variants, one of them blank, give 2
    // added and 1 skipped if both calls return a vehicle.
    for (const VehicleVariantEntry& variant : vehicle->variants)
      ++(!IsBlank(variant.variantId) && garage.AddVehicle(vehicle, variant.variantId, 1) ? added : skipped);
  }
  NotificationPanel::Push(fmt::format("已生成载具变体{}个，跳过{}个。", added, skipped));
  Log::Info(DebugPanelLog, "Added all configured vehicle variants. addedCount={}, skippedCount={}", added,
            skipped);
}
