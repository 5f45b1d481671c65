/*
 * Runs the inventory screen's commands. Each click goes through one wrapper in Bind, which
 * prepares the confirmation, calls the command and refreshes the view, so commands simply return
 * after a refusal toast. Sales of locked items take two taps, with the pending question held in
 * `confirmation_` between them. Page purchases are paid with gold or an ad; the ad path ends
 * later, in CompletePurchase, outside the click wrapper.
 */
#include "screens/inventory/inventory_commands.h"

#include <fmt/format.h>

#include <array>
#include <utility>

#include "engine/core/text.h"
#include "kit/notification_panel.h"
#include "kit/sound/ui_audio.h"
#include "persistence/save/save_manager.h"
#include "screens/inventory/inventory_view_controller.h"

namespace {

// A view may leave out any of the buttons; an empty reference is skipped.
void ShowButton(const Ref<Button>& button, bool visible, bool interactable = true) {
  if (!button) return;
  button->Object().SetActive(visible);
  button->SetInteractable(interactable);
}

void SetButtonLabel(const Ref<Button>& button, const std::string& text) {
  if (button) kit::SetButtonText(*button, text);
}

// The type's name is part of both ids, so each item type has its own offer. The button refresh and
// the ad request both build it here and so ask about the same one.
AdRewardOffer PageOffer(ItemType type) {
  return {.rewardId = "warehouse_purchase_" + NameOf(type) + "_3",
          .buttonText = "观看广告扩容",
          .sourceId = "WarehousePurchase:" + NameOf(type)};
}

}  // namespace

std::string WarehouseTypeDisplayName(ItemType type) {
  // Indexed by the enum's value, so the order must match ItemType. A value outside the table,
  // including a negative one, which becomes a huge size_t, gives the general word for warehouse.
  static constexpr std::array Names{"消耗品", "装备", "材料", "任务物品", "杂项", "建筑材料", "试剂", "徽章"};
  return size_t(type) < Names.size() ? Names[size_t(type)] : "仓库";
}

void InventoryCommands::Bind() {
  using Command = void (InventoryCommands::*)(InventoryManager&);
  const Buttons& buttons = view_.parts.commands;
  const std::pair<Ref<Button>, Command> commands[] = {
      {buttons.storeAll, &InventoryCommands::StoreAllToWarehouse},
      {buttons.sort, &InventoryCommands::SortWarehouse},
      {buttons.sellBag, &InventoryCommands::SellAllBagItems},
      {buttons.sellMedicalBag, &InventoryCommands::SellAllPortableMedicalBagItems},
      {buttons.purchasePage, &InventoryCommands::PurchaseWarehousePage},
      {buttons.multiSelect, &InventoryCommands::ToggleMultiSelect},
      {buttons.selectPage, &InventoryCommands::SelectAllOnPage},
      {buttons.sellSelected, &InventoryCommands::SellSelected},
  };
  // Dropping the earlier subscriptions lets Bind be called again without a tap running its command
  // twice.
  clicks_.clear();
  for (const auto& [button, command] : commands)
    if (button)
      clicks_.push_back(button->OnClick.Subscribe([this, command = command] {
        Pointer::RenewClicked();  // a slow double tap gives one command
        // Has to come before the command, which then reads IsConfirmed or calls Confirm to learn
        // whether this tap answers a question.
        confirmation_.BeginCommand();
        (this->*command)(InventoryManager::Require());
        // Runs after refusals too. A started ad is usually still open here, so CompletePurchase
        // refreshes once more.
        view_.Refresh();
      }));
}

void InventoryCommands::RefreshButtons() {
  const Buttons& buttons = view_.parts.commands;
  // The page and sale buttons for a selection need both the warehouse and active selection mode;
  // showing the bag hides them even if the mode is still on.
  const bool warehouse = view_.ShowsWarehouse(), choosing = warehouse && selection_.Active();
  ShowButton(buttons.storeAll, !view_.IsPortableOnlyMode());
  ShowButton(buttons.sort, !view_.IsPortableOnlyMode());
  ShowButton(buttons.multiSelect, warehouse);
  SetButtonLabel(buttons.multiSelect, choosing ? "取消多选" : "多选");
  ShowButton(buttons.selectPage, choosing, !view_.CurrentPageItems().empty());
  SetButtonLabel(buttons.selectPage, selection_.CurrentPageSelected() ? "取消本页全选" : "全选本页");
  // Visible with a count of 0 but not tappable. The label changes while a sale of locked items
  // waits for its second tap.
  ShowButton(buttons.sellSelected, choosing, selection_.ItemCount() > 0);
  SetButtonLabel(buttons.sellSelected,
                 fmt::format("{}（{}）", confirmation_.IsAsking(Sale::Selection) ? "确认出售" : "出售",
                             selection_.ItemCount()));
  RefreshPurchaseButton();
}

// Storing and sorting.

