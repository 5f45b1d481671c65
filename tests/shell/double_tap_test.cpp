// The second half of a double tap changes nothing, whatever the first has opened, armed or moved.
#include <span>

#include "driver/save_audit.h"
#include "kit/ui_manager.h"
#include "map/loot/pickup_rarity_filter.h"
#include "map/map_controller.h"
#include "shell/modes/battle_mode_controller.h"
#include "support/game_test.h"

namespace {

// Check performs one double tap and compares the game's possessions before and after the extra
// taps; CheckInTheCamp runs it over a table, starting from the main menu each time. The cases of
// one table share a game, so what one buys or uses up is gone for the next.
struct DoubleTaps : GameTest {
  struct Case {
    std::vector<std::string> way;  // taps that lead to the target
    std::string target;
    std::string seen;  // after the first tap, and still after the others
    Vec2 aim = {};     // from the target's middle
  };

  // The game as it would be saved, plus the rarity filter, as one text. Comparing two of them
  // finds a change anywhere without naming it.
  static std::string Owned() {
    return SaveAudit::TextOfGame() +
           std::to_string(PickupRarityFilter::GetPersistedPickupRarityFilterIndex());
  }

  // Burst sends four more taps at once. Slow sends one after 0.3 seconds, when what the first tap
  // opened has had time to settle under the finger.
  enum class Speed { Burst, Slow };

  void Check(const Case& test, Speed speed = Speed::Burst) {
    SCOPED_TRACE(test.target + ": " + test.seen);
    for (const std::string& step : test.way) Tap(step);
    Hold(1);
    ASSERT_TRUE(CanTap(test.target));
    // Worked out once. The later taps hit this spot even if the target has moved or something else
    // now lies there.
    const Vec2 point = PointOf(test.target) + test.aim;
    driver.Tap(point);
    // Taken after the first tap, whose effect is wanted. Only what the further taps add counts as
    // a failure.
    const std::string owned = Owned();
    if (speed == Speed::Slow) {
      Hold(0.3f);
      driver.TapAtOnce(point);
    } else {  // so that some taps come after any slide, by a finger that slips
      // The offset alternates: 0, then {50, 25}, then 0, then {50, 25}.
      for (int i = 0; i < 4; ++i) driver.TapAtOnce(point + Vec2{50, 25} * float(i % 2));
    }
    EXPECT_EQ(Owned(), owned);
    // An extra tap must not start an ad either, which the comparison of possessions would not
    // notice.
    EXPECT_FALSE(See("#VideoSheet"));
    Hold(0.5f);
    // Looked for after half a second, so that a screen closed or a question confirmed by a late
    // tap has had time to show.
    WaitFor(test.seen, 1);
  }

  void CheckInTheCamp(std::span<const Case> cases, Speed speed = Speed::Burst) {
    for (const Case& test : cases) {
      for (UIPanel* panel : GetScene().FindAll<UIPanel>()) panel->Close();
      BattleModeController::Require().ExitToMainMenu();
      // This gold is not saved, so if the second tap confirmed a load, it would vanish and the two
      // texts would differ.
      Gift("Gold", 1);  // lost by a load
      Hold(0.5f);
      Check(test, speed);
    }
  }

  void Pack(const char* item) {
    std::string reason;
    ASSERT_TRUE(GetStage().Pack(item, 1, reason)) << reason;
  }

  // Stocks enough of everything for the tables to buy, upgrade, craft and sell in one game. It
  // leaves the recruit panel open, which callers must close unless they go through CheckInTheCamp.
  void FillTheCamp() {
    for (const char* item : {"Weap_005", "Weap_074", "RG_001", "RG_003"}) Gift(item, 3);
    for (const char* material : {"Mat_012", "Mat_022", "Bld_001", "Bld_003", "Bld_004", "Bld_100", "Bld_101"})
      Gift(material, 10);
    for (const char* item : {"Weap_005", "Weap_074", "Cons_001", "Cons_011"}) Pack(item);
    Gift("VH_001:pyro_erosion", 4);
    Gift("Gold", 300000);
    Gift("RefinedStone", 5000);
    Tap("#RecruitButton");
    Tap("#RecruitPanelItem_P_005/RecruitButton");
    Gift("Level", 20);
  }

