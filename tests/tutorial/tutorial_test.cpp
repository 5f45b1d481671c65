/*
 * Plays the tutorial through the real interface and disturbs it on the way: restarts, kills, early
 * exits, lost items, a full bag and random input. FollowTo brings a game to a given step by
 * tapping the highlighted place, and most tests then disturb it and check that it still leads to
 * the map or can be left. Steps can only be followed forwards, so a test that visits several in
 * one game must name them in tutorial order. Item counts serve as evidence that nothing was
 * granted twice.
 */
#include "basics/resources.h"
#include "characters/player_manager.h"
#include "driver/monkey.h"
#include "engine/core/log.h"
#include "engine/core/random.h"
#include "inventory/inventory_manager.h"
#include "kit/notification_panel.h"
#include "kit/ui_manager.h"
#include "persistence/save/save_manager.h"
#include "screens/character/character_attribute_panel.h"
#include "screens/character/equip_slot.h"
#include "shell/modes/battle_mode_controller.h"
#include "support/game_test.h"
#include "tutorial/tutorial_items.h"
#include "tutorial/tutorial_manager.h"
#include "tutorial/tutorial_overlay_panel.h"

namespace {

using enum TutorialStepId;

// In the order of play. Tests that loop over this list make a new game for each step.
constexpr TutorialStepId GuidedSteps[] = {
    RecruitCharacter, CloseRecruitPanel, OpenCharacterPanel,  OpenWeaponDesc, OpenForgePanel,  ForgeWeapon,
    CloseForgePanel,  EquipForgedWeapon, CloseCharacterPanel, CloseTeamPanel, OpenExplorePanel};

TutorialManager& Tutorial() { return TutorialManager::Require(); }
InventoryManager& Inventory() { return InventoryManager::Require(); }
int Owned(const char* itemId) { return Inventory().GetItemCount(*Inventory().FindItemById(itemId)); }

struct TutorialRig : GameRig {
  TutorialRig() : GameRig({.tutorial = true}) {}

  // Taps what the frame points at, on the starting gold alone.
  testing::AssertionResult FollowTo(TutorialStepId step) {
    // The step is checked before each tap, so a game that is already there isn't touched. Thirty
    // taps bound the loop if the frame keeps pointing at something that leads nowhere.
    for (int taps = 0; taps < 30; ++taps) {
      Hold(1);
      if (Tutorial().CurrentStep() == step) return testing::AssertionSuccess();
      if (!See("#HighlightFrame")) break;
      const Vec2 point = PointOf("#HighlightFrame");
      // The hint on the screen decides the gesture: where it asks for a double click to equip, a
      // single tap wouldn't do.
      See("双击穿戴") ? driver.DoubleTap(point) : driver.Tap(point);
    }
    return testing::AssertionFailure() << "stuck at step " << int(Tutorial().CurrentStep());
  }

