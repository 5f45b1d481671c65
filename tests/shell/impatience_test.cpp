// Taps, pauses and resizes that arrive while the game is between two states.
#include <set>

#include "battle/panels/battle_result_panel.h"
#include "driver/panel_rules.h"
#include "engine/core/app.h"
#include "engine/ui/pointer.h"
#include "kit/slide_animated_panel.h"
#include "kit/ui_manager.h"
#include "map/map_controller.h"
#include "map_screens/formation/map_enemy_preview_panel.h"
#include "map_screens/loot/map_node_search_loot_panel.h"
#include "map_screens/maps_panel.h"
#include "screens/inventory/inventory_panel.h"
#include "screens/team/recruit_panel.h"
#include "screens/team/team_panel.h"
#include "shell/modes/battle_mode_controller.h"
#include "support/game_test.h"

namespace {

struct Impatience : GameTest {
  // The names of what a tap would hit, on a grid over the whole display.
  static std::set<std::string> TopmostHits() {
    std::set<std::string> names;
    // The grid starts one pixel in and ends one pixel before the far edge, so on a width of 1080
    // it runs from 1 to 1079 and its border points still lie on the display.
    const Vec2 size{float(App::ScreenSize().x - 2), float(App::ScreenSize().y - 2)};
    for (int x = 0; x <= 8; ++x)
      for (int y = 0; y <= 16; ++y) {
        const auto hits = Pointer::HitsAt(Vec2{1, 1} + size * Vec2{float(x) / 8, float(y) / 16});
        // Records the parent's name, since the object hit is a child of the one the tests know by
        // name. Where nothing is hit, a tap would reach the world.
        names.insert(hits.empty() ? "the world" : hits[0]->Parent()->Name());
      }
    return names;
  }

  // Steps through 60 frames and demands that the catcher alone covers the whole grid while the
  // panel moves. After the loop the catcher must be gone, or the screen would stay blocked.
  void ExpectNothingHitWhileMoving(SlideAnimatedPanel& panel, Vec2 rest) {
    // The position alone isn't enough: a panel that has just begun to close may still stand at its
    // resting place.
    for (int frame = 0; frame < 60; ++frame, Frame())
      if (panel.IsClosing() || panel.Rectangle().Position() != rest) {
        ASSERT_EQ(TopmostHits(), std::set<std::string>{"SlideTapCatcher"}) << "in frame " << frame;
      }
    EXPECT_FALSE(TopmostHits().contains("SlideTapCatcher")) << "after the slide";
  }

