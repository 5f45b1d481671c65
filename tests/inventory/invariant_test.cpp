/*
 * Plays up to 10000 random steps against a started game and checks after each that no stack was
 * lost, doubled or misplaced. RestlessPlayer draws an operation in Act() and keeps owned_ as its
 * ledger; Check() walks the real grids and compares them with it. Operations that find, sell or
 * reload stacks must update the ledger themselves. Minimum counts at the end keep a run in which
 * little happened from passing.
 */
#include <gtest/gtest.h>

#include <random>
#include <set>

#include "engine/core/log.h"
#include "engine/core/random.h"
#include "inventory/item_drop.h"
#include "persistence/started_game.h"

namespace {

// Performs random operations and keeps a ledger of the owned stacks.
class RestlessPlayer {
 public:
  RestlessPlayer() {
    for (const char* id : {"P_001", "P_002", "P_003", "P_004"})
      people_.push_back(CharacterRuntime::Create(Definitions::Find<CharacterStatTemplateSO>(id)));
  }

  void Act() {
    const ItemPtr item = AnyStack();
    // Of 16 draws 2 find loot and 6, those from 10 to 15, drop a stack. A second draw makes some
    // operations rare: a reload comes about once in 16 * 30 = 480 steps, some 20 times a run.
    switch (Draw(16)) {
      case 0:
      case 1:
        return FindLoot();
      case 2:
        inventory_.TryStoreInBag(item);
        return;
      case 3:
        inventory_.TryStoreInPortableMedicalBag(item);
        return;
      case 4:
        inventory_.TryStoreInWarehouse(item);
        return;
      case 5:
        return Recruit();
      case 6:
        if (Draw(20) == 0) StoreAll();
        return;
      case 7:
        if (Draw(30) == 0) SaveAndLoad();
        return;
      case 8:
        sorted += inventory_.SortWarehouse(WarehouseTypes[size_t(Draw(int(WarehouseTypes.size())))]) > 1;
        return;
      case 9:
        if (Draw(10) == 0) Sell();
        return;
      default:
        return DropSomewhere(item);
    }
  }

  // Every owned stack is in exactly one grid, and no two overlap.
  void Check() const {
    std::set<ItemPtr> found;
    for (const GridPtr& grid : inventory_.containers.EnumerateAllGrids()) {
      std::vector<int> cells(size_t(grid->Width() * grid->Height()));
      for (const ItemPtr& item : grid->Items()) {
        ASSERT_TRUE(found.insert(item).second);
        ASSERT_EQ(item->Grid(), grid.get());
        // Must hold before the cells are counted, as the index row * width + column could
        // otherwise leave the vector.
        ASSERT_TRUE(grid->BoundaryCheck(item->GridX(), item->GridY(), item->Width(), item->Height()));
        for (int x = 0; x < item->Width(); ++x)
          for (int y = 0; y < item->Height(); ++y)
            ASSERT_EQ(cells[size_t((item->GridY() + y) * grid->Width() + item->GridX() + x)]++, 0);
      }
    }
    ASSERT_EQ(found, owned_);
  }

  int drops = 0, swaps = 0, loads = 0, sorted = 0, sold = 0;

 private:
  int Draw(int end) { return int(random_() % unsigned(end)); }
  ItemPtr AnyStack() {
    return owned_.empty() ? nullptr : *std::next(owned_.begin(), Draw(int(owned_.size())));
  }

  // A stack that the bag refuses is let go, so it must not enter the ledger.
  void FindLoot() {
    const auto& items = inventory_.catalogue.GetAllItemDefinitions();
    const ItemPtr loot = inventory_.catalogue.CreateRuntimeForDrop(items[size_t(Draw(int(items.size())))]);
    loot->SetCount(1 + Draw(3));
    loot->SetRotated(Draw(2));
    if (owned_.size() < 250 && inventory_.TryStoreInBag(loot)) owned_.insert(loot);
  }

