/*
 * Checks how stacks turn into gold from the bag, where everything sellable goes, and from the
 * warehouse, where a chosen list is sold whole or refused. Each sale reports stacks, items and
 * gold, or a reason for failing, and the tests compare this with the purse and with where the
 * stacks lie afterwards. A refused sale must leave both untouched.
 */
#include <gtest/gtest.h>

#include "inventory/depot.h"

namespace {

// A depot with one item worth 25 and one with a negative price, which must sell for nothing
// instead of costing gold.
struct Shop : Depot {
  Shop() {
    potion.price = 25;
    junk.price = -5;
    inventory.RefreshWarehouseCapacity();
  }
  ItemPtr Make(const ItemData& item, int count, bool locked = false) {
    auto stack = std::make_shared<ItemRuntime>(&item, count);
    stack->SetLocked(locked);
    return stack;
  }
  int64_t Gold() const { return purse.Get(ResourceType::Gold); }

  ItemData potion = PlainItem("potion", ItemType::Consumable),
           junk = PlainItem("junk", ItemType::Miscellaneous);
};

TEST(Sales, SellingABagSkipsLockedItems) {
  Shop shop;
  const ItemPtr locked = shop.Make(shop.potion, 2, true);
  for (const ItemPtr& item : {locked, shop.Make(shop.potion, 3), shop.Make(shop.junk, 1)})
    ASSERT_TRUE(shop.inventory.TryStoreInBag(item));

  // Only the open stacks go: 3 * 25 + 0 = 75 gold for 3 + 1 = 4 items. The locked count is in
  // items, so one stack of 2 reports 2.
  SaleResult sale = shop.inventory.TrySellAllBagItems(false);
  EXPECT_EQ(sale.soldStacks, 2);
  EXPECT_EQ(sale.soldItemCount, 4);
  EXPECT_EQ(sale.totalGold, 75);
  EXPECT_EQ(sale.lockedItemCount, 2);
  EXPECT_EQ(shop.Gold(), 75);
  EXPECT_EQ(shop.inventory.BagInventoryData()->Items(), std::vector{locked});

  EXPECT_EQ(shop.inventory.TrySellAllBagItems(true).totalGold, 50);
  EXPECT_EQ(shop.Gold(), 125);
  EXPECT_TRUE(shop.inventory.BagInventoryData()->Items().empty());
}

TEST(Sales, ASelectionIsSoldWholeOrNotAtAll) {
  Shop shop;
  const ItemPtr locked = shop.Make(shop.potion, 2, true), open = shop.Make(shop.potion, 1),
                other = shop.Make(shop.junk, 1), moved = shop.Make(shop.potion, 1);
  for (const ItemPtr& item : {locked, open, other, moved})
    ASSERT_TRUE(shop.inventory.TryStoreInWarehouse(item));
  // Moves one stack out of the warehouse while the selection still names it, as happens when a
  // list goes stale.
  ASSERT_TRUE(shop.inventory.TryStoreInBag(moved));

  EXPECT_EQ(shop.inventory.TrySellWarehouseItems({}, true).failureReason, "当前没有可出售的仓库物品。");
  EXPECT_EQ(shop.inventory.TrySellWarehouseItems({moved}, true).failureReason, "已选物品已不存在。");
  // One locked stack blocks the open ones too, hence the check that open still lies in a grid.
  SaleResult sale = shop.inventory.TrySellWarehouseItems({locked, open, other, moved}, false);
  EXPECT_EQ(sale.failureReason, "已选物品中包含锁定物品。");
  EXPECT_EQ(sale.lockedItemCount, 2);
  EXPECT_EQ(sale.soldItemCount, 0);
  EXPECT_TRUE(open->Grid());

  // With locked stacks allowed the sale brings 2 * 25 + 25 + 0 = 75. The stack now in the bag is
  // passed over without failing the rest; it was an error only when nothing else was selected.
  sale = shop.inventory.TrySellWarehouseItems({locked, open, other, moved}, true);
  EXPECT_EQ(sale.soldStacks, 3);
  EXPECT_EQ(sale.soldItemCount, 4);
  EXPECT_EQ(shop.Gold(), 75);
  EXPECT_FALSE(locked->Grid() || open->Grid() || other->Grid());
  EXPECT_EQ(moved->Grid(), shop.inventory.BagInventoryData().get());
}

TEST(Sales, AFullWalletRefusesTheSale) {
  Scene scene;
  ResourceConfigSO config;
  // Gold starts at 0 and stops at 40, while each sale would bring 2 * 25 = 50. The sale is refused
  // as a whole rather than paid up to the limit.
  config.rules = {{ResourceType::Gold, 0, 40}};
  auto& purse = scene.Root().AddChild("Purse").Add<ResourceService>(&config);
  auto& inventory = scene.Root().AddChild("Inventory").Add<InventoryManager>();
  inventory.RefreshWarehouseCapacity();
  ItemData potion = PlainItem("potion", ItemType::Consumable);
  potion.price = 25;
  const auto carried = std::make_shared<ItemRuntime>(&potion, 2),
             stored = std::make_shared<ItemRuntime>(&potion, 2);
  ASSERT_TRUE(inventory.TryStoreInBag(carried) && inventory.TryStoreInWarehouse(stored));

  for (const SaleResult& sale :
       {inventory.TrySellAllBagItems(true), inventory.TrySellWarehouseItems({stored}, true)}) {
    EXPECT_EQ(sale.failureReason, "出售失败：金币已达到上限。");
    EXPECT_EQ(sale.soldStacks, 0);
  }
  EXPECT_EQ(purse.Get(ResourceType::Gold), 0);
  EXPECT_TRUE(carried->Grid() && stored->Grid());
}

}  // namespace
