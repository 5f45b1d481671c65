/*
 * Tests what surrounds the game proper: changes between menu, map and battle, automatic saves, the
 * announcement, the login page, panel sounds and the tutorial's locks on the menu. ShellTest keeps
 * the mode controller at hand and drives most changes through it, then checks the mode, the
 * visible texts or the log. The login test builds its own GameRig that is not logged in, because
 * it needs the page that comes before the menu.
 */
#include "engine/core/app.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "kit/sound/audio_manager.h"
#include "kit/ui_manager.h"
#include "map/map_controller.h"
#include "persistence/save/save_manager.h"
#include "platform/local_taptap_sdk.h"
#include "screens/team/team_panel.h"
#include "shell/announcement.h"
#include "shell/login_home_page.h"
#include "shell/main_menu_panel.h"
#include "shell/modes/battle_mode_controller.h"
#include "support/game_test.h"

namespace {

struct ShellTest : GameTest {
  BattleModeController& modes = BattleModeController::Require();
};

TEST_F(ShellTest, AFightThatCannotBePreparedReturnsToTheNodeActions) {
  modes.EnterMap("park");  // without heroes, so no battle can be prepared
  Hold(1);
  ASSERT_TRUE(See("暂停"));
  const auto& encounters = modes.mapController->run.encounterById;
  ASSERT_FALSE(encounters.empty());

  modes.encounters.StartBattleFromEncounter(encounters.begin()->first, nullptr);
  Hold(1);
  ASSERT_TRUE(See("全队重伤，无法战斗。"));
  EXPECT_TRUE(modes.IsInMapMode());
  EXPECT_TRUE(See("暂停"));
}

TEST_F(ShellTest, TheCampSavesOnItsTimerAndOnceBeforeALandIsBuilt) {
  RewardedAdCounters& ads = SaveManager::Require().rewardedAds;
  for (int i = 0; i < 3; ++i) ads.RecordRewardedAdViewed(false);
  std::string summary, reason;
  ASSERT_TRUE(ads.TryClaimRewardedAdDailyReward(3, summary, reason)) << reason;
  const int bonusEntries = ads.RewardedAdMapExpBonusRemainingMapEntries();
  modes.mainMenuAutoSaveIntervalSeconds = 10;  // counts as 60
  modes.ExitToMainMenu();
  int saves = 0;
  Subscription counting = SaveManager::Require().SaveCompleted.Subscribe([&] { ++saves; });
  // Had the 10 seconds been taken as they are, five saves would have been made by now. The two
  // seconds that follow cross the minute.
  Hold(59);
  EXPECT_EQ(saves, 0);
  Hold(2);
  EXPECT_EQ(saves, 1);

  // Given after the timer's save, so only the save made on entering the map can carry this gold
  // over the restart.
  Gift("Gold", 77);
  const auto gold = [] { return ResourceService::Require().Get(ResourceType::Gold); };
  const int64_t before = gold();
  modes.EnterMapFromDesc("park");
  EXPECT_EQ(saves, 2);
  EXPECT_FALSE(modes.IsInMapMode());  // one frame has no time for both
  Frame();
  EXPECT_TRUE(modes.IsInMapMode());
  // More than a full interval on the map: the timer saves only in the camp.
  Hold(61);
  EXPECT_EQ(saves, 2);
  // Ends the subscription, whose function refers to a local variable, before the game is
  // restarted.
  counting = {};
  Kill();
  EXPECT_EQ(gold(), before);
  // The entry has used up one bonus entry, and the save made before the land was built already
  // records that. A restart therefore does not give it back.
  EXPECT_EQ(SaveManager::Require().rewardedAds.RewardedAdMapExpBonusRemainingMapEntries(), bonusEntries - 1);
}

TEST_F(ShellTest, TheAnnouncementCopiesItsGroupNumber) {
  auto& notice = const_cast<AnnouncementSO&>(*Definitions::Find<AnnouncementSO>("Announcement"));
  // The blanks on both sides must not reach the clipboard. The definition itself is changed here,
  // so its own number is kept and put back at the end.
  const std::string number = std::exchange(notice.groupNumber, " 123 ");
  Tap("公告");
  Tap("复制群号");
  EXPECT_EQ(App::Clipboard(), "123");
  EXPECT_TRUE(See("QQ群号已复制"));
  notice.groupNumber = number;
}

TEST(LoginPage, SaysWhyALoginFailedAndAllowsAnotherTry) {
  GameRig game({.logIn = false});
  LoginHomePage& page = *game.GetScene().FindAny<LoginHomePage>();
  Log::Capture log;  // the failures are logged as errors
  page.LoginWithChannel("nowhere");
  EXPECT_TRUE(game.See("登录渠道配置错误：nowhere"));
  page.LoginWithHykb();
  EXPECT_TRUE(game.See("CHANNEL_HYKB"));

  // The delay of one second leaves time to see the progress text and the locked button before the
  // failure arrives.
  LocalTapTapSdk::Require().script = {.answer = LocalTapTapSdk::Answer::Fail, .delaySeconds = 1};
  game.Tap("TapTap 登录");
  EXPECT_TRUE(game.See("正在登录"));
  EXPECT_FALSE(game.CanTap("#LoginButton_taptap"));
  game.WaitFor("网络异常");
  // Back to the default answer, with which the second attempt goes on to the consent and succeeds.
  LocalTapTapSdk::Require().script = {};
  game.Tap("#LoginButton_taptap");
  game.Tap("同意");
  game.WaitFor("登录成功。");
}

TEST_F(ShellTest, MenuButtonsAndModeChangesPlayOnlyThePanelSound) {
  // With an empty catalogue, every sound that is requested is logged as missing.
  static const AudioCatalogSO empty;
  // The audio manager receives a pointer, so the catalogue is static and remains valid after the
  // test has returned.
  AudioManager::Require().SetCatalog(&empty);
  for (const char* button : {"#MapsButton", "#TeamButton", "#AnnouncementButton"}) {
    SCOPED_TRACE(button);
    {
      // A new capture for each button, closed before the panel is, so that neither earlier sounds
      // nor those of the way back are counted.
      Log::Capture log;
      Tap(button);
      EXPECT_TRUE(log.Contains("ui_open_panel"));
      EXPECT_FALSE(log.Contains("ui_click"));
    }
    UIManager::Require().Close<TeamPanel>();
    modes.ExitToMainMenu();
    Hold(1);
  }

  modes.EnterMap("park");
  Hold(1);
  // Starts after the map has been entered, so the sound found below belongs to the return to the
  // menu.
  Log::Capture log;
  modes.ExitToMainMenu();
  EXPECT_TRUE(log.Contains("ui_open_panel"));
}

TEST_F(ShellTest, TheTutorialLockKeepsDisabledButtonsDisabled) {
  using enum MainMenuPanel::TutorialEntryMode;
  MainMenuPanel& menu = *FindPanel<MainMenuPanel>();
  Button& maps = menu.Object().FindDescendant("MapsButton")->Get<Button>();
  Button& team = menu.Object().FindDescendant("TeamButton")->Get<Button>();
  maps.SetInteractable(false);
  // Maps was disabled before the first lock and Team was not. A mode enables its own button even
  // if it was disabled, and None has to bring back each button's earlier state instead of enabling
  // both.
  const struct {
    MainMenuPanel::TutorialEntryMode mode;
    bool maps, team;
  } steps[] = {{None, false, true},
               {MapsOnly, true, false},
               {RecruitOnly, false, false},
               {TeamOnly, false, true},
               {None, false, true}};
  for (const auto& step : steps) {
    menu.SetTutorialEntryMode(step.mode);
    EXPECT_EQ(maps.Interactable(), step.maps) << int(step.mode);
    EXPECT_EQ(team.Interactable(), step.team) << int(step.mode);
  }
}

}  // namespace
