#include "engine/core/log.h"
#include "kit/sound/audio_manager.h"
#include "kit/ui_manager.h"
#include "map/map_controller.h"
#include "screens/team/team_panel.h"
#include "shell/battle_mode_controller.h"
#include "shell/main_menu_panel.h"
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

  Log::Capture log;
  modes.encounters.StartBattleFromEncounter(encounters.begin()->first, nullptr);
  Hold(1);
  ASSERT_TRUE(log.Contains("无法开战"));
  EXPECT_TRUE(modes.IsInMapMode());
  EXPECT_TRUE(See("暂停"));
}

TEST_F(ShellTest, MenuButtonsAndModeChangesPlayOnlyThePanelSound) {
  // With an empty catalogue, every sound that is requested is logged as missing.
  static const AudioCatalogSO empty;
  AudioManager::Require().SetCatalog(&empty);
  for (const char* button : {"#MapsButton", "#TeamButton", "#AnnouncementButton"}) {
    SCOPED_TRACE(button);
    {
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
