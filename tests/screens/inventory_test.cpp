#include <gtest/gtest.h>

#include "engine/core/app.h"
#include "engine/ui/canvas.h"
#include "inventory/depot.h"
#include "screens/inventory/inventory_view_controller.h"

namespace {

struct Ads : IRewardedAds {
  Ads() { Provide(); }
  bool ShouldShowRewardedAdButton(const AdRewardOffer&) const override { return true; }
  void ShowRewardedAd(const AdRewardOffer& offer, Completed completed) override {
    end = [=](AdRewardResult result) { completed(offer, result); };
  }
  int SharedCooldownSeconds() const override { return 0; }
  std::function<void(AdRewardResult)> end;
};

// An inventory's screen with only what a test looks at. `shared`: the bags have no grid of their own.
class Screen {
 public:
  explicit Screen(bool shared = false) {
    App::Reset();
    InstallInterface(depot.scene);
    depot.scene.Root().AddChild("Pools").Add<ObjPools>().AddPool({Item::PoolTag, &Item::Build, 4});
    SceneObject& root =
        AddRect(AddOverlayCanvas(depot.scene.Root(), "Canvas", 0), "Screen", RectTransform::Fill());
    InventoryViewController::Parts parts;
    parts.inventoryGrid = AddItemGrid(root, "Warehouse", {0, 0});
    if (!shared) parts.bagGrid = AddItemGrid(root, "Bag", {0, 800});
    parts.types = {ItemType::Equipment, ItemType::Consumable};
    for (Ref<Button>* button :
         {&parts.commands.sellBag, &parts.commands.purchasePage, &parts.commands.multiSelect,
          &parts.commands.selectPage, &parts.commands.sellSelected})
      *button = kit::AddButton(root, "Button", {}, {.text = "?"});
    depot.scene.Step();
    view = root.Add<InventoryViewController>(parts);
    depot.scene.Step();
  }

  ItemPtr Make(const ItemData& data, bool locked = false) {
    auto item = std::make_shared<ItemRuntime>(&data, 1);
    item->SetLocked(locked);
    return item;
  }
  void Tap(const Ref<Button>& button) {
    button->Click();
    depot.scene.Step();
  }
  static std::string TextOf(const Ref<Button>& button) {
    return button->Object().FindDescendant("Text")->Get<Label>().Text();
  }
  int Pages(ItemType type) { return int(depot.inventory.GetInventoryList(type).size()); }

