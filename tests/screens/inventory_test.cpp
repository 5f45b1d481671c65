/*
 * Taps the inventory screen's buttons and checks labels, page counts and the grid an item ends up
 * in. InventoryView builds the services, item pool, grids and six command buttons, then adds the
 * view controller on top of them. A test changes the purse or the inventory, steps the scene where
 * the screen must catch up, and reads the result back. Rewarded videos end when the test says so,
 * because the fake provider keeps the completion callback. An item whose Grid() is null lies in no
 * container, which is how a sale is recognised here.
 */
#include <gtest/gtest.h>

#include "economy/building_manager.h"
#include "economy/building_unlock_service.h"
#include "inventory/depot.h"
#include "persistence/save/save_manager.h"
#include "screens/inventory/inventory_view_controller.h"
#include "support/screen_test.h"

namespace {

struct Ads : IRewardedAds {
  Ads() { Provide(); }
  bool ShouldShowRewardedAdButton(const AdRewardOffer&) const override { return true; }
  void ShowRewardedAd(const AdRewardOffer& offer, Completed completed) override {
    // The capture copies the offer and the callback, so `end` can run long after this call has
    // returned. Until a video has been requested `end` is empty, and calling it would throw.
    end = [=](AdRewardResult result) { completed(offer, result); };
  }
  bool IsPending(const AdRewardOffer&) const override { return false; }
  int SharedCooldownSeconds() const override { return 0; }
  std::function<void(AdRewardResult)> end;
};

// An inventory's screen with only what a test looks at. `shared`: the bags have no grid of their own.
struct InventoryView : ScreenRigWith<Depot> {
  explicit InventoryView(bool shared = false) {
    root.AddChild("BuildingUnlockService").Add<BuildingUnlockService>();
    root.AddChild("BuildingManager").Add<BuildingManager>();
    root.AddChild("SaveManager").Add<SaveManager>().verboseLogging = false;
    pools.AddPool({Item::PoolTag, &Item::Build, 4});
    SceneObject& panel = AddRect(canvas, "Screen", RectTransform::Fill());
    InventoryViewController::Parts parts;
    parts.inventoryGrid = AddItemGrid(panel, "Warehouse", {0, 0});
    if (!shared) parts.bagGrid = AddItemGrid(panel, "Bag", {0, 800});
    parts.types = {ItemType::Equipment, ItemType::Consumable};
    int row = 0;
    // Pointers to the fields let one loop fill all six, so the order fixes the names: sellBag
    // becomes Button0 and sellSelected Button5. Target() finds a button by that name, so the names
    // must stay distinct.
    for (Ref<Button>* button :
         {&parts.commands.sellBag, &parts.commands.sellMedicalBag, &parts.commands.purchasePage,
          &parts.commands.multiSelect, &parts.commands.selectPage, &parts.commands.sellSelected}) {
      *button = kit::AddButton(panel, "Button" + std::to_string(row),
                               RectTransform::At(860, 100 * float(row), 220, 90), {.text = "?"});
      ++row;
    }
    scene.Step();
    view = panel.Add<InventoryViewController>(parts);
    scene.Step();
  }

  ItemPtr Make(const ItemData& data, bool locked = false) {
    auto item = std::make_shared<ItemRuntime>(&data, 1);
    item->SetLocked(locked);
    return item;
  }
  void Tap(const Ref<Button>& button, Caller caller = Caller::current()) { Rig::Tap(Target(button), caller); }
  std::string TextOf(const Ref<Button>& button) const { return Rig::TextOf(Target(button)); }
  static std::string Target(const Ref<Button>& button) { return "#" + button->Object().Name(); }
  int Pages(ItemType type) { return int(inventory.GetInventoryList(type).size()); }

