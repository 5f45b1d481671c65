/*
 * Checks placing stacks in grids, shrinking a grid, and drops that swap stacks between two grids.
 * PlanDrop only works out the moves and returns an empty plan when the drop is impossible; TryMove
 * then carries the plan out. The last test repeats this with thousands of random drops and checks
 * after each one that no stack was lost, doubled or overlapped.
 */
#include <gtest/gtest.h>

#include <random>

#include "inventory/item_drop.h"

namespace {

struct Thing : ItemData {
  Thing(int w, int h) { width = w, height = h; }
};
const Thing small(1, 1), tall(1, 3), flat(2, 1), square(2, 2), beam(4, 1);

ItemPtr Make(const ItemData& data, bool rotated = false) {
  auto item = std::make_shared<ItemRuntime>(&data, 1);
  item->SetRotated(rotated);
  return item;
}
Vec2Int PlaceOf(const ItemPtr& item) { return {item->GridX(), item->GridY()}; }

TEST(Grid, FindsTheFirstFreeCellRowByRowKeepingRotation) {
  InventoryGridData grid(4, 4), narrow(1, 3);
  ItemPtr box = Make(square);
  ASSERT_TRUE(grid.TryAddItem(Make(small)));
  ASSERT_TRUE(grid.TryAddItem(box));
  EXPECT_EQ(PlaceOf(box), (Vec2Int{1, 0}));
  // Turned, the tall item is 3 wide and cannot enter a grid 1 wide. TryAddItem does not turn it
  // back to make it fit.
  EXPECT_FALSE(narrow.TryAddItem(Make(tall, true)));
  EXPECT_FALSE(narrow.TryAddItem(box));
  EXPECT_EQ(box->Grid(), &grid) << "a refused stack stays where it was";
  EXPECT_TRUE(narrow.TryAddItem(Make(tall)));
}

TEST(Grid, ShrinkingLosesNoStack) {
  InventoryGridData grid(6, 6);
  ItemPtr first = Make(small), corner = Make(small), wide = Make(beam);
  grid.AddItemData(first, 0, 0, false);
  grid.AddItemData(corner, 5, 5, false);
  grid.AddItemData(wide, 2, 3, false);
  // The corner stack and the beam, which spans x 2 to 5, both stick out of 5 columns and need new
  // places, while the first stays put.
  EXPECT_TRUE(grid.Resize(5, 5).empty());
  EXPECT_EQ(PlaceOf(first), (Vec2Int{0, 0}));
  EXPECT_EQ(PlaceOf(corner), (Vec2Int{1, 0}));
  // A beam 4 long fits a 3 by 3 grid neither way round, so Resize hands it back for the caller to
  // look after.
  EXPECT_EQ(grid.Resize(3, 3), std::vector{wide});
}

TEST(Drop, MovesCoveredStacksIntoTheVacatedCells) {
  InventoryGridData bag(4, 4), page(4, 4, ItemType::Consumable);
  ItemPtr carried = Make(square), covered = Make(small), half = Make(flat);
  bag.AddItemData(carried, 1, 1, false);
  page.AddItemData(covered, 0, 0, false);
  page.AddItemData(half, 1, 2, false);

  // The square would cover x 2 and 3 of row 2, but the flat stack lies on x 1 and 2. A stack can
  // only be swapped when it is covered completely.
  EXPECT_TRUE(PlanDrop({carried, &page, 2, 2, false}).empty()) << "covers one in part";
  EXPECT_TRUE(PlanDrop({carried, &page, 3, 0, false}).empty()) << "sticks out";
  EXPECT_EQ(carried->Grid(), &bag) << "asking moves nothing";

  ASSERT_TRUE(InventoryGridData::TryMove(PlanDrop({carried, &page, 0, 0, false})));
  EXPECT_EQ(carried->Grid(), &page);
  EXPECT_EQ(covered->Grid(), &bag);
  // The covered stack lay in the top left cell of the square's target, so it goes to the opposite
  // corner of the vacated square: (1, 1) + (1, 1).
  EXPECT_EQ(PlaceOf(covered), (Vec2Int{2, 2})) << "mirrored";
}

TEST(Drop, RefusesASwapThatTheOtherGridWouldNotTake) {
  Thing charm(1, 1);
  charm.itemType = ItemType::Charm;
  InventoryGridData medicalBag(4, 1, ItemType::Consumable), bag(4, 4);
  ItemPtr potion = Make(small), badge = Make(charm);
  medicalBag.TryAddItem(potion);
  bag.TryAddItem(badge);
  // The badge under the potion would have to go into the medical bag, which takes no charms, so
  // the whole drop is refused.
  EXPECT_TRUE(PlanDrop({potion, &bag, 0, 0, false}).empty());
  EXPECT_FALSE(medicalBag.TryAddItem(badge));
}

// Random drops never duplicate, lose or overlap stacks.
TEST(Drop, NeverLosesAnything) {
  std::mt19937 random(7);
  auto draw = [&](int end) { return int(random() % unsigned(end)); };
  InventoryGridData grids[] = {InventoryGridData(8, 6), InventoryGridData(5, 5), InventoryGridData(3, 8)};
  const Thing* kinds[] = {&small, &tall, &flat, &square, &beam};
  std::vector<ItemPtr> all;
  // Only stacks that found room are recorded, so the size of all is the number that must be found
  // again after each step.
  for (int i = 0; i < 45; ++i)
    if (ItemPtr item = Make(*kinds[draw(5)], draw(2)); grids[draw(3)].TryAddItem(item)) all.push_back(item);

  int moved = 0, swapped = 0;
  for (int step = 0; step < 30000; ++step) {
    const ItemPtr& item = all[size_t(draw(int(all.size())))];
    // Coordinates run from -1 to 7, so many drops stick out and the refusals get tested as well.
    auto plan = PlanDrop({item, &grids[draw(3)], draw(9) - 1, draw(9) - 1, draw(2) == 1},
                         draw(4) ? SwapPlace::Mirrored : SwapPlace::IntoSlot);
    moved += InventoryGridData::TryMove(plan);
    swapped += plan.size() > 1;

    size_t found = 0;
    for (const InventoryGridData& grid : grids) {
      // Counts the stacks on each cell. The bounds are asserted before the counting, as a stack
      // outside the grid would index past this vector.
      std::vector<int> cells(size_t(grid.Width() * grid.Height()));
      for (const ItemPtr& resting : grid.Items()) {
        ++found;
        ASSERT_EQ(resting->Grid(), &grid);
        ASSERT_TRUE(
            grid.BoundaryCheck(resting->GridX(), resting->GridY(), resting->Width(), resting->Height()));
        for (int x = 0; x < resting->Width(); ++x)
          for (int y = 0; y < resting->Height(); ++y)
            ASSERT_EQ(cells[size_t((resting->GridY() + y) * grid.Width() + resting->GridX() + x)]++, 0);
      }
    }
    ASSERT_EQ(found, all.size());
  }
  // Makes sure that enough drops and swaps took place; if every plan were empty, the checks above
  // would pass without testing anything.
  EXPECT_GT(moved, 1000);
  EXPECT_GT(swapped, 100);
}

}  // namespace