  const std::string sheet = "#CharacterAttributePanel/Content/";
};

TEST_F(DoubleTaps, InTheCamp) {
  FillTheCamp();
  // The recruit panel covers the camp and goes first. Saving and uploading then provide something
  // for the two load buttons to ask about.
  for (const char* button : {"#RecruitPanel/Content/CloseButton", "#SettingsButton", "#SaveButton"})
    Tap(button);
  Tap("#CloudUploadButton");
  WaitFor("云存档上传成功。");

  // The expected text is what one tap leaves behind. A button that asks for confirmation must
  // still be asking, a panel must still be open, and a counter must have moved once: the refreshes
  // go from 20 to 19, and a second refresh would show 18.
  const Case cases[] = {
      {{"#SettingsButton"}, "#LoadButton", "确认读取"},
      {{"#SettingsButton"}, "#CloudDownloadButton", "确认读取云存档"},
      {{}, "#BuildingButton", "#BuildingCollectionPanel"},
      {{}, "#Building_B_001/Board/UpgradeButton", "住所 lv1"},
      {{"#RecruitButton"}, "#RecruitPanelItem_P_001/RecruitButton", "招募成功"},
      {{"#BlackMarketButton"}, "#Offer_4", "购买成功。"},
      {{"#BlackMarketButton"}, "#RefreshButton", "剩余刷新次数: 19"},
      {{"#BlackMarketButton", "#Offer_1/Icon"}, "#ItemDescPanel/CloseButton", "#BlackMarketPanel"},
      {{"#VehicleInventoryButton", "显示转灾厄"}, "#Vehicle0/RerollButton", "消耗8K金币。"},
      {{"#VehicleInventoryButton"}, "#Vehicle0/UpgradeButton", "载具升级成功。"},
      {{"#ToolCraftingButton"}, "#Recipe_AdvancedGroundCage/CraftButton", "确认合成"},
      {{"#ToolCraftingButton", "#SeaCageOffer/Strip/ClaimOfferButton"}, "#SkipVideoButton", "广告提前关闭"},
      {{"#CharacterButton", "技能"}, "#SkillUpgradeButton", "技能升级成功。"},
      {{"#CharacterButton", "#SheetTabs/Tab2", sheet + "TypeTabs/Tab2", "#StoreGrid/Item_RG_001"},
       "#ItemDescPanel/UseButton",
       "清除 500"},
      {{"#CharacterButton", "#SheetTabs/Tab2", sheet + "TypeTabs/Tab2", "#StoreGrid/Item_RG_003",
        "#ItemDescPanel/UseButton"},
       "清除 500",
       "清除 500"},
      {{"#CharacterButton", "#StoreGrid/Item_Weap_074", "铸造"},
       "#AffixRow_0/Affix/ClearButton",
       "词条已移除。"},
      {{"#WarehouseButton", "装备"}, "#PurchasePageButton", "仓库已扩容1页。"},
      {{"#WarehouseButton", "装备", "多选", "#WarehouseGrid/Item_Weap_074"},
       "#SellSelectedButton",
       "再次点击确认出售。"},
      {{"#InventoryButton", "#BagGrid/Item_Weap_005"}, "#ItemDescPanel/SellButton", "#BagGrid/Item_Weap_074"},
      {{"#InventoryButton"}, "#SellBagButton", "再次点击将出售锁定物品。"},
      {{"#InventoryButton"}, "#SellMedicalBagButton", "药箱"},
  };
  CheckInTheCamp(cases);
}

TEST_F(DoubleTaps, SlowlyInTheCamp) {
  FillTheCamp();
  Gift("Camp", 1);
  // Many of these would undo or repeat themselves on a second tap: the lock, the music and the
  // page selection would flip back, and after a recruit the next candidate stands at the same
  // spot.
  const Case cases[] = {
      {{}, "#BuildingButton", "#BuildingCollectionPanel"},
      {{"#BuildingButton", "广告升级"}, "#SkipVideoButton", "广告提前关闭"},
      {{"#BlackMarketButton", "#Offer_1/Icon"}, "#ItemDescPanel/CloseButton", "#BlackMarketPanel"},
      {{"#BlackMarketButton"}, "#RefreshButton", "剩余刷新次数: 19"},
      {{"#ToolCraftingButton"}, "#Recipe_AdvancedGroundCage/CraftButton", "确认合成"},
      {{"#RecruitButton"}, "#Plate/RecruitButton", "招募成功"},
      {{"#RecruitButton"}, "#List/RecruitButton", "招募成功"},
      {{"#CharacterButton", "#SheetTabs/Tab2", sheet + "TypeTabs/Tab2", "#StoreGrid/Item_RG_001",
        "#ItemDescPanel/UseButton", "#StoreGrid/Item_RG_003", "#ItemDescPanel/UseButton"},
       "#ReagentSlot_1/ClearButton",
       "清除 500"},
      {{"#CharacterButton", "#StoreGrid/Item_Weap_074", "铸造"},
       "#AffixRow_0/Affix/ClearButton",
       "词条已移除。"},
      {{"#VehicleInventoryButton", "显示转灾厄"}, "#Vehicle0/RerollButton", "消耗8K金币。"},
      {{"#WarehouseButton", "装备"}, "#PurchasePageButton", "仓库已扩容1页。"},
      {{"#InventoryButton", "#BagGrid/Item_Weap_005"}, "#LockButton", "解锁"},
      {{"#InventoryButton"}, "#SellBagButton", "再次点击将出售锁定物品。"},
      {{"#InventoryButton"}, "#StoreAllButton", "已入库"},
      {{"#WarehouseButton", "装备", "多选"}, "全选本页", "取消本页全选"},
      {{"#SettingsButton"}, "#BgmToggleButton", "背景音乐: 关闭"},
  };
  CheckInTheCamp(cases, Speed::Slow);
}

TEST_F(DoubleTaps, SteadyTapsLeadBackThroughSeveralScreens) {
  FillTheCamp();
  for (const char* way : {"#RecruitPanel/Content/CloseButton", "#TeamButton", "#HeroCard_P_005"}) Tap(way);
  Hold(1);
  // The close button of the character sheet and that of the team panel beneath it share this
  // point.
  const Vec2 point = PointOf(sheet + "CloseButton");
  driver.Tap(point);
  // Just above the 0.3 seconds that Check treats as a double tap. The limit has to lie between the
  // two, so that a player who taps steadily closes the sheet and then the team panel.
  Hold(0.35f);
  driver.TapAtOnce(point);
  Hold(0.5f);
  EXPECT_FALSE(See("#TeamPanel"));
}

TEST_F(DoubleTaps, OnAMap) {
  Gift("Gold", 10000);
  Gift("Tool_CommonSeaCage");
  Gift("Tool_AdvancedSeaCage");
  Tap("#RecruitButton");
  Tap("#RecruitPanelItem_P_005/RecruitButton");
  Tap("#RecruitPanel/Content/CloseButton");
  // Packed in the camp, before the map is entered.
  Pack("Weap_005");
  BattleModeController& modes = BattleModeController::Require();
  MapController& map = *modes.mapController;
  map.settings.enemyAmbushStayCheckInterval = 0;
  modes.EnterMap("park");
  std::string reason;
  // Puts a known event on the node, so the table can expect its title.
  ASSERT_TRUE(
      map.DebugTryAssignEventToNode("truck", Definitions::Find<MapEventDefinitionSO>("Event_001"), reason));

  // The quest giver's node is read from the run instead of being assumed.
  const std::string npc = map.run.activeQuestRuntimes.at(0).npcNodeId;
  // The order matters. The second npc row accepts the quest that the first only opened, and the
  // pause row begins by closing the loot panel left by the search. The aim of {100, 80} taps away
  // from the middle of the button.
  const struct {
    std::string node;
    Case test;
    Speed speed = Speed::Burst;
  } cases[] = {
      {npc, {{}, "委托", "接受委托", {100, 80}}},
      {npc, {{"委托", "接受委托"}, "委托", "提交", {100, 80}}},
      {"truck", {{}, "随机事件", "自动售货机"}},
      {"pond", {{}, "水域捕兽点", "#Tool_AdvancedSeaCage", {100, 80}}},
      {"pond", {{}, "水域捕兽点", "#Tool_AdvancedSeaCage", {100, 80}}, Speed::Slow},
      {"pond", {{}, "搜索", "#MapNodeSearchLootPanel"}},
      {"pond", {{"#MapNodeSearchLootPanel/Content/CloseButton"}, "#PauseButton", "恢复"}, Speed::Slow},
  };
  for (const auto& [node, test, speed] : cases) {
    // Only these two are closed between cases. The loot panel is left to the row that needs it
    // open.
    for (const char* panel : {"MapEventPanel", "MapBeastTrapPanel"})
      GetScene().FindObject(panel)->Get<UIPanel>().Close();
    Hold(0.5f);
    // The party is moved by setting the node, and the action bar must be rebuilt before Check
    // looks for its buttons.
    map.run.currentNodeId = node;
    map.ShowCurrentNodeActions();
    Check(test, speed);
  }
}

}  // namespace
