/*
 * Sells stacks for gold, either a whole grid, a selection from the warehouse or a single stack.
 * Bulk sales gather their stacks and totals in an Offer, which pays when it is closed. Payment
 * comes before removal, so a refused payment leaves the stacks where they are. No change events
 * are raised here; that is left to the caller.
 */
#include "inventory/item_sales.h"

#include <algorithm>

#include "basics/resources.h"
#include "engine/core/text.h"
#include "inventory/item_stock.h"

namespace {

// Collects the stacks and the price of a sale.
class Offer {
 public:
  explicit Offer(bool includeLocked) : includeLocked_(includeLocked) {}

  void Add(const ItemPtr& item) {
    // Locked units are counted whether or not they are sold, so the caller can report them.
    if (item->IsLocked()) result.lockedItemCount = SaturatingAdd(result.lockedItemCount, item->Count());
    if (item->IsLocked() && !includeLocked_) return;
    items_.push_back(item);
    units_ = SaturatingAdd(units_, item->Count());
    gold_ = SaturatingAdd(gold_, ItemStock::Value(*item));
  }
  bool Empty() const { return items_.empty(); }

  SaleResult Refuse(std::string reason) {
    result.failureReason = std::move(reason);
    return result;
  }

  SaleResult Close(std::string_view reasonTag) {
    // An offer worth nothing skips the wallet, so its stacks can go even without a
    // ResourceService. An empty offer also ends here, with zero totals and no failure reason.
    if (gold_ > 0) {
      ResourceService* wallet = ResourceService::Instance();
      if (!wallet) return Refuse("出售失败：资源系统未初始化。");
      if (!wallet->Add(ResourceType::Gold, gold_, reasonTag)) return Refuse("出售失败：金币已达到上限。");
    }
    // Walks the offer's own list, because removing a stack changes the grid's.
    for (const ItemPtr& item : items_)
      if (item->Grid()) item->Grid()->RemoveItemData(item);
    result.soldStacks = int(items_.size());
    result.soldItemCount = units_;
    result.totalGold = gold_;
    return result;
  }

  SaleResult result;

 private:
  bool includeLocked_;
  std::vector<ItemPtr> items_;
  int units_ = 0;
  int64_t gold_ = 0;
};

}  // namespace

SaleResult ItemSales::SellAll(InventoryGridData& bag, bool includeLocked, std::string_view reasonTag) {
  Offer offer(includeLocked);
  for (const ItemPtr& item : bag.Items()) offer.Add(item);
  return offer.Close(reasonTag);
}

SaleResult ItemSales::SellSelected(const InventoryContainers& containers, const ItemSelection& selected,
                                   bool includeLocked) {
  Offer offer(includeLocked);
  if (selected.empty()) return offer.Refuse("当前没有可出售的仓库物品。");
  // `valid` is read as a data member, which keeps the temporary summary alive for the whole loop.
  for (const ItemPtr& item : Summarize(containers, selected).valid) offer.Add(item);
  // Unlike SellAll, which leaves locked stacks out and sells the rest, a selection with a locked
  // stack is refused as a whole. This comes before the empty check, because a selection of only
  // locked stacks also leaves the offer empty.
  if (!includeLocked && offer.result.lockedItemCount > 0) return offer.Refuse("已选物品中包含锁定物品。");
  if (offer.Empty()) return offer.Refuse("已选物品已不存在。");
  return offer.Close("SellSelectedWarehouseItems");
}

SaleResult ItemSales::SellStack(const ItemPtr& item) {
  if (item->IsLocked()) return {.failureReason = "物品已锁定，解锁后才能出售。"};
  if (!item->Grid()) return {.failureReason = "已选物品已不存在。"};
  // A negative price counts as 0, and a price of 0 skips the payment.
  const int price = std::max(item->Data()->price, 0);
  if (price > 0 &&
      !ResourceService::Require().Add(ResourceType::Gold, price, "SellItem:" + item->Data()->itemID))
    return {.failureReason = "出售失败：金额增加失败。"};
  if (item->Grid()) item->Grid()->RemoveItemData(item);
  return {.soldStacks = 1, .soldItemCount = item->Count(), .totalGold = price};
}

SelectionSummary ItemSales::Summarize(const InventoryContainers& containers, const ItemSelection& selected) {
  SelectionSummary summary;
  // Walks the pages, not the selection, so selected stacks that have left the warehouse drop out.
  // Locked units are part of both counts: a stack of 5 and a locked one of 3 give 8 items, 3 of
  // them locked.
  for (const GridPtr& page : containers.EnumerateWarehouseGrids())
    for (const ItemPtr& item : page->Items()) {
      if (!selected.contains(item)) continue;
      summary.valid.insert(item);
      summary.itemCount = SaturatingAdd(summary.itemCount, item->Count());
      if (item->IsLocked()) summary.lockedItemCount = SaturatingAdd(summary.lockedItemCount, item->Count());
    }
  return summary;
}
