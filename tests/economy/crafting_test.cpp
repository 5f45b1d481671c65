/*
 * Checks tool counts, tool crafting and reagent brewing against a started game. CraftingRig stocks
 * the warehouse and wraps TryCraft; Crafting makes it a fixture, while the refusal table builds
 * one rig for each row. The getters look up the game's managers at each call, so no test holds a
 * reference across Kill(). Refusals are judged by their reason text and by comparing the
 * belongings before and after.
 */
#include <gtest/gtest.h>

#include <functional>
#include <limits>

#include "basics/resources.h"
#include "economy/collection_buff_service.h"
#include "economy/reagent_crafting_service.h"
#include "economy/tools/tool_resource_manager.h"
#include "inventory/inventory_manager.h"
#include "persistence/save/save_manager.h"
#include "support/belongings.h"
#include "support/game_test.h"

namespace {

namespace Lab = ReagentCraftingService;

struct CraftingRig : GameRig {
  static ToolResourceManager& Tools() { return ToolResourceManager::Require(); }
  static InventoryManager& Inventory() { return InventoryManager::Require(); }
  static const ToolResourceDefinitionSO* Cage() { return Tools().FindCraftableTool("Tool_CommonSeaCage"); }
  static const BuildingMaterialItemData* Material(const char* id) {
    return Definitions::Find<BuildingMaterialItemData>(id);
  }
  static void Stack(const char* id, int count) {
    Inventory().KeepInWarehouse(std::make_shared<ItemRuntime>(Inventory().FindItemById(id), count));
  }
  static void FillReagentPages() {
    while (
        Inventory().TryStoreInWarehouse(std::make_shared<ItemRuntime>(Inventory().FindItemById("RG_101"), 1)))
      continue;
  }
  static void UnlockFirstUpgrade() {
    IQuestProgress::Current()->SetMapQuestProgressState("quest_jiaowai2_boss001",
                                                        MapQuestProgressState::BossDefeated);
  }
  // With outputCount at 0 a successful craft still adds one tool, as the test that ends with one
  // cage shows. A refusal leaves its text in reason.
  bool CraftTool(std::vector<ToolCraftMaterialCost> costs) {
    ToolCraftRecipeSO recipe;
    recipe.outputTool = Cage();
    recipe.outputCount = 0;
    recipe.materialCosts = std::move(costs);
    return Tools().TryCraft(&recipe, reason);
  }