void InventoryCommands::StoreAllToWarehouse(InventoryManager& inventory) {
  int failed = 0;
  const int stored = inventory.TryStoreAllBagItemsToWarehouse(failed);
  // With nothing stored, `failed` tells the two causes apart: above 0 there was no room, at 0
  // there was nothing to store. A partial result such as 5 stored and 2 failed counts as success,
  // and the toast names both numbers.
  if (stored <= 0)
    return NotificationPanel::PushRefusal(failed > 0 ? "仓库空间不足，未能完成入库。"
                                                     : "背包中没有可入库物品。");
  UIAudio::PlayDragDrop();
  NotificationPanel::Push(failed > 0
                              ? fmt::format("已入库{}件物品，仍有{}件因仓库空间不足未入库。", stored, failed)
                              : fmt::format("已入库{}件物品。", stored));
}

void InventoryCommands::SortWarehouse(InventoryManager& inventory) {
  // Sorting applies to the warehouse type on display, so there has to be one.
  if (!view_.ShowsWarehouse())
    return NotificationPanel::PushRefusal("当前显示的是背包，请先切换到仓库分类后再整理。");
  NotificationPanel::Push(inventory.SortWarehouse(view_.CurrentWarehouseType()) > 0
                              ? "已按品质、分类和同种物品完成整理。"
                              : "当前仓库没有可整理的物品。");
}

// Selling a whole bag.

// {0} units, {1} gold, {2} locked units.
struct InventoryCommands::SaleTexts {
  // `onlyLocked` and `lockedLeft` announce that another tap sells the locked items, so they must
  // go with a call to Ask. `all` is for a first tap that left nothing locked, `withLocked` for a
  // confirmed sale.
  const char *nothing, *onlyLocked, *lockedLeft, *all, *withLocked;
};

void InventoryCommands::SellAllBagItems(InventoryManager& inventory) {
  static constexpr SaleTexts Texts{
      "背包中没有可出售物品。", "背包中只剩锁定物品，再次点击将出售锁定物品。",
      "一共出售{0}件未锁定物品，共获得{1}金币。未出售{2}件锁定物品，再次点击将出售锁定物品。",
      "一共出售{0}件物品，共获得{1}金币。", "一共出售{0}件物品（包含锁定物品），共获得{1}金币。"};
  // The flag is false on a first tap, which sells only unlocked items, and true on the confirming
  // tap, which includes locked ones.
  ReportSale(Sale::Bag, inventory.TrySellAllBagItems(confirmation_.IsConfirmed(Sale::Bag)), Texts);
}

void InventoryCommands::SellAllPortableMedicalBagItems(InventoryManager& inventory) {
  static constexpr SaleTexts Texts{
      "药箱中没有可出售物品。", "药箱中只剩锁定物品，再次点击将出售锁定物品。",
      "药箱已出售{0}件未锁定物品，获得{1}金币。未出售{2}件锁定物品，再次点击将出售锁定物品。",
      "药箱物品已全部出售，共出售{0}件物品，获得{1}金币。",
      "药箱物品已全部出售，共出售{0}件物品（包含锁定物品），获得{1}金币。"};
  const bool confirmed = confirmation_.IsConfirmed(Sale::PortableMedicalBag);
  ReportSale(Sale::PortableMedicalBag, inventory.TrySellAllPortableMedicalBagItems(confirmed), Texts);
}

// Called after the sale has been made. If a first tap sells 10 units and leaves 3 locked,
// `lockedLeft` is true, the question is asked and the toast reports 10, the gold and 3. The
// confirming tap finds `confirmed` true, so it asks nothing and uses `withLocked`.
void InventoryCommands::ReportSale(Sale container, const SaleResult& sale, const SaleTexts& texts) {
  // Read before Ask, so that it matches the value the sale was made with.
  const bool confirmed = confirmation_.IsConfirmed(container);
  // The popup may be showing an item that has just been sold.
  IItemPopup::HideCurrent();
  if (!sale.failureReason.empty()) return NotificationPanel::PushRefusal(sale.failureReason);
  const bool lockedLeft = !confirmed && sale.lockedItemCount > 0;
  // Asked before the check for an empty sale: a bag with only locked items sells nothing on the
  // first tap but must still accept the second.
  if (lockedLeft) confirmation_.Ask(container);
  if (sale.soldStacks == 0)
    return NotificationPanel::PushRefusal(lockedLeft ? texts.onlyLocked : texts.nothing);
  SaveManager::Require().SaveCurrent();
  const char* text = confirmed ? texts.withLocked : lockedLeft ? texts.lockedLeft : texts.all;
  UIAudio::PlayTrade();
  NotificationPanel::Push(FillTemplate(text, {sale.soldItemCount, sale.totalGold, sale.lockedItemCount}));
}

// Selling the selection.

void InventoryCommands::ToggleMultiSelect(InventoryManager&) {
  if (selection_.Active())
    selection_.Leave();
  else
    selection_.Enter();
}

void InventoryCommands::SelectAllOnPage(InventoryManager&) {
  if (selection_.Active()) selection_.ToggleCurrentPage();
}

