// Ways in which the whole game could lose a save.
#include <algorithm>
#include <filesystem>
#include <nlohmann/json.hpp>
#include <regex>

#include "basics/resources.h"
#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/data/files.h"
#include "engine/data/records.h"
#include "engine/ui/pointer.h"
#include "persistence/accounts/login_service.h"
#include "persistence/save/save_crypto.h"
#include "persistence/save/save_manager.h"
#include "shell/modes/battle_mode_controller.h"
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
  Pointer::Move(PointOf("TapTap 登录"));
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

TEST_F(SaveSafety, AFailingSaveIsToldEveryMinuteUntilItIsWritten) {
  LogIn();
  SaveManager& saves = SaveManager::Require();
  const std::string obstacle = saves.GetCurrentSavePath() + ".tmp";
  // How often the message could be read for at least two seconds.
  const auto told = [&](float seconds) {
    int times = 0;
    double since = Clock::RealNow();
    for (const double end = since + seconds; Clock::RealNow() < end;) {
      GetScene().Step(0.1f);
      if (See("保存失败。")) continue;
      times += Clock::RealNow() - since > 2;
      since = Clock::RealNow();
    }
    return times;
  };
  std::string reason;
  ASSERT_TRUE(GetStage().Pack("Cons_012", 2, reason)) << reason;
  Tap("#InventoryButton");
  WaitFor("#InventoryPanel");

  Log::Capture log;
  std::filesystem::create_directories(obstacle);
  Tap("#SellBagButton");
  const int64_t gold = Gold();
  Gift("Gold", 500);
  EXPECT_EQ(told(130), 3);
  std::filesystem::remove(obstacle);
  EXPECT_EQ(told(70), 0);

  std::filesystem::create_directories(obstacle);
  EXPECT_FALSE(saves.SaveCurrent());
  EXPECT_EQ(told(5), 1) << "at once";
  std::filesystem::remove(obstacle);
  Kill();
  LogIn();
  EXPECT_EQ(Gold(), gold) << "as it was when the save was asked for";
}

TEST_F(SaveSafety, AFailedSaveIsWrittenWhenTheAppIsLeftOrShownAgainDuringARun) {
  LogIn();
  const std::string obstacle = SaveManager::Require().GetCurrentSavePath() + ".tmp";
  const std::function<void()> ways[] = {[this] { Restart(); },
                                        [this] {
                                          App::Paused.Raise(false);
                                          Kill();
                                        }};
  for (const auto& leave : ways) {
    Log::Capture log;
    Gift("Gold", 500);
    const int64_t gold = Gold();
    std::filesystem::create_directories(obstacle);
    BattleModeController::Require().EnterMap("park");
    EXPECT_TRUE(SaveManager::Require().HasShownSaveFailure());
    std::filesystem::remove(obstacle);
    leave();
    LogIn();
    EXPECT_EQ(Gold(), gold);
  }
}

// Every value of a save file, by its JSON pointer. Empty lists have no entry.
nlohmann::json ValuesOf(const std::string& file) {
  SaveEnvelopeData envelope;
  std::string text, failure;
  EXPECT_TRUE(Records::FromJson(file, envelope, failure) &&
              SaveCryptoHelper::TryDecrypt(envelope, text, failure))
      << failure;
  nlohmann::json values = nlohmann::json::parse(text).flatten();
  for (auto value = values.begin(); value != values.end();)
    value = value->is_null() ? values.erase(value) : std::next(value);
  return values;
}

// Earlier versions of the game wrote these files. Never change them: if this test fails, the change that made
// it fail would cost players what they own. The one of commit 87ad24e fills all that it could save: eight
// heroes with gear, charms and reagents, every item, buildings, quests and records.
TEST_F(SaveSafety, ReleasedSavesLoadWithoutAWarningAndKeepEveryValue) {
  // These follow from the clock or the definitions, or belong to features that those versions lacked.
  const std::regex derived(
      ".*/(saveTimeUtc|experienceToNextLevel|rewardedAdCountDate|blackMarketManualRefresh(Count|Date)|"
      "tutorialCurrentStep|recruitTutorialCompleted)");
  LogIn();
  const std::string path = SaveManager::Require().GetCurrentSavePath();
  for (const std::string name : {"released_save.dat", "save_of_87ad24e.dat"}) {
    SCOPED_TRACE(name);
    const std::string released = Bytes(Files::Asset("../tests/persistence/" + name));
    Kill();
    std::string failure;
    ASSERT_TRUE(Files::Write(path, released, failure));
    Log::Capture log;
    LogIn();
    ASSERT_TRUE(SaveManager::Require().SaveCurrent());
    for (const Log::Capture::Line& line : log.Lines()) EXPECT_EQ(line.level, Log::Level::Info) << line.text;

    const nlohmann::json before = ValuesOf(released), after = ValuesOf(Bytes(path));
    ASSERT_GT(before.size(), 100u);
    for (const auto& [key, value] : before.items()) {
      if (std::regex_match(key, derived)) continue;
      EXPECT_EQ(after.value(key, nlohmann::json()), value) << key;
    }
  }
}

}  // namespace
