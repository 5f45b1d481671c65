/*
 * Checks upgrades of buildings in a small scene of four services instead of the whole game. The
 * manager holds pointers to the fixture's two definitions, so tests set costs by changing these in
 * place, store materials, and then upgrade. Refusals are told apart by their text and by an
 * unchanged snapshot of the belongings. Tests of existing buildings set the levels by loading
 * states, which costs nothing.
 */
#include <gtest/gtest.h>

#include <limits>

#include "basics/resources.h"
#include "economy/building_manager.h"
#include "economy/building_unlock_service.h"
#include "engine/core/scene.h"
#include "engine/core/text.h"
#include "inventory/inventory_manager.h"
#include "support/belongings.h"

namespace {

// The id serves as the name too, which is what a refusal prints, as in "Brick x2".
template <class Item>
Item MakeItem(const char* id, ItemType type) {
  Item item;
  item.name = item.itemID = id;
  item.itemType = type;
  return item;
}

// A shed whose first level costs 100 gold; tests add materials.
struct BuildingTest : testing::Test {
  BuildingTest() {
    pipe.contributions = {{MaterialKind::Iron, 3}};
    shed.name = shed.buildingId = "Shed";
    shed.collectibleSubType = ItemSubType::BuildingInventory;
    shed.levels.resize(3);
    // levels[i] describes level i + 1, so levels[0] holds the price of the step from 0 to 1.
    for (int i = 0; i < 3; ++i) shed.levels[size_t(i)].level = i + 1;
    shed.levels[0].goldCost = 100;
    shed.levels[0].collectibleCapacity = 2;
    shed.levels[0].unlockItems = {&brick};
    // -1 stands for no limit and is reported as the largest int.
    shed.levels[1].collectibleCapacity = -1;
    hut.name = hut.buildingId = "Hut";
    hut.levels.resize(1);
    hut.levels[0].level = 1;
    scene.Load([this](SceneObject& root) {
      purse = root.AddChild("Purse").Add<ResourceService>();
      inventory = root.AddChild("Inventory").Add<InventoryManager>();
      unlocks = root.AddChild("Unlocks").Add<BuildingUnlockService>();
      buildings = root.AddChild("Buildings")
                      .Add<BuildingManager>(std::vector<const BuildingDefinitionSO*>{&shed, &hut});
    });
    purse->Set(ResourceType::Gold, 150);
  }
  void Store(const ItemData& item, int count) {
    inventory->KeepInWarehouse(std::make_shared<ItemRuntime>(&item, count));
  }