void InventoryCommands::SellSelected(InventoryManager& inventory) {
  // Items may have moved, changed or gone since they were selected, so the counts are renewed
  // before they decide anything.
  selection_.Recount();
  if (selection_.Items().empty()) return;
  const int locked = selection_.LockedItemCount();
  // The first tap with locked items ends here with the question; Confirm lets the second one
  // through. Without locked items no question is asked.
  if (locked > 0 &&
      !confirmation_.Confirm(Sale::Selection,
                             fmt::format("已选物品中包含{}件锁定物品，再次点击确认出售。", locked)))
    return;
  // A copy, so the set being sold stays fixed whatever happens to the selection during the sale.
  const ItemSelection chosen = selection_.Items();
  // Locked items only get this far once confirmed, so `locked > 0` doubles as the permission to
  // sell them.
  const SaleResult sale = inventory.TrySellWarehouseItems(chosen, locked > 0);
  // A refused sale keeps selection mode and the chosen items, so the player can try again.
  if (sale.soldStacks == 0)
    return NotificationPanel::PushRefusal(IsBlank(sale.failureReason) ? "没有可出售的已选物品。"
                                                                      : sale.failureReason);
  selection_.Leave();
  UIAudio::PlayTrade();
  NotificationPanel::Push(fmt::format("已出售{}件物品，共获得{}金币。", sale.soldItemCount, sale.totalGold));
}

// Page purchases.

void InventoryCommands::RefreshPurchaseButton() {
  const Ref<Button>& button = view_.parts.commands.purchasePage;
  if (!button) return;
  if (!view_.ShowsWarehouse()) return ShowButton(button, false);
  const WarehousePurchases& purchases = InventoryManager::Require().capacity.purchases;
  const ItemType type = view_.CurrentWarehouseType();
  // A gold price takes precedence over the ad. The button stays visible when the player can't
  // afford it, but is disabled, as it is while an ad is running.
  if (int cost = 0; purchases.TryGetNextWarehousePurchaseGoldCost(type, cost)) {
    SetButtonLabel(button, fmt::format("扩容仓库 {}G", cost));
    return ShowButton(button, true,
                      !adInProgress_ && ResourceService::Require().CanAfford(ResourceType::Gold, cost));
  }
  SetButtonLabel(button, "观看广告扩容");
  // Without a gold price the button shows only if the next page requires an ad, so a type with
  // neither way to expand has no button.
  ShowButton(button, purchases.RequiresWarehousePurchaseAd(type),
             !adInProgress_ && IRewardedAds::CanOffer(PageOffer(type)));
}

void InventoryCommands::PurchaseWarehousePage(InventoryManager& inventory) {
  // Checked again here, so a second purchase can't start while an ad is running.
  if (adInProgress_ || !view_.ShowsWarehouse()) return;
  const ItemType type = view_.CurrentWarehouseType();
  std::string reason;
  int gold = 0;
  // Follows the same order as RefreshPurchaseButton: gold if there is a price, otherwise the ad,
  // if it is allowed for this type.
  if (!inventory.capacity.purchases.TryGetNextWarehousePurchaseGoldCost(type, gold)) {
    if (!inventory.capacity.purchases.CanPurchaseWarehousePageWithAd(type, reason))
      return NotificationPanel::PushRefusal(reason);
    return WatchAdForPage(type);
  }
  if (!inventory.TryPurchaseWarehousePageWithGold(type, gold, reason))
    return NotificationPanel::PushRefusal(reason);
  SaveManager::Require().SaveCurrent();
  UIAudio::PlayTrade();
  NotificationPanel::Push(WarehouseTypeDisplayName(type) + "仓库已扩容1页。");
}

void InventoryCommands::WatchAdForPage(ItemType type) {
  const AdRewardOffer offer = PageOffer(type);
  // Availability can change between the button's refresh and the tap.
  if (!IRewardedAds::CanOffer(offer))
    return NotificationPanel::PushRefusal(AdFailureText(AdRewardResult::NotAvailable, ""));
  // Set before the request, so that a result delivered at once clears the flag instead of being
  // overwritten by it.
  adInProgress_ = true;
  // The reference to the view is tested before `this` is used, because the screen may be destroyed
  // while the ad plays.
  IRewardedAds::Current()->ShowRewardedAd(
      offer, [this, view = Ref(view_), type](const AdRewardOffer&, AdRewardResult result) {
        if (view) CompletePurchase(type, result);
      });
}

// `type` is the one shown when the ad started; the view may have changed since.
void InventoryCommands::CompletePurchase(ItemType type, AdRewardResult result) {
  // Cleared for every result, including failure, and before the refresh, so the purchase button
  // isn't left disabled.
  adInProgress_ = false;
  view_.Refresh();
  if (result != AdRewardResult::Rewarded)
    return NotificationPanel::PushRefusal(AdFailureText(result, "未获得扩容"));
  std::string reason;
  if (!InventoryManager::Require().CompleteWarehousePageAdPurchase(type, reason))
    return NotificationPanel::PushRefusal(IsBlank(reason) ? "仓库广告扩容失败" : reason);
  SaveManager::Require().SaveCurrent();
  UIAudio::PlayJingle(AdRewardSound);
  NotificationPanel::Push(WarehouseTypeDisplayName(type) + "仓库已扩容1页。");
}