  Ads ads;
  Ref<InventoryViewController> view;
  ItemData vest = PlainItem("vest", ItemType::Equipment, 2, 2),
           pill = PlainItem("pill", ItemType::Consumable);
};

TEST(InventoryScreen, BuysThePageThatWasShownAtTheTap) {
  InventoryView screen;
  // 3999 covers the first price of 1000 and leaves 2999, one short of the next price of 3000. The
  // button must then show the new price but refuse taps.
  screen.purse.Set(ResourceType::Gold, 3999);
  const Ref<Button>& button = screen.view->parts.commands.purchasePage;
  screen.scene.Step();
  EXPECT_EQ(screen.TextOf(button), "扩容仓库 1000G");
  screen.Tap(button);
  EXPECT_EQ(screen.TextOf(button), "扩容仓库 3000G");
  EXPECT_FALSE(button->Interactable());
  // Having exactly the price is enough. This purchase brings Equipment to five pages and switches
  // the button from gold to a video.
  screen.purse.Set(ResourceType::Gold, 3000);
  screen.scene.Step();
  screen.Tap(button);
  EXPECT_EQ(screen.TextOf(button), "观看广告扩容");
  EXPECT_EQ(screen.Pages(ItemType::Equipment), 5);

  screen.Tap(button);
  EXPECT_FALSE(button->Interactable()) << "one video at a time";
  screen.ads.end(AdRewardResult::Closed);
  screen.scene.Step();
  EXPECT_EQ(screen.Pages(ItemType::Equipment), 5);
  screen.Tap(button);
  // The type changes while the second video is still running. The reward must go to the type shown
  // at the tap, so Equipment grows from 5 to 6 while Consumable stays at 3.
  screen.view->SelectType(ItemType::Consumable);
  screen.ads.end(AdRewardResult::Rewarded);
  EXPECT_EQ(screen.Pages(ItemType::Equipment), 6);
  EXPECT_EQ(screen.Pages(ItemType::Consumable), 3);
  screen.view->SelectType(ItemType::Equipment);
  screen.scene.Step();
  EXPECT_FALSE(button->Object().ActiveSelf());
}

TEST(InventoryScreen, SellsASelectionAcrossTypesAndConfirmsLockedItems) {
  InventoryView screen;
  const auto& buttons = screen.view->parts.commands;
  // One locked item in the selection is enough to make the whole sale wait for a second tap, the
  // unlocked vest included.
  const ItemPtr vest = screen.Make(screen.vest), pill = screen.Make(screen.pill, true),
                left = screen.Make(screen.pill);
  for (const ItemPtr& item : {vest, pill, left}) ASSERT_TRUE(screen.inventory.TryStoreInWarehouse(item));
  screen.Tap(buttons.multiSelect);
  screen.Tap(buttons.selectPage);
  // The selection outlives the change of type: one vest plus two consumables makes 3.
  screen.view->SelectType(ItemType::Consumable);
  screen.Tap(buttons.selectPage);
  EXPECT_EQ(screen.TextOf(buttons.sellSelected), "出售（3）");
  // Moving a selected item to the bag drops it from the selection, so the count falls to 2 and the
  // sale below must spare it.
  ASSERT_TRUE(screen.inventory.TryStoreInBag(left));
  screen.scene.Step();
  EXPECT_EQ(screen.TextOf(buttons.sellSelected), "出售（2）");

  screen.Tap(buttons.sellSelected);
  // These two taps cancel out and leave the same items selected, but they fall between two sell
  // taps. The next sell tap therefore counts as a first one again, and the one after it sells.
  screen.Tap(buttons.selectPage);
  screen.Tap(buttons.selectPage);
  screen.Tap(buttons.sellSelected);
  EXPECT_TRUE(vest->Grid() && pill->Grid()) << "another tap between made it the first one again";
  screen.Tap(buttons.sellSelected);
  EXPECT_FALSE(vest->Grid() || pill->Grid());
  EXPECT_TRUE(left->Grid());
  EXPECT_EQ(screen.TextOf(buttons.multiSelect), "多选");
}

TEST(InventoryScreen, ABagsLockedItemsAreSoldOnlyByTwoTapsInARow) {
  InventoryView screen;
  InventoryViewController& view = *screen.view;
  const auto& buttons = view.parts.commands;
  const ItemPtr pill = screen.Make(screen.pill, true), bandage = screen.Make(screen.pill, true);
  ASSERT_TRUE(screen.inventory.TryStoreInBag(pill));
  ASSERT_TRUE(screen.inventory.TryStoreInPortableMedicalBag(bandage));
  // Each row is an event that must cancel a pending confirmation. The rows run in this order on
  // one screen with no reset between them, so a later row starts from what the earlier ones left.
  const std::pair<const char*, std::function<void()>> between[] = {
      {"the screen is closed",
       [&] {
         view.Object().SetActive(false);
         view.Object().SetActive(true);
       }},
      {"another command", [&] { screen.Tap(buttons.multiSelect); }},
      {"the other bag is sold", [&] { screen.Tap(buttons.sellMedicalBag); }},
      {"another page is shown", [&] { view.SelectPage(1); }},
      {"an item is tapped, whose popup can forge it",
       [&] { view.TryHandleTap(*view.parts.bagGrid, *view.parts.bagGrid->FindView(pill)); }},
      {"an item arrives", [&] { screen.inventory.TryStoreInBag(screen.Make(screen.vest, true)); }},
  };
  // This tap asks for confirmation before the first row, and the tap in each round asks anew for
  // the next, so every row interrupts a pending sale. Nothing follows the last round's tap, which
  // makes the one after the loop the second in a row.
  screen.Tap(buttons.sellBag);
  for (const auto& [what, happen] : between) {
    happen();
    screen.Tap(buttons.sellBag);
    EXPECT_TRUE(pill->Grid() && bandage->Grid()) << what;
  }
  screen.Tap(buttons.sellBag);
  EXPECT_FALSE(pill->Grid());
  EXPECT_TRUE(bandage->Grid());
}

TEST(InventoryScreen, BagsMayShareTheWarehousesGrid) {
  InventoryView screen(true);
  InventoryManager& inventory = screen.inventory;
  ItemGrid& grid = *screen.view->parts.inventoryGrid;
  // An index of -1 picks the last page. Coming back from the bag below must restore this page, not
  // the first.
  screen.view->SelectPage(-1);
  EXPECT_EQ(grid.GridData(), inventory.GetInventoryList(ItemType::Equipment).back());
  EXPECT_EQ(screen.view->GetBagGrid(), nullptr);
  screen.view->SelectPortableContainerSilently(PortableContainerKind::MainBag);
  EXPECT_EQ(grid.GridData(), inventory.BagInventoryData());
  // With a shared grid, GetBagGrid() is null while a warehouse page is shown and returns that same
  // grid once it holds a bag.
  EXPECT_EQ(screen.view->GetBagGrid(), &grid);
  screen.view->SelectType(ItemType::Equipment);
  EXPECT_EQ(grid.GridData(), inventory.GetInventoryList(ItemType::Equipment).back());

  screen.view->SelectType(ItemType::Consumable);
  screen.view->SetBagOnlyMode(true);
  EXPECT_EQ(grid.GridData(), inventory.BagInventoryData());
  // Choosing a type must not bring a warehouse page back while the mode is on.
  screen.view->SelectType(ItemType::Consumable);
  EXPECT_EQ(grid.GridData(), inventory.BagInventoryData());
  screen.view->SetBagOnlyMode(false);
  // Leaving the mode shows Equipment's last page, although Consumable was chosen both before and
  // during it.
  EXPECT_EQ(grid.GridData(), inventory.GetInventoryList(ItemType::Equipment).back());
}

TEST(InventoryScreen, BagOnlyModeShowsNoWarehousePageInEitherGrid) {
  InventoryView screen;
  screen.view->SetBagOnlyMode(true);
  EXPECT_EQ(screen.view->GetCurrentPrimaryGrid()->GridData(), screen.inventory.BagInventoryData());
  // The bag moves into the primary grid, so its own grid must be empty or the same container would
  // be shown twice.
  EXPECT_FALSE(screen.view->parts.bagGrid->GridData());
  screen.view->SetBagOnlyMode(false);
  EXPECT_EQ(screen.view->parts.bagGrid->GridData(), screen.inventory.BagInventoryData());
}

TEST(InventoryScreen, ARefreshShowsALockSetElsewhere) {
  InventoryView screen;
  const ItemPtr vest = screen.Make(screen.vest);
  ASSERT_TRUE(screen.inventory.TryStoreInBag(vest));
  // The lock is set on the item directly, without the screen taking part. The notice for its grid
  // is what makes the view refresh its sign.
  vest->SetLocked(true);
  screen.inventory.NotifyGridDataChanged(vest->Grid());
  EXPECT_TRUE(screen.view->GetBagGrid()->FindView(vest)->Object().FindChild("LockSign")->ActiveSelf());
}

// Where a double tap sends things.
TEST(InventoryScreen, DoubleTapsMoveItemsToTheMatchingContainer) {
  InventoryView screen;
  InventoryManager& inventory = screen.inventory;
  ItemGrid &warehouse = *screen.view->parts.inventoryGrid, &bag = *screen.view->parts.bagGrid;
  const ItemPtr vest = screen.Make(screen.vest), pill = screen.Make(screen.pill);
  // The view is dereferenced unchecked, so `from` must be showing the item's container at that
  // moment. That is why the type is switched before the pill is sent.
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
  // The Consumable page is showing, so the vest is refused. The same call succeeds once Equipment
  // is selected.
  EXPECT_FALSE(send(bag, vest)) << "pages take only their type";
  screen.view->SelectType(ItemType::Equipment);
  EXPECT_TRUE(send(bag, vest));
  EXPECT_EQ(vest->Grid(), warehouse.GridData().get());
}

}  // namespace
