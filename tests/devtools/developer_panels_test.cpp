/*
 * Plays the game through its interface to check that a player's build has no developer panels and
 * that the cheats and the battle sandbox work where the developer option is on. Tests tap buttons
 * by name or caption, or call the panel's handlers directly, then look at visible messages, the
 * log and the managers' state. Those managers are reached through a global Require(), so a test
 * that swaps their data has to put it back. The last tests cover the text reports about characters
 * without any tapping.
 */
#include "battle/battle_manager.h"
#include "battle/units/character_base.h"
#include "characters/player_manager.h"
#include "devtools/cheats/debug_panel.h"
#include "devtools/cheats/stat_reports.h"
#include "devtools/sandbox/battle_debug_panel.h"
#include "economy/vehicles/vehicle_inventory_manager.h"
#include "engine/core/text.h"
#include "engine/data/files.h"
#include "inventory/inventory_manager.h"
#include "map/events/map_event_definition.h"
#include "shell/modes/battle_mode_controller.h"
#include "support/game_test.h"

namespace {

constexpr auto AnyObject = SceneObject::Which::All;

struct PlayerBuild : GameTest {};

TEST_F(PlayerBuild, HasNoDeveloperPanels) {
  EXPECT_FALSE(GetScene().FindAny<DebugPanel>(AnyObject));
  EXPECT_FALSE(GetScene().FindAny<BattleDebugPanel>(AnyObject));
}

TEST_F(PlayerBuild, F12SavesTheFrameOrLogsWhyNot) {
  const auto screen = Screen::Open({.size = {108, 192}, .window = false});
  if (!screen) GTEST_SKIP() << "this machine can't draw";
  // F12 saves a frame that was drawn before, so one has to exist.
  screen->Draw(GetScene());
  const Clock::Instant now = std::chrono::floor<std::chrono::seconds>(Clock::Wall());
  const auto pressF12 = [&] {
    // The file's name contains the wall clock's time. Setting the clock to the same whole second
    // before each press makes both presses aim at the same name.
    Clock::SetWall(now);
    Keys::Press(Key::F12);
    Frame();
  };
  Log::Capture log;
  std::string content, failure;
  const std::string file = "screenshot_" + Clock::LocalCompact() + ".png";
  ASSERT_TRUE(Files::MakeFolder(file, failure));  // takes the file's name
  pressF12();
  EXPECT_TRUE(log.Contains("截图失败"));
  EXPECT_FALSE(log.Contains("截图已保存: "));

  // Moving the folder away frees the name, so the same key press now succeeds.
  ASSERT_TRUE(Files::Rename(file, "moved", failure));
  pressF12();
  EXPECT_TRUE(log.Contains("截图已保存: " + Files::InDataFolder(file)));
  ASSERT_TRUE(Files::Read(file, content, failure));
  // A PNG file starts with the byte 0x89, followed by these three letters.
  EXPECT_EQ(content.substr(1, 3), "PNG");
}

// Members are initialised after the base class, so the game has been built with the developer
// option before the references below look for its panels.
struct DeveloperPanels : GameTest {
  DeveloperPanels() : GameTest({.developer = true}) {}
  void Fill(const std::string& field, const std::string& text) {
    ObjectOf(field).Get<InputField>().SetText(text);
  }
  BattleDebugPanel& sandbox = *GetScene().FindAny<BattleDebugPanel>(AnyObject);
  DebugPanel& cheats = *GetScene().FindAny<DebugPanel>(AnyObject);
  BattleManager& battle = BattleManager::Require();
};

TEST_F(DeveloperPanels, EnemyListTakesAnySeparatorAndDefaultsBadLevels) {
  Tap("#BattleDebugPanelButton");
  // Ids are matched without regard to case, and a level follows ":" or "@". A missing,
  // non-numeric, zero, negative or overflowing level becomes 1. Entries without a known id are
  // dropped, as "nobody" is, so a text with nothing else gives an empty list, whereas a blank text
  // gives E000 at level 1.
  const std::pair<const char*, const char*> cases[] = {
      {"E001:3, e003 : 5", "E001:3 E003:5 "},
      {"E001@4；E001，E003;;\nE004\r", "E001:4 E001:1 E003:1 E004:1 "},
      {"E001:x, E001:0, E001:-2, E001:3:4, E001:99999999999", "E001:1 E001:1 E001:1 E001:1 E001:1 "},
      {"E001@2:3, nobody, :4", ""},
      {" ", "E000:1 "},
  };
  for (const auto& [text, expected] : cases) {
    std::string parsed;
    for (const auto& enemy : sandbox.ParseDebugBattleEnemies(text))
      parsed += fmt::format("{}:{} ", enemy.characterTemplate->characterID, enemy.level);
    EXPECT_EQ(parsed, expected) << text;
  }
}

TEST_F(DeveloperPanels, SandboxDefeatKeepsTheBag) {
  InventoryManager& inventory = InventoryManager::Require();
  const ItemData& item = *inventory.FindItemById("Cons_001");
  ASSERT_TRUE(inventory.TryStoreInBag(inventory.catalogue.CreateRuntimeForDrop(&item)));
  // Counted after storing an item, so it is at least 1 and a defeat that emptied the bag would
  // show.
  const int count = inventory.GetBagItemCount(item);
  Tap("#BattleDebugPanelButton");
  Tap("开始战斗");
  EXPECT_TRUE(See("已启动 1v1 调试战斗: P_001 vs E000"));
  Tap("停止战斗");
  Tap("确认");
  // The bag is compared after the return to the main menu, so that anything taken away on leaving
  // the battle is included.
  WaitFor("#MainMenuPanel");
  EXPECT_EQ(inventory.GetBagItemCount(item), count);
}

TEST_F(DeveloperPanels, DummyBattleStartsOnceOnTheChosenCells) {
  Tap("#BattleDebugPanelButton");
  Tap("稻草人对战");
  Drag("#P:0:P_001", "#Cell_0_4");
  // Capturing starts after the drag, so the line with Position=(0, 4) has to come from the start
  // of the battle.
  Log::Capture log;
  Tap("#DebugBattlePreviewPanel/StartBattleButton");
  EXPECT_FALSE(log.Contains("ManualHitTest"));
  // Stops the test on a wrong number, because the checks below access the first enemy.
  ASSERT_EQ(battle.units.enemy.size(), 4u);
  EXPECT_TRUE(log.Contains("Id=P_001, Position=(0, 4)"));
  EXPECT_FLOAT_EQ(battle.units.enemy[0]->character->GetEffectiveDodgeRate(), 0.5f);
  EXPECT_EQ(battle.units.enemy[0]->AttackRange(), 4);
}

TEST_F(DeveloperPanels, LevelCommandsGrantSkillsAndWearableEquipment) {
  Tap("#DebugPanelButton");
  Tap("重建测试玩家");
  Tap("重建测试敌人");
  sandbox.EnsureUi();
  sandbox.HandleClickStartBattle();
  const CharacterPtr hero = battle.units.player.front()->character;
  // The cheats act on this target. It is the body of the same unit whose character is kept in
  // hero, so their effect can be read there.
  cheats.targetCharacter = battle.units.player.front()->body;
  cheats.OnClickLevelDown();
  EXPECT_EQ(hero->Level(), 1);
  Fill("#LevelInput_Auto", "10");
  cheats.OnClickApplyLevel();
  // Not a number, so it must change nothing. The level is checked after both clicks: had the text
  // counted as 0 or 1, the hero would no longer be at 10.
  Fill("#LevelInput_Auto", "ten");
  cheats.OnClickApplyLevel();
  EXPECT_EQ(hero->Level(), 10);
  EXPECT_GT(hero->PrimarySkillLevel(), 1);
  EXPECT_EQ(hero->Equipments().size(), 6u);
  int highest = 0;
  for (const auto& piece : hero->Equipments()) highest = std::max(highest, piece->EquipData()->requiredLevel);
  // Above 1 shows that the pieces suit the new level better than starting gear; at most 10 shows
  // that the hero may wear each of them.
  EXPECT_TRUE(highest > 1 && highest <= 10) << highest;
}

TEST_F(DeveloperPanels, VehicleCommandsRefuseMissingVariantsAndCountAFullGarage) {
  VehicleDefinitionSO vehicle;
  vehicle.vehicleId = "VH_001";
  // There is no "radiation" here, so the button for that variant has to report it and add nothing.
  vehicle.variants = {{.variantId = "normal"}, {.variantId = "frostbite"}, {.variantId = "weathering"}};
  VehicleDatabaseSO database;
  database.vehicles = {&vehicle};
  VehicleInventoryManager& garage = VehicleInventoryManager::Require();
  const VehicleDatabaseSO* real = garage.VehicleDatabase();
  garage.SetVehicleDatabase(&database);
  Tap("#DebugPanelButton");
  Tap("#AddRadiationVehicleButton_Auto");
  EXPECT_TRUE(garage.OwnedVehicles().empty());
  while (garage.RemainingCapacity() > 1) garage.AddVehicle(&vehicle, "normal");
  // One place is free and three variants are wanted, hence one made and two skipped.
  Tap("全部载具");
  Hold(0.3f);
  EXPECT_TRUE(See("该载具没有变体: radiation"));
  EXPECT_TRUE(See("已生成载具变体1个，跳过2个。"));
  // The garage was given the address of a local database, which ends with this test, so the real
  // one has to return first.
  garage.SetVehicleDatabase(real);
}

TEST_F(DeveloperPanels, MapEventsAreInjectedInTurnOpenedAndCleared) {
  const auto events = cheats.mapEventDebugSequence;
  // The empty entry is passed over and the repeated event comes up again, so three presses show
  // events 0, 1 and 0.
  cheats.mapEventDebugSequence = {events[0], nullptr, events[1], events[0]};
  Tap("#DebugPanelButton");
  Tap("重建测试玩家");
  BattleModeController::Require().EnterMap("park");
  Hold(1);
  for (size_t index : {0, 1, 0}) {
    Tap("下一事件");
    EXPECT_TRUE(See(" -> " + events[index]->Title()));
  }
  Tap("清除事件");
  EXPECT_TRUE(See("已清除当前节点事件。"));
  Tap("打开事件");
  EXPECT_TRUE(See("当前节点没有可打开事件。"));
  // The three presses used the list to its end, and this one still supplies an event, so the list
  // doesn't run dry.
  Tap("下一事件");
  Tap("打开事件");
  WaitFor("#MapEventPanel");
  EXPECT_TRUE(See("已打开当前节点事件。"));
}

TEST_F(DeveloperPanels, EnemyQueriesAreExactOrByPrefix) {
  CharacterStatTemplateSO longer, shorter, other;
  longer.characterID = "E7010", shorter.characterID = "E701", other.characterID = "E711";
  // A query is trimmed, and its case is ignored. An exact id wins, so E701 doesn't bring E7010;
  // without an exact match, as for E7, the query serves as a prefix. Trailing "*", "?" and "x" ask
  // for a prefix and are cut off; if nothing remains, nothing is found. E001 isn't among the three
  // templates passed in, yet its exact id is found, while the prefix E00 finds nothing. Results
  // come in order of id, not of the list.
  const std::pair<const char*, const char*> cases[] = {{" e701 ", "E701 "},        {"E701*", "E701 E7010 "},
                                                       {"E70x", "E701 E7010 "},    {"E70?*", "E701 E7010 "},
                                                       {"E7", "E701 E7010 E711 "}, {"x*?", ""},
                                                       {"E001", "E001 "},          {"E00*", ""}};
  for (const auto& [query, expected] : cases) {
    std::string ids;
    for (const auto* enemy : StatReports::FindEnemyTemplatesForStatsInput({&other, &longer, &shorter}, query))
      ids += enemy->characterID + " ";
    EXPECT_EQ(ids, expected) << query;
  }
}

// Collects the first cell of each line with exactly 16 columns, so titles and notes of another
// width drop out. The heading row has 16 too, hence the leading "Lv" in the expected texts.
std::string LevelColumn(const std::string& report) {
  std::string levels;
  for (const std::string& line : Split(report, '\n'))
    if (const auto columns = Split(line, '\t'); columns.size() == 16) levels += columns[0] + " ";
  return levels;
}

TEST_F(DeveloperPanels, TablesEndWithTheExperienceCurve) {
  ExperienceCurveSO curve;
  curve.maxLevel = 32;
  CharacterStatTemplateSO person;
  EXPECT_EQ(LevelColumn(StatReports::BuildCharacterStatsTable(person, 0)), "Lv 1 ");
  person.experienceCurve = &curve;
  const std::string table = StatReports::BuildCharacterStatsTable(person, 50);
  // Up to 50 was asked for, but the curve ends at 32: the steps of five stop at 30, and the last
  // level is added once. The enemy report below keeps its later rows and repeats 32 in them.
  EXPECT_EQ(LevelColumn(table), "Lv 1 5 10 15 20 25 30 32 ");
  EXPECT_NE(table.find("\n1\t100\t50\t10\t10\t1\t1\t5\t10%\t150%\t0%\t0\t0\t10%\t1\t1\n"), std::string::npos)
      << table;
  EXPECT_EQ(LevelColumn(StatReports::BuildEnemyStatsReport(person)), "Lv 1 5 10 15 20 25 30 32 32 32 32 ");
}

}  // namespace