  std::string reason;
};
struct Crafting : testing::Test, CraftingRig {};

constexpr auto Exact = ToolCraftMaterialCostType::ExactMaterial,
               AnyCollectible = ToolCraftMaterialCostType::AnyCollectible;

// Ids are trimmed and compared without case, while the event keeps the caller's spelling. Setting
// 1 again raises nothing, and -3 counts as 0, which takes the tool out of the snapshot. Two events
// remain: Net 0>1 and net 1>0.
TEST_F(Crafting, ToolIdsIgnoreBlanksAndCaseAndOnlyChangesAreRaised) {
  std::vector<std::string> heard;
  const Subscription counts =
      Tools().OnToolQuantityChanged.Subscribe([&](const std::string& id, int before, int after) {
        heard.push_back(FillTemplate("{0} {1}>{2}", {id, before, after}));
      });
  Tools().SetQuantity(" Net ", 1);
  Tools().SetQuantity("NET", 1);
  EXPECT_FALSE(Tools().TryConsumeQuantity("net", 2, reason));
  EXPECT_EQ(reason, "工具数量不足。");
  EXPECT_FALSE(Tools().TryConsumeQuantity("net", -1, reason));
  EXPECT_FALSE(Tools().AddQuantity(Cage(), 0));
  Tools().SetQuantity("net", -3);
  EXPECT_TRUE(Tools().CreateSaveSnapshot().empty());
  // Loading drops the blank id and the negative count. Net and nET are one tool and the later
  // entry wins, so 5 remains, not 2 or 7. It raises no quantity event.
  Tools().LoadFromSaveData({{"Net", 2}, {"nET ", 5}, {" ", 1}, {"Rope", -1}});
  EXPECT_EQ(heard, (std::vector<std::string>{"Net 0>1", "net 1>0"}));
  ASSERT_EQ(Tools().CreateSaveSnapshot().size(), 1u);
  EXPECT_EQ(Tools().GetQuantity("net"), 5);
}

// Adding 2 to the largest int stays there instead of wrapping round; taking 1 leaves max - 1,
// which must come back from the save.
TEST_F(Crafting, ToolCountsSaturateAndSurviveARestart) {
  Tools().AddQuantity(Cage(), std::numeric_limits<int>::max());
  Tools().AddQuantity(Cage(), 2);
  ASSERT_TRUE(Tools().TryConsumeQuantity(Cage(), 1, reason));
  SaveManager::Require().SaveCurrent();
  Kill();
  EXPECT_EQ(Tools().GetQuantity(Cage()), std::numeric_limits<int>::max() - 1);
}

// Seven collectibles are stocked; Bld_003 does not count as one. The costs ask for 1 + 3 = 4
// units: the Bld_101, already collected 3 times, goes first, then Bld_102 and two Bld_103. The
// preview lists only the three units the collection still lacks, and 7 - 4 = 3 stay.
TEST_F(Crafting, CollectiblesThatTheCollectionNoLongerNeedsAreSpentFirst) {
  Stack("Bld_103", 5);
  Stack("Bld_102", 1);
  Stack("Bld_101", 1);
  Stack("Bld_003", 4);
  CollectionBuffService::Require().LoadCollectedItems({{"Bld_101", 3}, {"Bld_102", 1}});
  ToolCraftRecipeSO recipe;
  recipe.outputTool = Cage();
  recipe.materialCosts = {{AnyCollectible, nullptr, 1}, {AnyCollectible, nullptr, 3}};
  CollectibleUnits incomplete;
  ASSERT_TRUE(Tools().TryGetIncompleteCollectiblesForCraft(&recipe, &incomplete, reason));
  EXPECT_EQ(incomplete, (CollectibleUnits{Material("Bld_102"), Material("Bld_103"), Material("Bld_103")}));
  ASSERT_TRUE(CraftTool(recipe.materialCosts));
  EXPECT_EQ(Inventory().GetCollectibleWarehouseItemCount(), 3);
  EXPECT_EQ(Inventory().GetItemCount(*Material("Bld_103")), 3);
  EXPECT_EQ(Tools().GetQuantity(Cage()), 1);
}

// Bld_106 must remain, so the unit taken is Bld_201, although it was stocked later and its id
// sorts higher.
TEST_F(Crafting, OfEquallySpareCollectiblesTheCheapestIsSpent) {
  Stack("Bld_106", 1);
  Stack("Bld_201", 1);
  ASSERT_TRUE(CraftTool({{AnyCollectible, nullptr, 1}}));
  EXPECT_EQ(Inventory().GetItemCount(*Material("Bld_106")), 1);
}

TEST(CraftingRefusals, LeaveWalletAndWarehouseAsTheyWere) {
  using Step = std::function<void(CraftingRig&)>;
  // The first cost is for collectibles, even with a count of 0. With 4 Bld_003 in stock, {3, 3}
  // passes a check of each cost alone but needs 6 in total, so it fails during deduction, and
  // whatever was taken must be back afterwards.
  const auto tool = [](const char* id, std::vector<int> counts, int collectibles = 0) -> Step {
    return [=](CraftingRig& rig) {
      std::vector<ToolCraftMaterialCost> costs{{AnyCollectible, nullptr, collectibles}};
      for (int count : counts) costs.push_back({Exact, CraftingRig::Material(id), count});
      EXPECT_FALSE(rig.CraftTool(costs));
    };
  };
  const auto brew = [](ReagentCraftRecipe recipe) -> Step {
    return [=](CraftingRig& rig) { EXPECT_FALSE(Lab::TryCraft(&recipe, rig.reason)); };
  };
  const Step upgrade = brew(*Lab::GetUpgradeRecipeForInput("rg_001"));
  const struct {
    const char* reason;
    Step attempt;
    Step prepare = {};
  } cases[] = {
      {"工具配方未配置有效材料。", tool("Bld_003", {0})},
      {"工具配方未配置有效材料。", tool("Nothing", {1}, 1)},
      {"建筑材料不足。", tool("Bld_003", {5})},
      {"建筑收藏品不足。", tool("Bld_003", {1}, 2)},
      {"扣除建筑材料失败。", tool("Bld_003", {3, 3}, 1)},
      {"材料不足。", brew(Lab::Recipes()[0])},
      {"实验室等级不足，需要 Lv.2。", brew(Lab::Recipes()[2])},
      {"未找到药剂配置：Bld_003", brew({"Bld_003", 0, {}})},
      {"产物不是成品药剂。", brew({"RG_101", 0, {}})},
      {"材料类型错误：RG_001", brew({"RG_002", 0, {{"RG_001", 1}}})},
      {"扣除材料失败。", brew({"RG_002", 0, {{"RG_110", 1}, {"RG_110", 1}}})},
      {"升级功能未解锁。", upgrade},
      {"金币不足。", upgrade,
       [](CraftingRig& rig) {
         // Without the unlock the attempt would not get as far as the price. That is 3000: 2999 is
         // refused here, while the next row gets past it with the 3000 gifted to each rig.
         rig.UnlockFirstUpgrade();
         ResourceService::Require().Set(ResourceType::Gold, 2999);
       }},
      {"药剂仓库空间不足。", upgrade,
       [](CraftingRig& rig) {
         rig.UnlockFirstUpgrade();
         rig.FillReagentPages();
       }},
  };
  for (const auto& row : cases) {
    CraftingRig rig;
    rig.Gift("Gold", 3000);
    for (const auto& [id, count] : {std::pair{"Bld_003", 4}, {"Bld_101", 1}, {"RG_110", 1}, {"RG_001", 4}})
      rig.Stack(id, count);
    if (row.prepare) row.prepare(rig);
    // Taken after prepare, so that only changes made by the attempt count.
    const std::string before = Belongings();
    row.attempt(rig);
    EXPECT_EQ(rig.reason, row.reason);
    EXPECT_EQ(Belongings(), before) << row.reason;
    EXPECT_EQ(rig.Tools().GetQuantity(rig.Cage()), 0) << row.reason;
  }
}

TEST_F(Crafting, EveryRecipeNamesItemsAndQuestsOfTheGame) {
  for (const auto* recipes : {&Lab::Recipes(), &Lab::UpgradeRecipes()})
    for (const ReagentCraftRecipe& recipe : *recipes) {
      EXPECT_TRUE(Lab::ResolveRecipe(&recipe, reason)) << reason;
      for (const ReagentCraftIngredient& ingredient : recipe.ingredients)
        EXPECT_TRUE(Lab::ResolveIngredient(&recipe, ingredient, reason)) << reason;
      std::vector<std::string> questIds;
      EXPECT_EQ(Lab::TryGetUpgradeUnlockQuestIds(&recipe, questIds), recipe.IsUpgrade());
      for (const std::string& questId : questIds)
        EXPECT_FALSE(Definitions::Named(questId).empty()) << questId;
    }
  for (const ToolCraftRecipeSO* recipe : Tools().CraftRecipes())
    EXPECT_TRUE(Tools().ValidateRecipe(recipe, reason)) << reason;
}

}  // namespace
