/*
 * Plays the tool and reagent crafting panels through their menu tiles and checks the button texts
 * against the goods owned. Starting materials, quest progress and gold are set before a panel
 * opens; changes made while it is open have to reach its rows without reopening. Counts read after
 * Kill() must have outlived the running session.
 */
#include <gtest/gtest.h>

#include "economy/building_manager.h"
#include "economy/collection_buff_service.h"
#include "economy/tools/tool_resource_manager.h"
#include "support/ad_test.h"

namespace {

struct CraftingPanels : AdTest {
  static int ToolCount(const char* id) { return ToolResourceManager::Require().GetQuantity(id); }
  void OpenFromMenu(const char* tile) {
    Tap(tile);
    Hold(0.5f);
  }
};

TEST_F(CraftingPanels, AnAdvancedCageAsksTwiceBeforeItTakesAnIncompleteCollectible) {
  const char *ground = "#Recipe_AdvancedGroundCage/CraftButton", *sea = "#Recipe_AdvancedSeaCage/CraftButton";
  for (const char* id : {"Bld_003", "Bld_004", "Bld_005", "Bld_101"}) Gift(id, 4);
  CollectionBuffService::Require().LoadCollectedItems({{"Bld_101", 1}});
  OpenFromMenu("#ToolCraftingButton");
  Tap(sea);
  EXPECT_TRUE(See("未满级收藏品：" + ItemOf("Bld_101").DisplayName() + "（Lv.1/3）×2。再次点击"));
  Tap(ground);
  EXPECT_EQ(TextOf(sea), "合成");
  EXPECT_EQ(TextOf(ground), "确认合成");
  // New goods withdraw the pending confirmation: the next tap only asks again, so all 4 Bld_101
  // are still there, and the tap after it takes 2.
  Gift("Bld_003");
  Tap(ground);
  EXPECT_EQ(Owned("Bld_101"), 4);
  Tap(ground);
  EXPECT_EQ(Owned("Bld_101"), 2);

  // At 3 of 3 the collectible is complete, so a single tap crafts. It uses the last 2 Bld_101,
  // hence the text for missing materials.
  CollectionBuffService::Require().LoadCollectedItems({{"Bld_101", 3}});
  Tap(sea);
  EXPECT_EQ(TextOf(sea), "材料不足");
  Kill();
  EXPECT_EQ(ToolCount("Tool_AdvancedGroundCage"), 1);
  EXPECT_EQ(ToolCount("Tool_AdvancedSeaCage"), 1);
}

TEST_F(CraftingPanels, AnAdPaysTwoCagesAndSavesThem) {
  OpenFromMenu("#ToolCraftingButton");
  Tap("#GroundCageOffer/Strip/ClaimOfferButton");
  WaitFor("获得 2 个 高级地笼");
  EXPECT_FALSE(See("#ClaimOfferButton"));
  Kill();
  EXPECT_EQ(ToolCount("Tool_AdvancedGroundCage"), 2);
}

TEST_F(CraftingPanels, ALaboratoryUpgradeUnlocksItsRowAtOnce) {
  for (const char* id : {"RG_104", "RG_108", "RG_107", "RG_101"}) Gift(id, 2);
  OpenFromMenu("#ReagentCraftingButton");
  EXPECT_EQ(TextOf("#Recipe_RG_006/CraftButton"), "实验室Lv.1解锁");
  std::string reason;
  // Called on the manager while the panel is open, so the panel itself has to notice the new
  // level.
  ASSERT_TRUE(BuildingManager::Require().TryUpgradeByAd("B_004", reason)) << reason;
  EXPECT_EQ(TextOf("#Recipe_RG_002/CraftButton"), "实验室Lv.2解锁");
  Tap("#Recipe_RG_006/CraftButton");
  EXPECT_EQ(Owned("RG_006"), 1);
  EXPECT_EQ(Owned("RG_104"), 0);
}

TEST_F(CraftingPanels, AQuestBossUnlocksTheUpgradeOfOneReagent) {
  IQuestProgress::Current()->SetMapQuestProgressState("quest_cunluo2_key001",
                                                      MapQuestProgressState::BossDefeated);
  ResourceService::Require().Set(ResourceType::Gold, 6000);
  Gift("RG_003", 5);
  OpenFromMenu("#ReagentCraftingButton");
  EXPECT_FALSE(See("#Recipe_RG_006/UpgradeButton"));
  EXPECT_EQ(Join(driver.Hindrances(), "; "), "");
  Tap("#Recipe_RG_003/UpgradeButton");
  EXPECT_TRUE(See(ItemOf("RG_203").DisplayName() + "升级成功。"));
  // The upgrade took 3 of 5 RG_003 and 3000 of 6000 gold: the gold would pay for another, the 2
  // reagents left would not.
  EXPECT_FALSE(CanTap("#Recipe_RG_003/UpgradeButton"));
  Kill();
  EXPECT_EQ(Owned("RG_203"), 1);
  EXPECT_EQ(Owned("RG_003"), 2);
  EXPECT_EQ(Gold(), 3000);
}

}  // namespace
