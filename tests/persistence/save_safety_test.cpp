// Ways in which the whole game could lose a save.
#include <algorithm>
#include <filesystem>
#include <nlohmann/json.hpp>
#include <regex>

#include "basics/resources.h"
#include "engine/core/app.h"
#include "engine/core/log.h"
#include "engine/data/files.h"
#include "engine/data/records.h"
#include "engine/ui/pointer.h"
#include "persistence/accounts/login_service.h"
#include "persistence/save/save_crypto.h"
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
