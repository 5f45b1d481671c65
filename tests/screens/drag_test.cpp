/*
 * Drags items between a bag and a page with simulated pointer and key input, and checks both the
 * grid data and the views drawn from it. Table builds the two grids, the controller and the turn
 * sign; Host and Popup stand in for the screen and record what the grids ask of them. Input takes
 * effect in the scene step that follows it, so tests that interfere in the middle of a drag go
 * through Press, Move and Release, which step once per action, while the driver plays whole
 * gestures.
 */
#include <gtest/gtest.h>

#include <random>
#include <set>

#include "engine/core/app.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/ui/canvas.h"
#include "inventory/depot.h"
#include "kit/sound/audio_manager.h"
#include "screens/inventory/inventory_controller.h"
#include "screens/inventory/item_grid_host.h"
#include "screens/inventory/turn_control.h"
#include "support/screen_test.h"

namespace {

// Double taps move items to the bag.
struct Host : Component, IItemGridHost {
  explicit Host(Ref<ItemGrid>& bag) : bag(bag) {}
  bool CanDragFrom(const ItemGrid&) const override { return !choosing; }
  // While choosing, a tap is counted and reported as handled, so it neither opens the popup nor
  // moves the item. Otherwise it adds 0 and leaves the tap to the grid.
  bool TryHandleTap(ItemGrid&, Item&) override {
    chosen += choosing;
    return choosing;
  }
  // No target cell is given, so the transfer has to find one itself; the result is false when the
  // bag has no room.
  bool TryQuickMove(ItemGrid& grid, Item& item) override {
    return ItemTransfer(grid, *bag, item.Runtime()).TryCommit();
  }
  // A reference to the table's Ref, not a copy: the host is added before the bag is built, and
  // would otherwise keep an empty Ref.
  Ref<ItemGrid>& bag;
  bool choosing = false;
  int chosen = 0;
};

struct Popup : IItemPopup {
  Popup() { Provide(); }
  // A second toggle of the same item hides it, while a toggle of another item replaces the one
  // shown.
  void Toggle(Item& item) override { shown = shown == item.Runtime() ? nullptr : item.Runtime(); }
  void Hide() override { shown = nullptr; }
  bool IsShowing(const Item& item) const override { return shown == item.Runtime(); }
  ItemPtr shown;
};

// A bag of 4 × 4 cells, below it a page of 8 × 6.
struct Table : ScreenRigWith<Depot> {
  Table() {
    App::SetScreenSize({540, 960});  // half a pixel a unit
    pools.AddPool({Item::PoolTag, &Item::Build, 4});
    SceneObject& panel = AddRect(canvas, "Panel", RectTransform::Fill());
    controller = AddRect(canvas, "Carried", RectTransform::Fill()).Add<InventoryController>();
    TurnControl::Build(panel, RectTransform::At(700, 100, 200, 200));
    host = panel.Add<Host>(bag);
    bag = AddItemGrid(panel, "Bag", {100, 100});
    page = AddItemGrid(panel, "Page", {100, 700});
    bag->BuildFromData(std::make_shared<InventoryGridData>(4, 4));
    page->BuildFromData(std::make_shared<InventoryGridData>(8, 6));
    scene.Step();
  }

  ItemPtr Put(ItemGrid& grid, const ItemData& data, int x, int y) {
    auto item = std::make_shared<ItemRuntime>(&data, 1);
    EXPECT_TRUE(grid.GridData()->AddItemData(item, x, y, false));
    return item;
  }
  // In cells from the grid's corner.
  static Vec2 At(const ItemGrid& grid, float x, float y) {
    // The screen's y axis points up but rows count downwards, so the origin is the top left corner
    // and y is negated. A cell is 100 units or 50 pixels wide: 2.7, 1.2 lies 135 pixels right of
    // the corner and 60 below it.
    const Rect area = RectOf(grid.Object()).ScreenRect();
    return Vec2{area.min.x, area.Max().y} + Vec2{x, -y} * 50;
  }
  // One frame each, for tests that act in the middle of a drag.
  void Move(Vec2 to) {
    Pointer::Move(to);
    scene.Step();
  }
  void Press(Vec2 at) {
    // The pointer arrives in a frame of its own, so that the press already finds the item beneath
    // it.
    Move(at);
    Pointer::Press();
    scene.Step();
  }
  void Release() {
    Pointer::Release();
    scene.Step();
  }
  static std::string Place(const ItemPtr& item) {
    return std::to_string(item->GridX()) + "," + std::to_string(item->GridY()) +
           (item->Rotated() ? " turned" : "");
  }

