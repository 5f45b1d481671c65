/*
 * Exercises the settings page: local saves, the cloud archive, the switches and a change of
 * account. The cloud is LocalTapTapCloud, whose script sets delays and errors for the requests
 * that follow. Gold serves as the marker: a test sets it to a distinct amount, so a load that
 * happened, or one that must not happen, shows in it. Kill comes between writing and reading
 * wherever a value has to survive a restart.
 */
#include <filesystem>

#include "basics/resources.h"
#include "engine/core/log.h"
#include "engine/data/files.h"
#include "items/gameplay_settings.h"
#include "kit/sound/audio_manager.h"
#include "persistence/accounts/platform_service.h"
#include "persistence/accounts/taptap_cloud_save_service.h"
#include "persistence/save/save_data.h"
#include "persistence/save/save_manager.h"
#include "platform/local_taptap_cloud.h"
#include "support/game_test.h"

namespace {

struct SettingsPage : GameTest {
  static int64_t Gold() { return ResourceService::Require().Get(ResourceType::Gold); }
  static void SetGold(int64_t gold) { ResourceService::Require().Set(ResourceType::Gold, gold); }
  static std::string SaveBytes() {
    std::string bytes, error;
    SaveManager::Require().TryReadCurrentSaveBytes(bytes, error);
    return bytes;
  }
  // Gives the task two seconds of game time and then takes its value, so it suits only tasks that
  // are done by then.
  template <class T>
  T Finish(const Task<T>& task) {
    Hold(2);
    return task.Value();
  }
  // The first tap only asks for confirmation. The second goes to the text that the button shows
  // after it.
  void Download() {
    Tap("#CloudDownloadButton");
    Tap("确认读取云存档");
  }
};

TEST_F(SettingsPage, LoadingTakesTwoTapsInARowAndShowsOnTheOpenScreens) {
  SetGold(7654);
  Tap("#SettingsButton");
  EXPECT_FALSE(CanTap("#LoadButton"));
  Tap("#SaveButton");
  WaitFor("保存成功。");
  SetGold(1);

  Tap("#LoadButton");
  // A tap on any other button withdraws the confirmation, so the next tap on the load button asks
  // again and the gold is still 1.
  Tap("#SfxToggleButton");
  Tap("#LoadButton");
  EXPECT_EQ(Gold(), 1);
  Tap("确认读取");
  WaitFor("读取成功。");
  EXPECT_EQ(Gold(), 7654);
  // 7654 shown in thousands with two decimals. The display has to follow the load without being
  // opened again.
  WaitFor("7.65K");
}

TEST_F(SettingsPage, SwitchesSurviveAKill) {
  // The initial position of this switch is not assumed. Its value is kept here, and the one after
  // the restart has to differ.
  const bool locked = GameplaySettings::AutoLockLegendaryItems();
  Tap("#SettingsButton");
  for (const char* button : {"#BgmToggleButton", "#SfxToggleButton", "#LegendaryAutoLockToggleButton"})
    Tap(button);
  Kill();
  Tap("#SettingsButton");
  WaitFor("背景音乐: 关闭");
  EXPECT_FALSE(AudioManager::Require().IsSfxEnabled());
  EXPECT_NE(GameplaySettings::AutoLockLegendaryItems(), locked);
}

TEST_F(SettingsPage, TheOneArchiveOutlivesADeletedSaveAndIsReplacedOnlyByASecondTap) {
  LocalTapTapCloud::Require().script.fromOtherThread = true;
  SetGold(7654);
  Tap("#SettingsButton");
  Tap("#CloudUploadButton");
  EXPECT_FALSE(CanTap("#Switches/CloseButton"));
  WaitFor("云存档上传成功。");
  EXPECT_FALSE(See("保存成功。"));

  // Without the local file the restarted game knows nothing of the archive's content, which the
  // check of the gold confirms. Uploading from this state must not replace the archive before it
  // has been read.
  std::filesystem::remove(SaveManager::Require().GetCurrentSavePath());
  Kill();
  ASSERT_NE(Gold(), 7654);
  Tap("#SettingsButton");
  LocalTapTapCloud::Require().script.error = "网络异常";
  Tap("#CloudUploadButton");
  WaitFor("上传云存档失败: 网络异常");
  LocalTapTapCloud::Require().script.error.clear();
  Tap("#CloudUploadButton");
  WaitFor("再次点击上传云存档，将覆盖云端已有的存档。");
  EXPECT_FALSE(CanTap("#CloudUploadButton")) << "nobody has read it yet";
  Download();
  WaitFor("云存档读取成功。");
  EXPECT_EQ(Gold(), 7654);
  // The restarted game starts from the local save, so the download must have written that too and
  // not only filled the running game.
  Kill();
  EXPECT_EQ(Gold(), 7654);

  SetGold(1234);
  Tap("#SettingsButton");
  Tap("#CloudUploadButton");
  Tap("确认上传云存档");
  WaitFor("云存档上传成功。");
  // The confirmed upload replaced the archive instead of adding a second one.
  EXPECT_EQ(Finish(ITapTapCloud::Current()->GetArchiveList()).size(), 1u);
  SetGold(0);
  Download();
  WaitFor("云存档读取成功。");
  EXPECT_EQ(Gold(), 1234);
}

TEST_F(SettingsPage, AFailedDownloadLeavesTheLocalGameUntouched) {
  SaveManager& saves = SaveManager::Require();
  ASSERT_TRUE(saves.SaveForAccount("taptap", "another player"));
  std::string foreign, failure;
  ASSERT_TRUE(Files::Read(SaveFiles::GetSaveFilePath("taptap", "another player"), foreign, failure));
  ASSERT_TRUE(saves.SaveCurrent());
  const std::string local = SaveBytes();
  std::string damaged = local;
  // Flips a single bit in the middle, which is enough to make the archive count as damaged.
  damaged[damaged.size() / 2] ^= 1;
  // Changed after the local bytes were taken, so this amount exists only in the running game.
  // Reloading the local save would change the gold, and saving would change the bytes.
  SetGold(7654);
  Tap("#SettingsButton");
  Download();
  WaitFor("读取云存档失败: 云端没有可读取的存档。");
  const std::string uuid = Finish(TapTapCloudSaveService::UploadCurrentSaveAsync()).uuid;
  // Puts back the bytes from before the upload, which the loop compares with after each failed
  // download.
  ASSERT_TRUE(Files::Write(saves.GetCurrentSavePath(), local, failure));

  // A damaged archive and another player's give the same message. The last archive is intact, so
  // only the cloud's error can stop it.
  const struct {
    std::string archive, cloudError, toast;
  } cases[] = {{damaged, "", "云端存档已损坏或不属于当前账号。"},
               {foreign, "", "云端存档已损坏或不属于当前账号。"},
               {"", "", "云端返回的存档数据为空。"},
               {local, "网络异常", "网络异常"}};
  for (const auto& each : cases) {
    ASSERT_TRUE(Files::Write("archive", each.archive, failure));
    Finish(ITapTapCloud::Current()->UpdateArchive(uuid, {}, "archive"));
    Hold(5);  // until the previous toast has gone
    // Set after the archive has been replaced, because that request needs the cloud too. Only the
    // last case has an error, so no later update runs into it.
    LocalTapTapCloud::Require().script.error = each.cloudError;
    Download();
    WaitFor("读取云存档失败: " + each.toast);
    EXPECT_EQ(SaveBytes(), local);
    EXPECT_EQ(Gold(), 7654);
  }
}

TEST_F(SettingsPage, AnArchiveThatLoadsInPartLeavesABackupOfTheLocalSave) {
  SaveManager& saves = SaveManager::Require();
  const std::string uuid = Finish(TapTapCloudSaveService::UploadCurrentSaveAsync()).uuid;
  const std::string local = SaveBytes(), path = saves.GetCurrentSavePath();
  GameSaveData archive;
  std::string failure, backup;
  ASSERT_TRUE(SaveFiles::Read(path, archive, failure));
  archive.resources = {{ResourceType::Gold, 7654}};
  // No item has this id, so the gold can be loaded but the bag cannot be loaded completely.
  archive.inventory.bag.items.push_back({.itemId = "OfALaterVersion"});
  ASSERT_TRUE(SaveFiles().Write("archive", archive, failure));
  Finish(ITapTapCloud::Current()->UpdateArchive(uuid, {}, "archive"));

  Log::Capture log;
  Tap("#SettingsButton");
  Download();
  WaitFor("部分存档内容无法读取。");
  EXPECT_EQ(Gold(), 7654);
  // A later save must not push the original out of the backup: the .bak file still has to hold the
  // bytes from before the download.
  ASSERT_TRUE(saves.SaveCurrent());
  ASSERT_TRUE(Files::Read(path + ".bak", backup, failure));
  EXPECT_EQ(backup, local);
}

TEST_F(SettingsPage, ACloudThatDoesNotAnswerFreesThePageAndLeavesTheGameUntouched) {
  constexpr float TooLong = TapTapCloudSaveService::AnswerSeconds + 2;
  LocalTapTapCloud::Script& script = LocalTapTapCloud::Require().script;
  Finish(TapTapCloudSaveService::UploadCurrentSaveAsync());
  SetGold(7654);
  Tap("#SettingsButton");
  for (const float listSeconds : {TooLong, 1.0f}) {  // no list of archives, or no archive
    script.delaySeconds = listSeconds;
    Download();
    // The request for the list has already taken its delay. In the second round the list therefore
    // arrives after a second, and only the archive is too late.
    script.delaySeconds = TooLong;
    // Two seconds short of the limit the page is still waiting and must stay locked.
    Hold(TapTapCloudSaveService::AnswerSeconds - 2);
    EXPECT_FALSE(CanTap("#Switches/CloseButton"));
    WaitFor("读取云存档失败: 云端没有响应，请稍后重试。");
    EXPECT_TRUE(CanTap("#Switches/CloseButton"));
    Hold(5);  // the answer arrives
    EXPECT_EQ(Gold(), 7654);
  }
}

TEST_F(SettingsPage, AChangeOfAccountStopsADownloadAndHidesTheCloudButtons) {
  Finish(TapTapCloudSaveService::UploadCurrentSaveAsync());
  const Task<ArchiveData> download = TapTapCloudSaveService::DownloadLatestSaveAsync();
  // Long enough for the download to be under way and too short for it to finish, so the account
  // changes in the middle of it.
  Hold(0.4f);
  LoginService::LoginAsync(PlatformServiceFactory::CreateLoginProvider("offline"));
  Hold(2);
  EXPECT_TRUE(download.Failed());
  EXPECT_FALSE(SaveManager::Require().HasCurrentSave());
  // Read without waiting: an upload without a cloud account is refused at once.
  EXPECT_EQ(TapTapCloudSaveService::UploadCurrentSaveAsync().Failure(),
            TapTapCloudSaveService::UnavailableText);

  Tap("#SettingsButton");
  WaitFor("账号: guest");
  EXPECT_FALSE(See("#CloudUploadButton"));
}

TEST_F(SettingsPage, EveryFailedSaveIsToldOnce) {
  std::string failure;
  std::filesystem::remove_all(Files::InDataFolder("saves"));  // leaving the tutorial has saved
  ASSERT_TRUE(Files::Write("saves", "a file in the folder's place", failure));
  Log::Capture log;
  Tap("#SettingsButton");
  for (int attempt = 0; attempt < 2; ++attempt) {
    Tap("#SaveButton");
    Hold(0.5f);
    EXPECT_EQ(std::ranges::count(driver.Texts(), "保存失败。"), 1);
    // Lets the message disappear, so that the next attempt is counted by itself and not together
    // with this one.
    Hold(5);
  }
}

}  // namespace
