/*
 * Works through the vehicle list and the hero's vehicle chooser, which are one panel opened with
 * different contexts. The tests fill the garage directly, open the panel and address rows by their
 * shown index, not by vehicle id. Since the list keeps rows in place after a change and sorts
 * again on a new filter or opening, many checks compare a row or screen point before and after.
 * Rows outside the view may not exist, so tests scroll before looking at them.
 */
#include <gtest/gtest.h>

#include "basics/resources.h"
#include "characters/player_manager.h"
#include "engine/core/text.h"
#include "kit/ui_manager.h"
#include "persistence/save/save_manager.h"
#include "screens/vehicles/vehicle_inventory_panel.h"
#include "support/game_test.h"

namespace {

struct VehiclePanel : GameTest {
  static VehicleInventoryManager& Garage() { return VehicleInventoryManager::Require(); }
  static ScrollView& List() {
    return *FindPanel<VehicleInventoryPanel>()->Object().FindInChildren<ScrollView>();
  }
  // An empty context opens the player's own list. A VehicleInventoryPanelContext turns the panel
  // into a chooser for one hero.
  void Open(const std::any& context = {}) {
    UIManager::Require().Open<VehicleInventoryPanel>(context);
    Hold(0.5f);
  }
  std::string Headline(int row) const {
    // Row 2 gives the prefix #Vehicle2/Headline/, completed by the three label names.
    const std::string path = FillTemplate("#Vehicle{0}/Headline/", {row});
    return TextOf(path + "Name") + " " + TextOf(path + "Level") + " " + TextOf(path + "Variant");
  }
};

TEST_F(VehiclePanel, SortsByLevelValueAndVariantAndKeepsItsFilter) {
  // Expected order: level 2 comes first, then the more valuable VH_008, then the two VH_002 by
  // variant. VH_gone has no definition; it is listed last under its id instead of being dropped.
  Garage().LoadFromSaveData({{{"", "VH_gone"},
                              {"", "VH_002", "frostbite"},
                              {"", "VH_002", "radiation"},
                              {"", "VH_008", "normal"},
                              {"", "VH_002", "normal", 2}}});
  Open();
  std::vector<std::string> rows;
  List().SetOffset(List().MaxOffset());
  Frame();
  for (int row = 0; row < 5; ++row) rows.push_back(Headline(row));
  EXPECT_EQ(rows, (std::vector<std::string>{"小电驴 Lv.2 普通", "装甲犀 Lv.1 普通", "小电驴 Lv.1 辐射",
                                            "小电驴 Lv.1 极寒", "VH_gone Lv.1 普通"}));

  Tap("#RerollToggle");
  EXPECT_FALSE(See("#Vehicle0/RerollButton"));
  EXPECT_FALSE(CanTap("#Vehicle1/RerollButton"));
  // A disabled button takes no tap, so its refusal event is raised by hand to get the reason.
  Scene::Current()
      ->FindObject("Vehicle1")
      ->FindDescendant("RerollButton")
      ->Get<Button>()
      .OnRefusedClick.Raise();
  Frame();
  EXPECT_TRUE(See("金币不足。"));
  Gift("Gold", 8000);
  EXPECT_TRUE(CanTap("#Vehicle1/RerollButton"));
  // No vehicle passes this filter, but the count of owned vehicles still covers the whole garage.
  Tap("#CataclysmFilters/Tab3");
  EXPECT_TRUE(See("暂无载具"));
  EXPECT_TRUE(See("拥有: 5/100"));
  Tap("#CataclysmFilters/Tab4");
  Tap("#VehicleInventoryPanel/CloseButton");
  Hold(0.5f);
  // The filter outlives the closing of the panel, so only the one matching vehicle is listed. The
  // reroll mode does not.
  Open();
  EXPECT_EQ(Headline(0), "小电驴 Lv.1 极寒");
  EXPECT_FALSE(See("#Vehicle1"));
  EXPECT_FALSE(See("#RerollButton"));
}

TEST_F(VehiclePanel, AFullListBuildsFewRowsAndDisassemblingKeepsTheScrollPlace) {
  Gift("VH_001", 99);
  // The hundredth vehicle. Its level puts it in row 0 and at the top level, so its upgrade button
  // offers nothing more.
  const VehiclePtr best = Garage().AddVehicle("VH_001", "radiation", 3);
  Open();
  EXPECT_EQ(TextOf("#Vehicle0/UpgradeButton"), "满级");
  Tap("#DisassembleToggle");
  // Passing over the list in steps of 700 would pile up rows if they were not reused; at most
  // eight may exist at the end.
  for (float offset = 0; offset <= 14000; offset += 700) {
    List().SetOffset(offset);
    Frame();
  }
  EXPECT_LE(List().Content().ChildCount(), 8);

  // The better vehicle was added last but takes row 0, which shifts the equal ones by one: index
  // 50 is shown in row 51. It shares its definition with the best one, so that base value is the
  // crystal yield expected.
  const VehiclePtr tapped = Garage().OwnedVehicles()[50];
  const int64_t value = Garage().TryGetDefinition(best.get())->baseRefinedStoneValue;
  Tap("#Vehicle51/DisassembleButton");
  EXPECT_FALSE(Garage().GetVehicle(tapped->instanceId));
  EXPECT_EQ(TextOf("#CrystalCount"), FillTemplate("晶石: {0}", {value}));
  EXPECT_NEAR(List().Offset(), 14000, 1);
  EXPECT_TRUE(See("已拆解"));

  // Once it is out of view, the list closes up without moving what is seen.
  List().SetOffset(16800);
  Frame();
  const Vec2 before = PointOf("#Vehicle62/UpgradeButton");
  Tap("#Vehicle61/DisassembleButton");
  // The gap left by row 51 is gone, which renumbers the old row 62 to 61. On the screen it has to
  // stay at the same point.
  EXPECT_EQ(PointOf("#Vehicle61/UpgradeButton"), before);
  Tap("#CataclysmFilters/Tab0");
  EXPECT_NEAR(List().Offset(), 0, 1);
}

TEST_F(VehiclePanel, ADoubleTapDisassemblesOneVehicle) {
  Gift("VH_001", 3);
  Open();
  Tap("#DisassembleToggle");
  // The point is kept, because the later taps must hit the same spot whatever lies there by then.
  // Three vehicles become two, and the emptied place takes the rest.
  const Vec2 button = PointOf("#Vehicle0/DisassembleButton");
  driver.DoubleTap(button);
  EXPECT_EQ(Garage().OwnedVehicles().size(), 2u);
  driver.Tap(button);
  EXPECT_EQ(Garage().OwnedVehicles().size(), 2u) << "another vehicle has taken its place";
}

TEST_F(VehiclePanel, AChangedVehicleKeepsItsPlaceUntilTheListIsOpenedAnew) {
  Gift("VH_001", 6);
  Gift("VH_008", 2);
  Gift("RefinedStone", 90000);
  Gift("Gold", 90000);
  Open();
  // The two VH_008 are worth more and fill rows 0 and 1, so row 3 is the second of the six VH_001.
  ASSERT_EQ(Headline(3), "野摩托 Lv.1 普通");
  const Vec2 upgrade = PointOf("#Vehicle3/UpgradeButton");
  // The third tap finds level 3, the highest, and changes nothing. The two real upgrades use up
  // three other vehicles, 8 - 3 = 5.
  for (const char* upgraded : {"野摩托 Lv.2 普通", "野摩托 Lv.3 普通", "野摩托 Lv.3 普通"}) {
    driver.Tap(upgrade);
    Hold(1);
    EXPECT_EQ(Headline(3), upgraded);
  }
  EXPECT_EQ(Garage().OwnedVehicles().size(), 5u);

  // Choosing a filter sorts anew and brings the level 3 vehicle to the top, ahead of the two
  // VH_008.
  Tap("#CataclysmFilters/Tab1");
  EXPECT_EQ(Headline(0), "野摩托 Lv.3 普通");
  Tap("#RerollToggle");
  Tap("#Vehicle1/RerollButton");
  EXPECT_NE(Headline(1), "装甲犀 Lv.1 普通");
  EXPECT_EQ(Headline(2), "装甲犀 Lv.1 普通");
  // The rerolled one kept row 1 until now. After sorting, the unchanged vehicle stands there.
  Tap("#CataclysmFilters/Tab1");
  EXPECT_EQ(Headline(1), "装甲犀 Lv.1 普通");
}

TEST_F(VehiclePanel, EveryVehicleFitsItsRow) {
  Open();
  Tap("#DisassembleToggle");
  for (const VehicleDefinitionSO* vehicle : Garage().VehicleDatabase()->vehicles)
    for (const VehicleVariantEntry& variant : vehicle->variants) {
      // Loading replaces the garage, so each variant is measured alone, once at the top level and
      // once below it, where the row shows different texts.
      Garage().LoadFromSaveData(
          {{{"", vehicle->vehicleId, variant.variantId, 3}, {"", vehicle->vehicleId, variant.variantId, 2}}});
      Frame();
      EXPECT_EQ(Join(driver.Hindrances(), "; "), "") << vehicle->vehicleId << " " << variant.variantId;
    }
}

TEST_F(VehiclePanel, TheChooserRefusesAnotherHerosRideAndClosesAfterEquipping) {
  CharacterList heroes;
  for (const char* id : {"P_005", "P_001"})
    heroes.push_back(CharacterRuntime::Create(Definitions::Find<CharacterStatTemplateSO>(id)));
  PlayerManager::Require().LoadOwnedCharactersFromSave(heroes, 4, {});
  Gift("VH_001", 2);
  std::string reason;
  // The second hero takes the first vehicle, which makes it the one the chooser must refuse to the
  // first hero.
  ASSERT_TRUE(Garage().TryEquipVehicle(Garage().OwnedVehicles()[0]->instanceId, heroes[1].get(), reason));
  int changes = 0;
  Open(VehicleInventoryPanelContext{true, heroes[0], [&] { ++changes; }});
  EXPECT_FALSE(See("#Vehicle0/UpgradeButton"));
  EXPECT_EQ(TextOf("#Vehicle0/Rider"), "白芷");
  Tap("#Vehicle0/SelectButton");
  EXPECT_TRUE(See("该载具已被其他角色装备。"));
  Tap("#Vehicle1/SelectButton");
  Hold(0.5f);
  EXPECT_FALSE(See("#VehicleInventoryPanel"));
  EXPECT_EQ(heroes[0]->EquippedVehicleInstanceId(), Garage().OwnedVehicles()[1]->instanceId);
  // The refused choice must not call back; only the successful one does.
  EXPECT_EQ(changes, 1);
}

TEST_F(VehiclePanel, TheChooserFollowsItsHeroThroughALoad) {
  PlayerManager& players = PlayerManager::Require();
  const CharacterPtr hero = CharacterRuntime::Create(Definitions::Find<CharacterStatTemplateSO>("P_005"));
  players.LoadOwnedCharactersFromSave({hero}, 4, {});
  Gift("VH_001");
  Open(VehicleInventoryPanelContext{true, hero, {}});
  // Loading builds new characters, so the hero handed to the open chooser is outdated. The result
  // is therefore read from the character found by id, not from the local pointer.
  ASSERT_TRUE(SaveManager::Require().SaveCurrent() && SaveManager::Require().LoadCurrent());
  Tap("#Vehicle0/SelectButton");
  EXPECT_TRUE(players.GetRuntimeByCharacterId("P_005")->Vehicle());
}

}  // namespace