  // After the animations, each stack has one view at its cell and no other views exist.
  void CheckViews() {
    for (ItemGrid* grid : {bag.Get(), page.Get()}) {
      // Equal counts, together with a view found for each item below, leave no room for a stray
      // view.
      ASSERT_EQ(grid->Views().size(), grid->GridData()->Items().size());
      for (const ItemPtr& item : grid->GridData()->Items()) {
        Item* view = grid->FindView(item);
        ASSERT_TRUE(view && view->Runtime() == item);
        // Ends a running animation at once, so that the resting place is measured and not a point
        // on the way.
        view->Settle();
        const Rect area = RectOf(view->Object()).ScreenRect();
        const Vec2 corner = At(*grid, float(item->GridX()), float(item->GridY()));
        ASSERT_NEAR(Distance({area.min.x, area.Max().y}, corner), 0, 0.01f);
        ASSERT_NEAR(area.size.x, float(item->Width()) * 50, 0.01f);
        ASSERT_NEAR(area.size.y, float(item->Height()) * 50, 0.01f);
      }
    }
  }

  Popup popup;
  Ref<ItemGrid> bag, page;
  Ref<Host> host;
  Ref<InventoryController> controller;
  ItemData box = PlainItem("box", ItemType::Equipment, 2, 2), tin = PlainItem("tin", ItemType::Consumable),
           rifle = PlainItem("rifle", ItemType::Equipment, 4, 1);
};

TEST(Drag, DropsUnderThePointerOrReturns) {
  // The finger marks the middle of the dragged box, wherever it was gripped. For a 2 × 2 box the
  // corner is the finger minus 1, rounded: 5.1, 4.9 gives 4.1, 3.9 and so 4,4, while 5.6, 4.4
  // gives 5,3. At 7.9, 5.9 the result 7,5 is pulled back to 6,4, the last corner at which the box
  // fits into 8 × 6 cells.
  const struct {
    const char* what;
    float x, y;  // of the finger, in cells of the page
    const char *boxAt, *tinAt;
    bool boxMoves;
  } cases[] = {
      {"a free place", 5.1f, 4.9f, "4,4", "2,2", true},
      {"half a cell further", 5.6f, 4.4f, "5,3", "2,2", true},
      {"over a smaller one, which takes the place that became free", 3, 3, "2,2", "2,2", true},
      {"over another one in part", 6, 1, "1,1", "2,2", false},
      {"at the edge, where it still lies inside", 7.9f, 5.9f, "6,4", "2,2", true},
      {"beside everything", 3, 7, "1,1", "2,2", false},
  };
  for (const auto& c : cases) {
    Table table;
    const ItemPtr box = table.Put(*table.bag, table.box, 1, 1), tin = table.Put(*table.page, table.tin, 2, 2);
    // Covers columns 4 to 7 of the top row. A box dropped at 6, 1 would want 5,0 and cover only
    // two of these cells, which is refused and not swapped.
    table.Put(*table.page, table.rifle, 4, 0);
    table.driver.Drag(table.At(*table.bag, 2.7f, 1.2f), table.At(*table.page, c.x, c.y));
    EXPECT_EQ(box->Grid() == table.page->GridData().get(), c.boxMoves) << c.what;
    EXPECT_EQ(table.Place(box), c.boxAt) << c.what;
    // In the swap the 2,2 is a cell of the bag: the box now covers 2,2 to 3,3 of the page, and had
    // left 1,1 to 2,2 of the bag.
    EXPECT_EQ(table.Place(tin), c.tinAt) << c.what;
    table.scene.Run(0.3f);
    table.CheckViews();
    EXPECT_FALSE(table.controller->HasActiveDrag());
  }
}

TEST(Drag, RotatesOnlyTheDraggedItem) {
  Table table;
  const ItemPtr rifle = table.Put(*table.bag, table.rifle, 0, 0);
  const Vec2 sign = RectOf(*table.scene.FindObject("TurnControl")).ScreenRect().Center();
  table.Press(table.At(*table.bag, 0.5f, 0.5f));
  // Starts the drag inside the bag, so that the pointer reaches the sign with the rifle already in
  // hand.
  table.Move(table.At(*table.bag, 3, 0.5f));
  table.Move(sign);
  // Turned, the rifle is 1 wide and 4 high, so its corner is the finger minus 0.5 and 2: 1.5, 1.8
  // gives 1, -0.2 and so 1,0.
  table.Move(table.At(*table.page, 1.5f, 1.8f));
  table.Release();
  EXPECT_EQ(table.Place(rifle), "1,0 turned");

  table.Press(table.At(*table.page, 1.5f, 0.5f));
  Keys::Press(Key::R);
  table.Move(table.At(*table.page, 5, 1.5f));
  // This corner of the screen is outside both grids, so the drop is refused, and the rifle must
  // return with the rotation it had before the drag.
  table.Move({1, 1});
  table.Release();
  EXPECT_EQ(table.Place(rifle), "1,0 turned") << "a refused drop changes nothing";
  // With no drag active, neither the key nor a pass over the sign may turn the rifle that lies in
  // the grid.
  Keys::Press(Key::R);
  table.Move(sign);
  EXPECT_EQ(table.Place(rifle), "1,0 turned");
}

TEST(Drag, ScrollsOnEmptyCells) {
  Table table;
  ItemGrid& shelf = AddItemGrid(table.host->Object(), "Shelf", {600, 400}, {.visibleRowCount = 2});
  shelf.BuildFromData(std::make_shared<InventoryGridData>(4, 6));
  const ItemPtr tin = table.Put(shelf, table.tin, 0, 2);
  const Vec2 corner = table.At(shelf, 0, 0);
  // 120 pixels right and 90 down is column 2, row 1, which is empty, so the movement scrolls the
  // shelf instead of carrying an item.
  table.Press(corner + Vec2{120, -90});
  table.Move(corner + Vec2{120, 10});  // two rows up
  table.scene.Run(0.2f);
  table.Release();
  // The shelf's own rect moves with its content, whereas corner was read before the scrolling: row
  // 2 now lies where row 0 was.
  EXPECT_NEAR(Distance(table.At(shelf, 0, 2), corner), 0, 1);

  // On screen this goes from the first visible cell to the one diagonally below it. With two rows
  // scrolled away that is from 0,2 to 1,3.
  table.driver.Drag(corner + Vec2{25, -25}, corner + Vec2{75, -75});
  EXPECT_EQ(table.Place(tin), "1,3");
  table.host->Object().SetActive(false);
  EXPECT_NEAR(Distance(table.At(shelf, 0, 0), corner), 0, 0.01f) << "it begins at its top again";
}

// Each change strikes in the middle of a drag without using the pointer. The controller has to
// give the drag up by the next frame and must not undo or overwrite what the other code did.
TEST(Drag, EndsWhenOtherCodeMovesTheItem) {
  using Change = std::function<void(Table&, const ItemPtr&)>;
  const std::pair<const char*, Change> changes[] = {
      {"its page was turned",
       [](Table& table, const ItemPtr&) {
         table.page->BuildFromData(std::make_shared<InventoryGridData>(8, 6));
       }},
      {"it was sold", [](Table&, const ItemPtr& box) { box->Grid()->RemoveItemData(box); }},
      {"it was stored elsewhere",
       [](Table& table, const ItemPtr& box) { table.bag->GridData()->TryAddItem(box); }},
      {"its panel was closed", [](Table& table, const ItemPtr&) { table.host->Object().SetActive(false); }},
      {"the player was called away", [](Table&, const ItemPtr&) { App::FocusChanged.Raise(false); }},
      {"another drag was asked to end",
       [](Table& table, const ItemPtr&) {
         // Only the grid from which the drag started can cancel it; the bag is merely a possible
         // target.
         EXPECT_FALSE(table.controller->CancelActiveDragFromGrid(*table.bag));
         EXPECT_TRUE(table.controller->CancelActiveDragFromGrid(*table.page));
       }},
  };
  for (const auto& [what, change] : changes) {
    Table table;
    const ItemPtr box = table.Put(*table.page, table.box, 1, 1);
    table.Press(table.At(*table.page, 2, 2));
    table.Move(table.At(*table.page, 4, 4));
    ASSERT_TRUE(table.controller->HasActiveDrag());
    change(table, box);
    // Taken after the change but before the controller's next frame, so any later correction by
    // the drag would show as a difference.
    const auto left = std::pair(box->Grid(), table.Place(box));
    table.scene.Step();
    EXPECT_FALSE(table.controller->HasActiveDrag()) << what;
    // The finger goes on as if nothing had happened. A drag still alive would drop the box into
    // the bag here.
    table.Move(table.At(*table.bag, 2, 2));
    table.Release();
    EXPECT_EQ(std::pair(box->Grid(), table.Place(box)), left) << what;
  }
}

TEST(Drag, TapTogglesThePopupAndDoubleTapMovesTheItem) {
  Table table;
  const ItemPtr tin = table.Put(*table.page, table.tin, 1, 1);
  const Vec2 place = table.At(*table.page, 1.5f, 1.5f), nothing = table.At(*table.page, 5, 5);
  table.driver.Drag(place, place + Vec2{5.5f, 0});  // 11 units: below the drag threshold
  EXPECT_EQ(table.popup.shown, tin);
  table.driver.Tap(place);
  EXPECT_EQ(table.popup.shown, nullptr) << "too slow for a double tap: the popup closes";

  table.driver.Tap(place);
  // A tap on an empty cell hides the popup that the tap before it opened.
  table.driver.Tap(nothing);
  EXPECT_EQ(table.popup.shown, nullptr);
  table.driver.DoubleTap(place);
  EXPECT_EQ(tin->Grid(), table.bag->GridData().get());
  EXPECT_EQ(table.popup.shown, nullptr);

  table.host->choosing = true;
  const Vec2 inBag = table.At(*table.bag, 0.5f, 0.5f);
  table.driver.DoubleTap(inBag);
  EXPECT_EQ(table.host->chosen, 1) << "a double tap chooses once, and moves nothing";
  EXPECT_EQ(table.popup.shown, nullptr);
  // While the host is choosing, CanDragFrom refuses, so the whole gesture leaves the tin in the
  // bag.
  table.driver.Drag(inBag, nothing);
  EXPECT_EQ(tin->Grid(), table.bag->GridData().get());
}

TEST(Drag, ARefusedDoubleTapIsSilent) {
  Table table;
  // Without a catalogue every requested sound is logged.
  table.scene.Root().AddChild("Audio").Add<AudioManager>().SetCatalog(nullptr);
  // One cell, filled by the next line, so the quick move into the bag must fail.
  table.bag->BuildFromData(std::make_shared<InventoryGridData>(1, 1));
  table.Put(*table.bag, table.tin, 0, 0);
  const ItemPtr tin = table.Put(*table.page, table.tin, 1, 1);
  const Vec2 place = table.At(*table.page, 1.5f, 1.5f);
  Log::Capture log;
  table.driver.DoubleTap(place);
  EXPECT_EQ(tin->Grid(), table.page->GridData().get());
  // The refused pair acts like a single tap: the second one does not toggle the popup away again.
  EXPECT_EQ(table.popup.shown, tin);
  // The prefix also covers ui_drag_fail, so neither a pickup nor a failure may have been
  // requested.
  EXPECT_FALSE(log.Contains("ui_drag"));

  table.driver.Drag(place, table.At(*table.page, -1, -1));
  EXPECT_TRUE(log.Contains("ui_drag_fail")) << "a refused drop does play";
}

TEST(Drag, RandomPointerInputLosesNoItem) {
  Table table;
  // A fixed seed, so that a failing run can be repeated.
  std::mt19937 random(7);
  auto draw = [&](int end) { return int(random() % unsigned(end)); };
  std::set<ItemPtr> owned;
  for (int i = 0; i < 9; ++i) {
    const ItemData* kinds[] = {&table.box, &table.tin, &table.rifle};
    auto item = std::make_shared<ItemRuntime>(kinds[draw(3)], 1);
    // Every third item goes to the bag, the others to the page. One that finds no room is not
    // owned and must not be expected later.
    if ((i % 3 ? table.page : table.bag)->GridData()->TryAddItem(item)) owned.insert(item);
  }
  int moves = 0;
  // A failed ASSERT inside CheckViews leaves only that function, so the loop asks for failures
  // itself and stops at the first bad step.
  for (int step = 0; step < 12000 && !testing::Test::HasFailure(); ++step) {
    const uint32_t before = table.page->GridData()->Version();
    switch (draw(5)) {
      case 0:
        Pointer::Press();
        break;
      case 1:
        Pointer::Release();
        break;
      case 2:
        Keys::Press(Key::R);
        break;
      default:
        // Columns up to 8.9 and rows up to 6.9 reach past the edges of both grids, so refused
        // drops occur too.
        Pointer::Move(
            table.At(draw(2) ? *table.page : *table.bag, float(draw(90)) / 10, float(draw(70)) / 10));
    }
    // Closes the panel in about one step of 50, whether or not a drag is running.
    table.host->Object().SetActive(draw(50) > 0);
    table.scene.Step();
    moves += table.page->GridData()->Version() != before;

    std::set<ItemPtr> found;
    for (const Ref<ItemGrid>& grid : {table.bag, table.page})
      found.insert(grid->GridData()->Items().begin(), grid->GridData()->Items().end());
    // Holds in the middle of a drag as well: a carried item stays in the data of its grid until
    // the drop is accepted.
    ASSERT_EQ(found, owned);
    table.CheckViews();
  }
  // Guards against a run that passes because the input hardly ever moved anything.
  EXPECT_GT(moves, 30);
}

}  // namespace