  // Taps each pair of targets, 2 to 26 frames from release to release, from the state that `reset` makes.
  void TapEveryPair(const std::vector<std::string>& targets, const std::function<void()>& reset) {
    // Checks the panel rules after each frame, so a forbidden state that lasts one frame is caught
    // too. Stops at the first failure to keep the output short.
    const auto play = [&](int frames) {
      for (int frame = 0; frame < frames && !HasFailure(); ++frame) {
        Frame();
        EXPECT_EQ(PanelRules::Check(), "");
      }
    };
    // Press and release come without a frame between them. The two frames played afterwards are
    // why a gap of 0 means 2 frames between releases, and a gap of 24 means 26.
    const auto tap = [&](Vec2 point) {
      Pointer::Move(point);
      Pointer::Press();
      Pointer::Release();
      play(2);
    };
    // A target is also paired with itself, which covers double taps. Three targets make 9 pairs
    // and, with 25 gaps, 225 runs.
    for (const std::string& first : targets)
      for (const std::string& second : targets)
        for (int gap = 0; gap < 25 && !HasFailure(); ++gap) {
          SCOPED_TRACE(fmt::format("{}, {} frames, {}", first, gap, second));
          // The run before may have left panels open, and these would cover the targets.
          for (UIPanel* panel : GetScene().FindAll<UIPanel>()) panel->Close();
          reset();
          Hold(0.5f);
          // Measured before the first tap, because that tap may cover or move the second target.
          // An impatient finger hits the old place regardless.
          const Vec2 secondPoint = PointOf(second);
          tap(PointOf(first));
          play(gap);
          tap(secondPoint);
          play(2);
        }
  }
};

TEST_F(Impatience, NothingIsHitDuringASlide) {
  App::SetScreenSize({1080, 2400});
  Frame();
  for (SlideAnimatedPanel* panel : std::initializer_list<SlideAnimatedPanel*>{
           FindPanel<TeamPanel>(), FindPanel<RecruitPanel>(), FindPanel<InventoryPanel>(),
           FindPanel<MapsPanel>(), FindPanel<MapEnemyPreviewPanel>(), FindPanel<MapNodeSearchLootPanel>(),
           FindPanel<BattleResultPanel>()}) {
    SCOPED_TRACE(panel->Object().Name());
    // Read before the panel opens, as the slide moves it away from this position.
    const Vec2 rest = panel->Rectangle().Position();
    OpenPanelInstance(panel);
    ExpectNothingHitWhileMoving(*panel, rest);
    panel->Close();
    ExpectNothingHitWhileMoving(*panel, rest);
  }
}

TEST_F(Impatience, NoPairOfTapsOpensThingsThatExcludeEachOther) {
  BattleModeController& modes = BattleModeController::Require();
  TapEveryPair({"#MapsButton", "#MainMenuPanel/TeamButton", "#WarehouseButton"},
               [&] { modes.ExitToMainMenu(); });

  MapController& map = *modes.mapController;
  // Each run enters the park anew and puts an enemy on the current node, so that the action for a
  // known enemy is there to be tapped beside the search and the pause button.
  TapEveryPair({"#Action_KnownEnemy", "#Action_Search", "#PauseButton"}, [&] {
    modes.EnterMap("park");
    const std::string squadId = map.run.encounterById.begin()->second->squadId;
    ASSERT_TRUE(map.TryInjectEncounterFromComposition(map.CurrentNodeId(), squadId, "敌人"));
  });
}

TEST_F(Impatience, ABackgroundFollowsTheWindow) {
  Tap("背包");
  Hold(1);
  // The window changes while the panel is already open, so a background sized only on opening
  // would leave the buttons behind it exposed.
  App::SetScreenSize({1080, 2400});
  Hold(0.1f);
  for (const char* behind : {"#AnnouncementButton", "#MainMenuPanel/TeamButton", "#WarehouseButton"})
    EXPECT_FALSE(CanTap(behind)) << behind;
  const SceneObject& wall = *ObjectOf("#InventoryPanel").FindChild("Background")->FindChild("Picture");
  const Rect picture = RectOf(wall).ScreenRect();
  // Containing two opposite corners, each one pixel inside the display, means the picture covers
  // everything between them.
  EXPECT_TRUE(picture.Contains({1, 1}) && picture.Contains({1079, 2399}));
}

TEST_F(Impatience, TheMapTakesNoInputOnceABattleEntryHasBegun) {
  Tap("招募");
  Tap("#RecruitPanelItem_P_005/RecruitButton");
  Tap("#RecruitPanel/Content/CloseButton");
  BattleModeController& modes = BattleModeController::Require();
  MapController& map = *modes.mapController;
  modes.EnterMap("park");
  Hold(1);
  const std::string encounterId = map.run.encounterById.begin()->first;
  // Raises the event that a tap on the enemy would cause, so the battle starts from a node that
  // has just been used.
  map.OnNodeActionClickedWithPayload.Raise(MapNodeActionType::KnownEnemy, map.CurrentNodeId(), encounterId);
  Hold(1);
  modes.encounters.StartBattleFromEncounter(encounterId, nullptr);
  for (int frame = 0; frame < 60; ++frame, Frame()) {
    // Checked from the first frame on, since the gap between the request and the battle is when a
    // stray tap could start something else.
    ASSERT_TRUE(map.IsNodeInputBlocked()) << "in frame " << frame;
    ASSERT_FALSE(See("#MapNodeActionPanel/Bar")) << "in frame " << frame;
  }
  // Makes sure the frames above belonged to an entry that did lead into battle.
  EXPECT_TRUE(modes.IsInBattleMode());
}

}  // namespace
