// Ways in which the whole game could lose a save.
#include <algorithm>
#include <filesystem>

#include "basics/resources.h"
#include "characters/player_manager.h"
#include "engine/core/app.h"
#include "engine/core/log.h"
#include "engine/data/files.h"
#include "engine/ui/pointer.h"
#include "inventory/inventory_manager.h"
#include "persistence/accounts/login_service.h"
#include "persistence/save/save_manager.h"
#include "support/game_test.h"

namespace {

struct SaveSafety : GameTest {
  SaveSafety() : GameTest({.logIn = false}) {}

  static std::string Bytes(const std::string& path) {
    std::string bytes, failure;
    EXPECT_TRUE(Files::Read(path, bytes, failure)) << failure;
    return bytes;
  }
  static int64_t Gold() { return ResourceService::Require().Get(ResourceType::Gold); }
};

TEST_F(SaveSafety, APauseInAnyFrameOfALoginKeepsTheSave) {
  LogIn();
  Gift("Gold", 495700);
  const int64_t gold = Gold();
  Restart();
  Tap("TapTap 登录");
  Hold(0.5f);
  Pointer::Move(PointOf("同意"));
  Pointer::Press();
  Frame();
  Pointer::Release();
  for (int frame = 0; frame < 60; ++frame) {
    Frame();
    App::Paused.Raise(true);
    App::Paused.Raise(false);
  }
  ASSERT_TRUE(LoginService::IsLoggedIn());
  EXPECT_EQ(Gold(), gold);
  Kill();
  LogIn();
  EXPECT_EQ(Gold(), gold);
}

TEST_F(SaveSafety, AFailedSaveIsShownOnceUntilOneSucceeds) {
  LogIn();
  SaveManager& saves = SaveManager::Require();
  const std::string obstacle = saves.GetCurrentSavePath() + ".tmp";
  const auto messages = [&] {
    Hold(0.5f);
    const auto count = std::ranges::count(driver.Texts(), "保存失败。");
    Hold(5);
    return count;
  };
  Log::Capture log;
  for (int round = 0; round < 2; ++round) {
    std::filesystem::create_directories(obstacle);
    EXPECT_FALSE(saves.SaveCurrent());
    EXPECT_FALSE(saves.SaveCurrent());
    EXPECT_EQ(messages(), 1);
    std::filesystem::remove(obstacle);
    EXPECT_TRUE(saves.SaveCurrent());
    EXPECT_EQ(messages(), 0);
  }
}

// The game wrote this file (version 3, real ids: two heroes, gear with traits, a charm, a reagent). Never
// change it: if this test fails, the change that made it fail would cost players what they own.
TEST_F(SaveSafety, AReleasedSaveLoadsWithoutAWarning) {
  LogIn();
  const std::string path = SaveManager::Require().GetCurrentSavePath();
  Kill();
  std::string failure;
  ASSERT_TRUE(Files::Write(path, Bytes(Files::Asset("../tests/persistence/released_save.dat")), failure));
  Log::Capture log;
  LogIn();
  for (const Log::Capture::Line& line : log.Lines()) EXPECT_EQ(line.level, Log::Level::Info) << line.text;

  EXPECT_EQ(Gold(), 12345);
  const CharacterPtr hero = PlayerManager::Require().GetRuntimeByCharacterId("P_005");
  ASSERT_TRUE(hero);
  EXPECT_EQ(hero->Level(), 26);
  ASSERT_EQ(hero->Equipments().size(), 2u);
  EXPECT_EQ(hero->Equipments()[0]->Affixes().size(), 1u);
  EXPECT_EQ(hero->Equipments()[0]->TraitAffixes().size(), 1u);
  EXPECT_EQ(hero->EquippedCharms().size(), 1u);
  EXPECT_EQ(PlayerManager::Require().ActivePartyCharacterIds().size(), 2u);
  size_t stacks = 0;
  for (const GridPtr& grid : InventoryManager::Require().containers.EnumerateAllGrids())
    stacks += grid->Items().size();
  EXPECT_EQ(stacks, 5u);
}

}  // namespace