  void DropSomewhere(const ItemPtr& item) {
    GridList grids = inventory_.containers.EnumerateAllGrids();
    std::erase(grids, inventory_.containers.stoneSlot);  // a load moves its stack to the warehouse
    InventoryGridData* target = grids[size_t(Draw(int(grids.size())))].get();
    // About half the drops stay in the item's own grid. The cells drawn run from -1 to 7 and from
    // -1 to 5, so some lie outside it.
    if (item && Draw(2)) target = item->Grid();
    const auto plan = PlanDrop({item, target, Draw(9) - 1, Draw(7) - 1, Draw(2) == 1},
                               Draw(4) ? SwapPlace::Mirrored : SwapPlace::IntoSlot);
    drops += InventoryGridData::TryMove(plan);
    swaps += plan.size() > 1;
  }

  void StoreAll() {
    const int before = int(inventory_.BagInventoryData()->Items().size());
    int failed = 0;
    const int stored = inventory_.TryStoreAllBagItemsToWarehouse(failed);
    EXPECT_EQ(stored + failed, before);
  }

  // Only the intended stacks are removed, and they are paid for.
  void Sell() {
    const bool all = Draw(2), includeLocked = Draw(2);
    const ItemSelection selected{AnyStack(), AnyStack()};
    const int64_t gold = game_.Purse().Get(ResourceType::Gold);
    const SaleResult sale = all ? inventory_.TrySellAllBagItems(includeLocked)
                                : inventory_.TrySellWarehouseItems(selected, includeLocked);
    int64_t earned = 0;
    // A stack without a grid was sold. It leaves the ledger here, after checks that it was meant
    // to go and that a locked one went only if allowed; count times price must add up to the gold
    // gained.
    const auto gone = std::erase_if(owned_, [&](const ItemPtr& item) {
      if (item->Grid()) return false;
      EXPECT_TRUE(includeLocked || !item->IsLocked());
      EXPECT_TRUE(all || selected.contains(item));
      earned += int64_t(item->Count()) * item->Data()->price;
      return true;
    });
    EXPECT_EQ(int(gone), sale.soldStacks);
    EXPECT_EQ(game_.Purse().Get(ResourceType::Gold) - gold, earned);
    sold += sale.soldStacks;
  }

  // The bags grow and shrink with the roster.
  void Recruit() {
    // Takes the first 0 to 4 of the same people, so a bag can shrink while it holds items.
    game_.Players().LoadOwnedCharactersFromSave({people_.begin(), people_.begin() + Draw(5)}, 4, {});
  }

  // Afterwards the stacks are new objects with the same items and cells.
  void SaveAndLoad() {
    const std::string left = game_.Content();
    ASSERT_TRUE(game_.Saves().SaveCurrent());
    // Found after saving, so the load must take it away again and bring back the content as saved.
    FindLoot();
    ASSERT_TRUE(game_.Saves().LoadCurrent());
    ASSERT_EQ(game_.Content(), left);
    // The ledger still points to the old stacks, so it is refilled from the grids, whose content
    // was just compared with the saved state.
    owned_.clear();
    for (const GridPtr& grid : inventory_.containers.EnumerateAllGrids())
      owned_.insert(grid->Items().begin(), grid->Items().end());
    ++loads;
  }

  std::mt19937 random_{7};
  StartedGame game_;
  InventoryManager& inventory_ = game_.Inventory();
  CharacterList people_;
  std::set<ItemPtr> owned_;
};

TEST(Inventory, RandomOperationsNeverLoseOrDuplicateItems) {
  TempFolder folder;
  // Set before the player is created, because its StartedGame member starts the game and saves
  // later.
  Files::SetDataFolder(folder.Path());
  Random::Seed(7);
  Log::Capture quiet;
  RestlessPlayer player;
  for (int step = 0; step < 10000 && !testing::Test::HasFailure(); ++step) {
    player.Act();
    player.Check();
  }
  EXPECT_GT(player.drops, 500);
  EXPECT_GT(player.swaps, 100);
  EXPECT_GT(player.loads, 10);
  EXPECT_GT(player.sorted, 100);
  EXPECT_GT(player.sold, 50);
  Files::SetDataFolder("");
}

}  // namespace