  // Loads the present game with another saved step.
  void LoadStep(int step) {
    Tutorial().SetCurrentStep(TutorialStepId(step));
    ASSERT_TRUE(SaveManager::Require().SaveCurrent());
    // A kill and not a restart, because quitting could save once more over the step just written.
    Kill();
  }
};
struct TutorialTest : testing::Test, TutorialRig {};

// After a kill the last save decides where it goes on, so some steps are played again.
TEST(TutorialSteps, CanBeFinishedAfterARestartOrAKillAtAnyStep) {
  for (const bool killed : {false, true})
    for (const TutorialStepId step : GuidedSteps) {
      SCOPED_TRACE(testing::Message() << "step " << int(step) << ", killed " << killed);
      TutorialRig game;
      ASSERT_TRUE(game.FollowTo(step));
      killed ? game.Kill() : game.Restart();
      ASSERT_TRUE(game.FollowTo(TutorialMapFreeExplore));
      EXPECT_EQ(Owned("Weap_005") + Owned("St_015"), 0) << "the weapon is worn, the stone is used";
    }
}

TEST_F(TutorialTest, AdOffersAppearOnlyAfterTheExit) {
  ASSERT_TRUE(FollowTo(ForgeWeapon));
  EXPECT_FALSE(See("广告"));
  Tap("退出教程");
  // The offer was absent just before at the same screen, so the exit alone must bring it.
  WaitFor("广告", 1);
}

TEST_F(TutorialTest, ARestartOnTheMapLeadsBackToIt) {
  ASSERT_TRUE(FollowTo(TutorialMapFreeExplore));
  Restart();
  EXPECT_TRUE(See("点击探索"));
  EXPECT_TRUE(FollowTo(TutorialMapFreeExplore));
}

TEST_F(TutorialTest, TheFrameLeadsOutOfAScreenThatCoversTheTarget) {
  ASSERT_TRUE(FollowTo(OpenWeaponDesc));
  // Opens another screen over the target. The hint must first ask to close it before the frame can
  // lead on.
  Tap("点击切换");
  WaitFor("关闭载具界面", 1);
  ASSERT_TRUE(FollowTo(CloseTeamPanel));
  Tap("招募");
  WaitFor("关闭招募面板", 1);
  EXPECT_TRUE(FollowTo(OpenExplorePanel));
}

TEST_F(TutorialTest, ExitRefillsTheOpenRecruitList) {
  ASSERT_TRUE(FollowTo(CloseRecruitPanel));
  Tap("退出教程");
  // The list was open during the exit and must change in place, without being opened again.
  EXPECT_FALSE(See("继续教程"));
  EXPECT_TRUE(See("招募费用"));
}

TEST_F(TutorialTest, ExitWithdrawsTheTutorialMap) {
  ASSERT_TRUE(FollowTo(OpenExplorePanel));
  Tap("#MapsButton");
  Tap("教程地图");
  WaitFor("#EnterMapButton");
  Tap("退出教程");
  Hold(1);
  EXPECT_FALSE(See("教程地图"));
}

TEST_F(TutorialTest, ASlowDragEquipsTheWeaponWithoutGrantingAnother) {
  ASSERT_TRUE(FollowTo(EquipForgedWeapon));
  const auto* slot = FindPanel<CharacterAttributePanel>()->GetEquipSlotBySubType(ItemSubType::Weapon);
  driver.Carry(PointOf("#Item_Weap_005"), RectOf(slot->Object()).ScreenRect().Center());
  // A second on the pointer is as long as a lost item gets elsewhere to be replaced. The carried
  // weapon must not be taken for lost.
  Hold(1);
  driver.Release();
  Hold(1);
  EXPECT_EQ(Tutorial().CurrentStep(), CloseCharacterPanel);
  // A worn weapon doesn't count as owned here, so 1 would mean that a second one was granted.
  EXPECT_EQ(Owned("Weap_005"), 0);
}

TEST(TutorialSteps, ExitFreesEveryScreenAtAnyStep) {
  for (const TutorialStepId step : GuidedSteps) {
    SCOPED_TRACE(int(step));
    TutorialRig game;
    ASSERT_TRUE(game.FollowTo(step));
    // The last guided step is left with the explore screen open, so that this screen is covered as
    // well.
    if (step == OpenExplorePanel) game.Tap("探索");
    game.Tap("退出教程");
    EXPECT_FALSE(game.See("#TutorialOverlayPanel"));
    // Several panels can lie on top of each other at a step. Each must close before the entries of
    // the camp can be tapped.
    for (int open = 0; open < 3 && game.See("#CloseButton"); ++open) {
      game.Tap("#CloseButton");
      game.Hold(0.5f);
    }
    for (const char* entry : {"#TeamButton", "#MapsButton", "#SettingsButton"})
      EXPECT_TRUE(game.CanTap(entry));
    // The kill gives no chance to save, so the exit must already have been stored when it
    // happened.
    game.Kill();
    EXPECT_FALSE(game.See("退出教程"));
  }
}

TEST(TutorialSteps, CanBeLeftAfterRandomInputAtAnyStep) {
  for (const TutorialStepId step : GuidedSteps) {
    SCOPED_TRACE(int(step));
    TutorialRig game;
    ASSERT_TRUE(game.FollowTo(step));
    // The step is the seed, so each row has its own input and a failure can be repeated.
    Random::Seed(uint64_t(step));
    // Otherwise the monkey leaves within its first few taps.
    const Ref<Button> exit = game.ObjectOf("#ExitTutorialButton").Get<Button>();
    exit->SetInteractable(false);
    std::string reason;
    Monkey monkey(game.GetStage(), {});  // it never kills the game in so few steps
    ASSERT_TRUE(monkey.Play(80, reason)) << reason;
    // The button has to work again before the test uses it to leave.
    exit->SetInteractable(true);
    game.Hold(1);
    // Random input may itself have finished the guided steps, and then there is nothing left to
    // check.
    if (Tutorial().IsTutorialCompleted() || Tutorial().CurrentStep() == TutorialMapFreeExplore) continue;
    game.Tap("退出教程");
    EXPECT_TRUE(Tutorial().IsTutorialCompleted());
  }
}

TEST_F(TutorialTest, RandomInputOnItsMapFindsNoDeadEnd) {
  ASSERT_TRUE(FollowTo(TutorialMapFreeExplore));
  std::string reason;
  EXPECT_TRUE(Monkey(GetStage(), {}).Play(80, reason)) << reason;
}

TEST_F(TutorialTest, OnlyTheEntryOfTheStepIsOpen) {
  const std::pair<TutorialStepId, std::string> cases[] = {{RecruitCharacter, "#RecruitButton"},
                                                          {OpenCharacterPanel, "#TeamButton"},
                                                          {OpenExplorePanel, "#MapsButton"}};
  for (const auto& [step, open] : cases) {
    ASSERT_TRUE(FollowTo(step));
    // The inventory button belongs to none of the cases, so it must be closed at all three steps.
    for (const char* entry : {"#RecruitButton", "#TeamButton", "#MapsButton", "#InventoryButton"})
      EXPECT_EQ(bool(CanTap(entry)), entry == open) << entry << " at step " << int(step);
  }
}

TEST_F(TutorialTest, ClosingTheForgeEarlyBringsTheSameStoneBack) {
  ASSERT_TRUE(FollowTo(ForgeWeapon));
  Tap("#EquipUpgradePanel/CloseButton");
  Hold(1);
  EXPECT_TRUE(TutorialItems::IsInBag("St_015"));
  EXPECT_EQ(Owned("St_015"), 1);
  EXPECT_FALSE(CanTap("#CharacterAttributePanel/Content/CloseButton"));
  // The step after forging is reached only if the returned stone can be used in the reopened
  // forge.
  EXPECT_TRUE(FollowTo(CloseForgePanel));
}

TEST_F(TutorialTest, TheForgeItemsCannotBeSoldWhileTheyWouldBeReplaced) {
  ASSERT_TRUE(FollowTo(OpenWeaponDesc));
  const int64_t gold = ResourceService::Require().Get(ResourceType::Gold);
  for (const char* item : {"#Item_St_015", "#Item_Weap_005"}) {
    // Both items are tried, and the unchanged gold below shows that neither refusal paid anything.
    Tap(item);
    Tap("#ItemDescPanel/SellButton");
    WaitFor("暂时不能出售", 1);
    Tap("#ItemDescPanel/CloseButton");
  }
  EXPECT_EQ(ResourceService::Require().Get(ResourceType::Gold), gold);
  // After the exit the weapon isn't needed any more, and the same sale must go through.
  Tap("退出教程");
  Tap("#Item_Weap_005");
  Tap("#ItemDescPanel/SellButton");
  EXPECT_EQ(Owned("Weap_005"), 0);
}

TEST_F(TutorialTest, ASaveWhileTheStoneIsConsumedNeedsNoSecondForging) {
  ASSERT_TRUE(FollowTo(ForgeWeapon));
  // A direct tap stops the test in the moment between two changes: the stone is gone, but the step
  // hasn't advanced. FollowTo would run past it. The two assertions below make sure that the save
  // really falls into this gap.
  driver.Tap(PointOf("#HighlightFrame"));
  ASSERT_EQ(Owned("St_015"), 0);
  ASSERT_EQ(Tutorial().CurrentStep(), ForgeWeapon);
  ASSERT_TRUE(SaveManager::Require().SaveCurrent());
  Kill();
  EXPECT_TRUE(FollowTo(TutorialMapFreeExplore));
  // A game that forgot the finished forging would have to grant another stone to get here.
  EXPECT_EQ(Owned("St_015"), 0);
}

TEST_F(TutorialTest, ForgingIsSkippedWithoutItsFee) {
  ASSERT_TRUE(FollowTo(OpenWeaponDesc));
  // With no gold the fee can't be paid, so the way to the map must not depend on the forging.
  ResourceService::Require().Set(ResourceType::Gold, 0);
  EXPECT_TRUE(FollowTo(TutorialMapFreeExplore));
}

TEST_F(TutorialTest, LostItemsAreReplacedButAWornWeaponIsNot) {
  ASSERT_TRUE(FollowTo(OpenWeaponDesc));
  // Takes both forge items away at once. One second later exactly one of each must be back.
  Inventory().ClearBagInventory();
  Hold(1);
  EXPECT_EQ(Owned("Weap_005"), 1);
  EXPECT_EQ(Owned("St_015"), 1);
  const Vec2 weapon = PointOf("#Item_Weap_005");
  driver.DoubleTap(weapon);
  Hold(1);
  EXPECT_TRUE(See("点击已穿戴的武器"));
  // Wearing the weapon removes it from the count just like losing it, but this time no replacement
  // may come.
  EXPECT_EQ(Owned("Weap_005"), 0);
  EXPECT_TRUE(FollowTo(TutorialMapFreeExplore));
}

TEST_F(TutorialTest, AFullBagReleasesTheSheetUntilThereIsSpace) {
  ASSERT_TRUE(FollowTo(OpenCharacterPanel));
  const ItemData* filler = Inventory().FindItemById("Cons_001");
  // Stores fillers until the bag refuses one, which leaves no place for the tutorial items.
  while (Inventory().TryStoreInBag(Inventory().catalogue.CreateRuntimeFromDefinition(filler, false, false))) {
  }
  // The refused item is logged as an error, which would fail the rig if it weren't captured.
  Log::Capture log;
  ASSERT_TRUE(FollowTo(OpenWeaponDesc));
  EXPECT_TRUE(log.Contains("Failed to store tutorial item in bag: Weap_005"));
  // The player needs a way out of the sheet to make space, so its close button is open here,
  // unlike during the forging.
  EXPECT_TRUE(CanTap("#CharacterAttributePanel/Content/CloseButton"));
  Inventory().ClearBagInventory();
  EXPECT_TRUE(FollowTo(ForgeWeapon));
}

TEST_F(TutorialTest, ASaveWithAHeroButNoStepSkipsTheTutorial) {
  ASSERT_TRUE(FollowTo(OpenCharacterPanel));
  // The hero has already been recruited at this point, which tells this save from that of a new
  // player.
  LoadStep(0);
  EXPECT_TRUE(Tutorial().IsTutorialCompleted());
  EXPECT_FALSE(See("#TutorialOverlayPanel"));
  EXPECT_TRUE(CanTap("#InventoryButton"));
}

TEST_F(TutorialTest, AReservedStepLeadsToTheMapAndLeavingItCompletes) {
  ASSERT_TRUE(FollowTo(OpenCharacterPanel));
  LoadStep(int(ResolveRevealEvent));
  // The loaded step is kept as it is and not replaced on loading; only following it leads to the
  // map.
  EXPECT_EQ(Tutorial().CurrentStep(), ResolveRevealEvent);
  ASSERT_TRUE(FollowTo(TutorialMapFreeExplore));
  BattleModeController::Require().ExitToMainMenu();
  WaitFor("教程已结束", 1);
  // Starting again without notice shows that the completion was saved when the map was left.
  Kill();
  EXPECT_TRUE(Tutorial().IsTutorialCompleted());
}

TEST_F(TutorialTest, AToastAppearsBelowTheHintOnTheMap) {
  ASSERT_TRUE(FollowTo(TutorialMapFreeExplore));
  NotificationPanel::Push("地图");
  Hold(0.5f);
  // Screen y grows upwards, so the top of the toast may at most touch the bottom of the hint box.
  EXPECT_LE(RectOf(ObjectOf("#Toast")).ScreenRect().Max().y,
            RectOf(ObjectOf("#TutorialMapHintPanel/Box")).ScreenRect().min.y);
}

TEST_F(TutorialTest, TheOverlayOutlastsALostTargetOnlyBriefly) {
  Tap("退出教程");
  auto& overlay = *FindPanel<TutorialOverlayPanel>();
  SceneObject& target = ObjectOf("#SettingsButton");
  overlay.ShowTarget(RectOf(target), "关闭招募面板，继续教程。");
  const Rect tip = RectOf(ObjectOf("#Tip")).ScreenRect();
  // The tip has moved below the target, and it must also stay within the right edge of the
  // overlay.
  EXPECT_LT(tip.Max().y, RectOf(target).ScreenRect().min.y) << "no space above";
  EXPECT_LE(tip.Max().x, overlay.Rectangle().ScreenRect().Max().x);
  // The two short absences add up to 0.3 seconds, so the overlay survives them only if the count
  // starts again whenever the target returns. A single absence of 0.3 ends it, and the target's
  // return doesn't bring it back.
  for (const float absence : {0.15f, 0.15f, 0.3f}) {
    target.SetActive(false);
    Hold(absence);
    target.SetActive(true);
    Frame();
    EXPECT_EQ(overlay.IsOverlayVisible(), absence < 0.2f);
  }
}

}  // namespace