  Depot depot;
  Ads ads;
  Ref<InventoryViewController> view;
  ItemData vest = PlainItem("vest", ItemType::Equipment, 2, 2),
           pill = PlainItem("pill", ItemType::Consumable);
};

TEST(InventoryScreen, BuysThePageThatWasShownAtTheTap) {
  Screen screen;
  screen.depot.purse.Set(ResourceType::Gold, 3999);
  const Ref<Button>& button = screen.view->parts.commands.purchasePage;
  screen.depot.scene.Step();
  EXPECT_EQ(screen.TextOf(button), "扩容仓库 1000G");
  screen.Tap(button);
  EXPECT_EQ(screen.TextOf(button), "扩容仓库 3000G");
  EXPECT_FALSE(button->Interactable());
  screen.depot.purse.Set(ResourceType::Gold, 3000);
  screen.depot.scene.Step();
  screen.Tap(button);
  EXPECT_EQ(screen.TextOf(button), "观看广告扩容");
  EXPECT_EQ(screen.Pages(ItemType::Equipment), 5);

  screen.Tap(button);
  EXPECT_FALSE(button->Interactable()) << "one video at a time";
  screen.ads.end(AdRewardResult::Closed);
  screen.depot.scene.Step();
  EXPECT_EQ(screen.Pages(ItemType::Equipment), 5);
  screen.Tap(button);
  screen.view->SelectType(ItemType::Consumable);
  screen.ads.end(AdRewardResult::Rewarded);
  EXPECT_EQ(screen.Pages(ItemType::Equipment), 6);
  EXPECT_EQ(screen.Pages(ItemType::Consumable), 3);
  screen.view->SelectType(ItemType::Equipment);
  screen.depot.scene.Step();
  EXPECT_FALSE(button->Object().ActiveSelf());
}

TEST(InventoryScreen, SellsASelectionAcrossTypesAndConfirmsLockedItems) {
  Screen screen;
  const auto& buttons = screen.view->parts.commands;
  const ItemPtr vest = screen.Make(screen.vest), pill = screen.Make(screen.pill, true),
                left = screen.Make(screen.pill);
  for (const ItemPtr& item : {vest, pill, left})
    ASSERT_TRUE(screen.depot.inventory.TryStoreInWarehouse(item));
  screen.Tap(buttons.multiSelect);
  screen.Tap(buttons.selectPage);
  screen.view->SelectType(ItemType::Consumable);
  screen.Tap(buttons.selectPage);
  EXPECT_EQ(screen.TextOf(buttons.sellSelected), "出售（3）");
  ASSERT_TRUE(screen.depot.inventory.TryStoreInBag(left));
  screen.depot.scene.Step();
  EXPECT_EQ(screen.TextOf(buttons.sellSelected), "出售（2）");

  screen.Tap(buttons.sellSelected);
  screen.Tap(buttons.selectPage);
  screen.Tap(buttons.selectPage);
  screen.Tap(buttons.sellSelected);
  EXPECT_TRUE(vest->Grid() && pill->Grid()) << "another tap between made it the first one again";
  screen.Tap(buttons.sellSelected);
  EXPECT_FALSE(vest->Grid() || pill->Grid());
  EXPECT_TRUE(left->Grid());
  EXPECT_EQ(screen.TextOf(buttons.multiSelect), "多选");

  left->SetLocked(true);
  screen.Tap(buttons.sellBag);
  EXPECT_TRUE(left->Grid());
  screen.Tap(buttons.sellBag);
  EXPECT_FALSE(left->Grid());
}

TEST(InventoryScreen, OtherCommandsKeepASellAllConfirmationButClosingResetsIt) {
  Screen screen;
  const auto& buttons = screen.view->parts.commands;
  const ItemPtr pill = screen.Make(screen.pill, true);
  ASSERT_TRUE(screen.depot.inventory.TryStoreInBag(pill));
  screen.Tap(buttons.sellBag);
  screen.view->Object().SetActive(false);
  screen.view->Object().SetActive(true);
  screen.Tap(buttons.sellBag);
  EXPECT_TRUE(pill->Grid());

  screen.Tap(buttons.multiSelect);
  screen.view->SelectType(ItemType::Consumable);
  screen.Tap(buttons.sellBag);
  EXPECT_FALSE(pill->Grid());
}

TEST(InventoryScreen, BagsMayShareTheWarehousesGrid) {
  Screen screen(true);
  InventoryManager& inventory = screen.depot.inventory;
  ItemGrid& grid = *screen.view->parts.inventoryGrid;
  screen.view->SelectPage(-1);
  EXPECT_EQ(grid.GridData(), inventory.GetInventoryList(ItemType::Equipment).back());
  EXPECT_EQ(screen.view->GetBagGrid(), nullptr);
  screen.view->SelectPortableContainerSilently(PortableContainerKind::MainBag);
  EXPECT_EQ(grid.GridData(), inventory.BagInventoryData());
  EXPECT_EQ(screen.view->GetBagGrid(), &grid);
  screen.view->SelectType(ItemType::Equipment);
  EXPECT_EQ(grid.GridData(), inventory.GetInventoryList(ItemType::Equipment).back());

  screen.view->SelectType(ItemType::Consumable);
  screen.view->SetBagOnlyMode(true);
  EXPECT_EQ(grid.GridData(), inventory.BagInventoryData());
  screen.view->SelectType(ItemType::Consumable);
  EXPECT_EQ(grid.GridData(), inventory.BagInventoryData());
  screen.view->SetBagOnlyMode(false);
  EXPECT_EQ(grid.GridData(), inventory.GetInventoryList(ItemType::Equipment).back());
}

// Where a double tap sends things.
TEST(InventoryScreen, DoubleTapsMoveItemsToTheMatchingContainer) {
  Screen screen;
  InventoryManager& inventory = screen.depot.inventory;
  ItemGrid &warehouse = *screen.view->parts.inventoryGrid, &bag = *screen.view->parts.bagGrid;
  const ItemPtr vest = screen.Make(screen.vest), pill = screen.Make(screen.pill);
  const auto send = [&](ItemGrid& from, const ItemPtr& item) {
    return screen.view->TryQuickMove(from, *from.FindView(item));
  };
  for (const ItemPtr& item : {vest, pill}) ASSERT_TRUE(inventory.TryStoreInWarehouse(item));
  EXPECT_TRUE(send(warehouse, vest));
  EXPECT_EQ(bag.GridData(), inventory.BagInventoryData());
  screen.view->SelectType(ItemType::Consumable);
  EXPECT_TRUE(send(warehouse, pill));
  EXPECT_EQ(pill->Grid(), inventory.PortableMedicalBagData().get());
  EXPECT_EQ(bag.GridData(), inventory.PortableMedicalBagData()) << "the bag that got it is shown";

  EXPECT_TRUE(send(bag, pill));
  EXPECT_TRUE(inventory.IsWarehouseGrid(pill->Grid()));
  screen.view->SelectPortableContainerSilently(PortableContainerKind::MainBag);
  screen.view->bagDoubleClickTarget = BagDoubleClickTargetMode::Disabled;
  EXPECT_FALSE(send(bag, vest));
  screen.view->bagDoubleClickTarget = BagDoubleClickTargetMode::PrimaryGrid;
  EXPECT_FALSE(send(bag, vest)) << "pages take only their type";
  screen.view->SelectType(ItemType::Equipment);
  EXPECT_TRUE(send(bag, vest));
  EXPECT_EQ(vest->Grid(), warehouse.GridData().get());
}

}  // namespace