  MaterialItemData pipe = MakeItem<MaterialItemData>("Pipe", ItemType::Material);
  BuildingMaterialItemData brick = MakeItem<BuildingMaterialItemData>("Brick", ItemType::BuildingMaterial);
  // Items and definitions are declared before the scene and so are destroyed after it; the
  // manager's pointers to them stay valid for as long as it lives.
  BuildingDefinitionSO shed, hut;
  Scene scene;
  Ref<ResourceService> purse;
  Ref<InventoryManager> inventory;
  Ref<BuildingUnlockService> unlocks;
  Ref<BuildingManager> buildings;
};

TEST_F(BuildingTest, ARefusedUpgradeTakesNothing) {
  Store(pipe, 1);
  Store(pipe, 2);
  Store(brick, 4);
  // The three pipes are worth 9 iron, so a demand for 10 lacks 1, and with four bricks a demand
  // for 6 lacks 2. In the last three cases the single costs can be met, but paying fails: 5 + 5
  // iron exceeds 9, 4 iron uses up two of the three pipes demanded as items, and 3 + 2 bricks
  // exceed 4. What was already taken must then be back.
  const std::string before = Belongings();
  struct Case {
    const char* reason;
    int64_t gold;
    std::vector<BuildingMaterialRequirement> values;
    std::vector<BuildingUpgradeMaterialCost> items;
  } cases[] = {
      {"金币不足。", 151, {}, {}},
      {"材料值不足：铁 x1。", 100, {{MaterialKind::Iron, 10}}, {}},
      {"材料不足：Brick x2。", 100, {}, {{&brick, 6}}},
      // Each cost is affordable alone, but not all together.
      {"扣除材料值失败。", 100, {{MaterialKind::Iron, 5}, {MaterialKind::Iron, 5}}, {}},
      {"扣除材料失败。", 100, {{MaterialKind::Iron, 4}}, {{&brick, 3}, {&pipe, 3}}},
      {"扣除材料失败。", 100, {}, {{&brick, 3}, {&brick, 2}}},
  };
  for (const Case& entry : cases) {
    // Each case sets all three kinds of cost, so none is left over from the case before.
    shed.levels[0].goldCost = entry.gold;
    shed.levels[0].materialRequirements = entry.values;
    shed.levels[0].materialCosts = entry.items;
    std::string reason;
    EXPECT_FALSE(buildings->TryUpgrade("Shed", reason));
    EXPECT_EQ(reason, entry.reason);
    EXPECT_EQ(Belongings(), before) << entry.reason;
    EXPECT_EQ(buildings->GetCurrentLevel("Shed"), 0);
  }
}

TEST_F(BuildingTest, AnUpgradeIsPaidOnceAndRaisesItsEvent) {
  Store(pipe, 3);
  Store(brick, 4);
  // 4 iron takes two pipes worth 3 each and leaves one; the surplus is lost. The kind None, the
  // null item and the count of 0 must be passed over without blocking the upgrade.
  shed.levels[0].materialRequirements = {{MaterialKind::Iron, 4}, {MaterialKind::None, 9}};
  shed.levels[0].materialCosts = {{&brick, 3}, {nullptr, 1}, {&pipe, 0}};
  std::string heard, reason;
  Subscription listener = buildings->OnBuildingUpgraded.Subscribe([&](const std::string& id, int level) {
    heard += id + std::to_string(level) + std::to_string(buildings->GetCurrentLevel(id));
  });
  EXPECT_TRUE(buildings->TryUpgrade("Shed", reason)) << reason;
  // One call with level 1, and the manager already reports 1 while the listener runs. A second
  // event would lengthen the text.
  EXPECT_EQ(heard, "Shed11");
  EXPECT_EQ(purse->Get(ResourceType::Gold), 50);
  EXPECT_EQ(inventory->GetMaterialWarehouseItemCount(pipe), 1);
  EXPECT_EQ(inventory->GetMaterialWarehouseItemCount(brick), 1);
  EXPECT_TRUE(unlocks->IsUnlocked(&brick));
}

TEST_F(BuildingTest, AMaterialOfTwoKindsPaysForBothAsThePanelCountsIt) {
  // Two pipes give 12 iron and 12 wood. The 10 iron takes both, and their wood must count towards
  // the 5 as well; charged separately, the wood would find no pipe left.
  pipe.contributions = {{MaterialKind::Iron, 6}, {MaterialKind::Wood, 6}};
  Store(pipe, 2);
  shed.levels[0].materialRequirements = {{MaterialKind::Iron, 10}, {MaterialKind::Wood, 5}};
  std::string reason;
  EXPECT_TRUE(buildings->TryUpgrade("Shed", reason)) << reason;
  EXPECT_EQ(inventory->GetMaterialWarehouseItemCount(pipe), 0);
}

TEST_F(BuildingTest, AdsUpgradeOnlyTheLowestLevelBuilding) {
  struct Case {
    int shed, hut;
    const char *shedReason, *hutReason;
  } cases[] = {
      {0, 0, "", ""},
      {1, 0, "只有当前最低级建筑可以使用广告升级", ""},
      {2, 1, "只有当前最低级建筑可以使用广告升级", "已经达到最高等级。"},
      {1, 1, "", "已经达到最高等级。"},
  };
  for (const Case& entry : cases) {
    // The locked entry stays at level 0 and must not count as the lowest, or the Shed would be
    // refused at 1 and 1. A tie is allowed for both buildings, but the Hut ends at level 1.
    buildings->LoadRuntimeStates({{"Shed", entry.shed}, {"Hut", entry.hut}, {"Locked", 0, false}});
    std::string reason;
    buildings->CanUpgradeByAd("Shed", reason);
    EXPECT_EQ(reason, entry.shedReason) << entry.shed << entry.hut;
    const bool raised = buildings->TryUpgradeByAd("Hut", reason);
    // The reason may still hold the Shed's refusal, so a success has to empty it.
    EXPECT_EQ(reason, entry.hutReason) << entry.shed << entry.hut;
    EXPECT_EQ(buildings->GetCurrentLevel("Hut"), entry.hut + raised);
  }
  EXPECT_EQ(purse->Get(ResourceType::Gold), 150);
}

TEST_F(BuildingTest, LoadedLevelsAreKeptUnchanged) {
  std::string reason, buildingId;
  int capacity = 0;
  struct Case {
    int level, capacity;
  } cases[] = {{0, 0}, {1, 2}, {2, std::numeric_limits<int>::max()}, {3, 0}, {7, 0}};
  // Level 3 has no capacity set, and level 7 lies beyond the definition; both give 0, but the 7
  // itself is kept.
  for (const Case& entry : cases) {
    // Tower has no definition and is kept, the blank id is dropped, and the missing Hut is added,
    // which makes three states.
    buildings->LoadRuntimeStates({{"Shed", entry.level}, {"Tower", 4}, {" ", 1}});
    EXPECT_EQ(buildings->GetCurrentLevel("Shed"), entry.level);
    EXPECT_TRUE(buildings->TryGetCollectibleCapacity(ItemSubType::BuildingInventory, buildingId, capacity));
    EXPECT_EQ(capacity, entry.capacity) << entry.level;
    EXPECT_EQ(unlocks->IsUnlocked(&brick), entry.level > 0);
  }
  // The Shed is still at 7 from the last round, which counts as the highest level.
  EXPECT_FALSE(buildings->CanUpgrade("Shed", reason));
  EXPECT_EQ(reason, "已经达到最高等级。");
  EXPECT_FALSE(buildings->CanUpgrade("Tower", reason));
  EXPECT_EQ(reason, "未找到建筑配置：Tower。");
  EXPECT_EQ(buildings->GetRuntimeStatesSnapshot().size(), 3u)
      << "the unknown is kept, the missing gets its initial level";

  // A locked building gives no capacity, although its level 1 would allow 2.
  buildings->LoadRuntimeStates({{"Shed", 1, false}});
  EXPECT_FALSE(buildings->CanUpgrade("Shed", reason));
  EXPECT_EQ(reason, "该建筑尚未解锁。");
  EXPECT_FALSE(buildings->TryGetCollectibleCapacity("Shed", capacity));
}

}  // namespace
