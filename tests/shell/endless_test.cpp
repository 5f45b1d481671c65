/*
 * Plays endless runs from the entry fee to the end of the run, tapping the real screens and
 * reading results from the game's managers. Enter fields a squad and opens a run directly,
 * StartBattle goes through the route panel, and EndBattle forces an outcome so that a fight
 * needn't play out. Lose and WinFloor are built on these, so they need an open run with the route
 * panel in front. The tests follow what passes from floor to floor: health, battles left, defeat
 * chances, party, bag and saves. Kill restarts the game in mid-test, so what is read after it must
 * have been saved.
 */
#include <algorithm>

#include "battle/battle_manager.h"
#include "characters/player_manager.h"
#include "driver/battle_steps.h"
#include "kit/ui_manager.h"
#include "map/map_controller.h"
#include "map_screens/endless/endless_mode_panel.h"
#include "shell/modes/battle_mode_controller.h"
#include "support/ad_test.h"

namespace {

// The ASSERT macros in these helpers return only from the helper. The test that called it goes on,
// so one failed step can bring further failures after it.
struct EndlessTest : AdTest {
  static BattleModeController& Modes() { return BattleModeController::Require(); }
  static MapController& Map() { return *Modes().mapController; }
  // Looks the character up afresh on each call, so it also serves after Kill. The result is
  // dereferenced unchecked, so the id must belong to a character the player has.
  static CharacterRuntime& Hero(const char* id) {
    return *PlayerManager::Require().GetRuntimeByCharacterId(id);
  }
  static void FieldNoLonger(const char* id) {
    PlayerManager& players = PlayerManager::Require();
    players.TryRemoveFromActiveParty(players.GetRuntimeByCharacterId(id));
  }
  // Needs an open run: Current() is empty once the run has been left.
  static int BattlesLeft(const char* id) { return IEndlessFighters::Current()->EndlessRemainingBattles(id); }
  // Takes as enemy each unit whose character id the player doesn't own, so it would miss an enemy
  // that shares an id with an owned hero. The returned list is separate from units.all, which lets
  // a test compare it with the enemies of a later battle.
  static CharacterList Enemies() {
    CharacterList enemies;
    for (const BattleUnitPtr& unit : BattleManager::Require().units.all)
      if (!PlayerManager::Require().IsOwnedCharacter(unit->character->CharacterId()))
        enemies.push_back(unit->character);
    return enemies;
  }

  // Skips the button and the fee by calling EnterEndlessMode itself, so a test may begin on a
  // floor such as 3 that the entry screen might not offer.
  void Enter(const std::vector<std::string>& heroIds, int floor = 1) {
    std::string reason;
    ASSERT_TRUE(BattleSteps::Squad(heroIds, reason)) << reason;
    Gift("Phase", 2);
    Gift("Might", 100);
    ASSERT_TRUE(Modes().EnterEndlessMode(floor));
  }
  void StartBattle() {
    Tap("#EndlessModePanel/ChallengeButton");
    Tap("战斗");
    // Gives up after 1000 frames without a failure of its own. A battle that didn't start shows up
    // in the caller's next step, such as the assertion in EndBattle.
    for (int frames = 0; frames < 1000 && !BattleManager::Require().IsBattleRunning(); ++frames) Frame();
  }
  static void EndBattle(BattleOutcome outcome) {
    ASSERT_TRUE(BattleManager::Require().DebugForceEndBattle(outcome));
  }
  void Lose() {
    StartBattle();
    EndBattle(BattleOutcome::EnemyWin);
  }
  void WinFloor() {
    StartBattle();
    EndBattle(BattleOutcome::PlayerWin);
    Tap("关闭");
    LeaveChest();
  }
  // Leaves the chest unopened, which takes two taps: the first only warns that the chest will be
  // given up, the second confirms. After an opened chest a single tap is enough.
  void LeaveChest() {
    Tap("下一层");
    Tap("下一层");
  }
};

// The floors expected here are one more than a multiple of five. With a best of 35 the highest is
// 21; a last start of 13 comes down to 11, while 30 is held at 21. A last start of 0 selects the
// highest.
TEST_F(EndlessTest, StartFloorsStayBelowTheBestFloor) {
  const struct {
    int best, last, highest, initial;
  } cases[] = {{0, 0, 1, 1},    {19, 0, 1, 1},    {20, 0, 6, 6},
               {35, 0, 21, 21}, {35, 13, 21, 11}, {35, 30, 21, 21}};
  for (const auto& row : cases) {
    const auto floors = Modes().endlessEntry.StartFloors(row.best, row.last);
    EXPECT_EQ(floors.maximumFloor, row.highest) << row.best;
    EXPECT_EQ(floors.initialFloor, row.initial) << row.best << " " << row.last;
  }
}

// Goes through the three ways a payment can end: too little gold, a run that fails to open and is
// refunded, and a run that opens.
TEST_F(EndlessTest, TheFeeIsSpentOnlyOnARunThatOpens) {
  const auto pay = [this] {
    Tap("#EndlessModeButton");
    Tap("支付 5000 金币");
  };
  Gift("Phase", 2);
  Gift("BestFloor", 20);
  // Spends whatever gold there is, so that the first payment must be refused.
  ResourceService::Require().TrySpend(ResourceType::Gold, Gold(), "Test");
  pay();
  WaitFor("金币不足，需要 5000 金币。");

  Gift("Gold", 5000);
  // Without enemies the run can't be built, so the entry fails after the fee was taken. This
  // changes only the running game; the payment after Kill opens a run again.
  Map().settings.endlessMode.enemyPool.clear();
  pay();
  WaitFor("已退还 5000 金币");
  EXPECT_FALSE(Modes().IsEndlessMode());
  Hold(1);
  Kill();
  // Read after the restart, so the refund has to be in the save and not just on the screen.
  EXPECT_EQ(Gold(), 5000);

  int saves = 0;
  // Counts completed saves: opening the run makes one, and the jump of 31 floors makes one more
  // rather than one for each floor.
  Subscription counting = SaveManager::Require().SaveCompleted.Subscribe([&] { ++saves; });
  pay();
  Hold(1);
  EXPECT_EQ(saves, 1);
  EXPECT_EQ(Map().CurrentEndlessFloor(), 6);
  EXPECT_TRUE(Modes().DebugAdvanceEndlessFloors(31));
  Hold(1);
  EXPECT_EQ(saves, 2);
  // Ends the subscription before the game it belongs to is shut down.
  counting = {};
  Kill();
  EXPECT_EQ(Gold(), 0);
  // The run began on floor 6 and advanced 31 floors, which gives 37. The start floor is remembered
  // separately and stays 6.
  EXPECT_EQ(SaveManager::Require().BestEndlessReachedFloor(), 37);
  EXPECT_EQ(SaveManager::Require().LastEndlessStartFloor(), 6);
}

TEST_F(EndlessTest, ALostBattleLeavesTheSurvivorsAsTheyWere) {
  Enter({"P_001"}, 6);
  StartBattle();
  EXPECT_FALSE(See("逃跑"));
  const CharacterList first = Enemies();
  ASSERT_EQ(first.size(), 4u);
  // One enemy is dead and one wounded when the battle is lost. The next battle must field three of
  // the four, with the wounded one now first and still at 77.
  first[0]->Stats().currentHealth = 0;
  first[1]->Stats().currentHealth = 77;
  EndBattle(BattleOutcome::EnemyWin);
  WaitFor("剩余机会：2 次");
  Tap("继续挑战");
  WaitFor("剩余机会：2");

  StartBattle();
  const CharacterList second = Enemies();
  ASSERT_EQ(second.size(), 3u);
  EXPECT_EQ(second[0]->CharacterId(), first[1]->CharacterId());
  EXPECT_FLOAT_EQ(second[0]->Stats().currentHealth, 77);
}

TEST_F(EndlessTest, AFloorWhereBothSidesFallIsWon) {
  Enter({"P_001"}, 6);
  StartBattle();
  // Loops over a copy of the list, so a change to units.all caused by the damage can't upset the
  // iteration. True damage of 1e9 brings down both sides, and the battle then ends by itself
  // instead of through EndBattle.
  for (const BattleUnitPtr& unit : BattleUnitList(BattleManager::Require().units.all))
    unit->character->ReceiveDamage({.baseDamage = 1e9f, .type = DamageType::True});
  WaitFor("关闭");
  EXPECT_FALSE(See("继续挑战"));
}

// The retry starts with no survivor from the lost battle. It must still open and be winnable, and
// so lead from floor 6 to 7.
TEST_F(EndlessTest, AFloorLostAfterItsWholeSquadDiedCanStillBeWon) {
  Enter({"P_001"}, 6);
  StartBattle();
  for (const CharacterPtr& enemy : Enemies()) enemy->Stats().currentHealth = 0;
  EndBattle(BattleOutcome::EnemyWin);
  Tap("继续挑战");
  WinFloor();
  EXPECT_EQ(Map().CurrentEndlessFloor(), 7);
}

TEST_F(EndlessTest, TheThirdDefeatOffersOneReviveAndThenEndsTheRunWithTheBag) {
  Enter({"P_001"}, 3);
  InventoryManager& inventory = InventoryManager::Require();
  // Uses up the three chances, tapping on after the first two defeats only. It stops on the third
  // result, where the caller chooses between the ad and the main menu.
  const auto loseThreeTimes = [this] {
    for (int defeats = 1; defeats <= 3; ++defeats) {
      Lose();
      WaitFor("本次达到深渊 3 层，历史最高达到 3 层。");
      // A run doesn't offer to keep the bag for an ad, because the bag comes home anyway, as the
      // end of this test shows.
      EXPECT_FALSE(See("保留背包"));
      if (defeats < 3) Tap("继续挑战");
    }
    WaitFor("无尽挑战失败");
  };
  loseThreeTimes();
  Tap("观看广告复活");
  WaitFor("剩余机会：3");
  // The revive refills the hero's battles as well as the defeat chances. Without that, three
  // defeats would have left the hero exhausted.
  EXPECT_EQ(BattlesLeft("P_001"), 3);

  // After the ad, which saves too.
  ASSERT_TRUE(inventory.TryStoreInBag(inventory.catalogue.CreateRuntimeForDrop(&ItemOf("St_015"))));
  loseThreeTimes();
  EXPECT_FALSE(See("观看广告复活"));
  Tap("返回主界面");
  WaitFor("#MainMenuPanel");
  // Nothing here asks for a save, so the item is found after the restart only if ending the run
  // saved it.
  Kill();
  EXPECT_EQ(Owned("St_015"), 1);
}

TEST_F(EndlessTest, OnlyAWatchedAdRevivesAndTheDownedThenRejoinTheParty) {
  const auto party = [] { return PlayerManager::Require().GetActivePartyCharacters(); };
  const auto loseWithEveryoneDown = [&] {
    StartBattle();
    for (const CharacterPtr& member : party()) member->Stats().currentHealth = 0;
    EndBattle(BattleOutcome::EnemyWin);
  };
  Enter({"P_001", "P_004", "P_005"});
  // Kept to compare with the party after the revive. The lists are compared in order, so the
  // members must also return to their old places.
  const CharacterList atEntry = party();
  for (int defeats = 0; defeats < 2; ++defeats) {
    Lose();
    Tap("继续挑战");
  }
  loseWithEveryoneDown();
  // The downed leave the party, but one stays in it even though it is down too.
  EXPECT_EQ(party().size(), 1u);

  // A failed ad must change nothing: no chances, no healing, and both ways on still open. The next
  // pass relies on this when it taps the same ad button again.
  for (const auto& [script, toast] : UnwatchedAds("未获得奖励")) {
    Script() = script;
    Tap("观看广告复活");
    WaitFor(toast);
    EXPECT_EQ(Modes().endless.EndlessRemainingDefeatChances(), 0) << toast;
    EXPECT_EQ(Hero("P_001").Stats().currentHealth, 0) << toast;
    EXPECT_TRUE(CanTap("返回主界面")) << toast;
  }
  Script() = {.outcome = Outcome::Watch};
  Tap("观看广告复活");
  WaitFor("剩余机会：3");
  EXPECT_EQ(party(), atEntry);
}

// Two won floors and the lost battle make three battles for all four heroes, and there is nobody
// to replace them. Continuing must bring them back at 30 percent of their maximum health and let
// them fight a fourth time.
TEST_F(EndlessTest, ChancesLeftCanBeUsedWithoutAReserve) {
  const std::vector<std::string> ids = {"P_001", "P_002", "P_004", "P_005"};
  Enter(ids);
  WinFloor();
  WinFloor();
  StartBattle();
  for (const std::string& id : ids) Hero(id.c_str()).Stats().currentHealth = 0;
  EndBattle(BattleOutcome::EnemyWin);
  WaitFor("剩余机会：2 次");
  Tap("继续挑战");
  for (const std::string& id : ids) {
    const CharacterStats& stats = Hero(id.c_str()).Stats();
    EXPECT_FLOAT_EQ(stats.currentHealth, 0.3f * stats.maxHealth.GetValue()) << id;
  }
  StartBattle();
  // The units that aren't enemies are the player's, so this counts the heroes on the field.
  EXPECT_EQ(BattleManager::Require().units.all.size() - Enemies().size(), 4u);
}

TEST_F(EndlessTest, ARosterThatCannotRotateRestsBeforeItsFourthBattle) {
  Enter({"P_001", "P_004"});
  for (int floor = 1; floor <= 3; ++floor) WinFloor();
  EXPECT_EQ(BattlesLeft("P_001"), 0);
  // Tapped directly instead of through StartBattle, because the message about resting has to be
  // seen before the battle begins.
  Tap("#EndlessModePanel/ChallengeButton");
  WaitFor("全队疲惫，没有替补，已就地休整。");
  Hold(1);
  EXPECT_TRUE(CanTap("战斗"));
}

TEST_F(EndlessTest, ASaveDuringARunHoldsThePartyAsTheRunsEndWillLeaveIt) {
  Enter({"P_001", "P_002", "P_004", "P_005"});
  Gift("Level", 40);  // a new level would heal
  const std::vector<std::string> atEntry = PlayerManager::Require().ActivePartyCharacterIds();
  StartBattle();
  Hero("P_002").TakeDamage(1e6f);
  // Low health and mana make two later checks possible: the next floor doesn't heal, while the
  // save holds full values.
  Hero("P_004").Stats().currentHealth = 1;
  Hero("P_004").Stats().currentMana = 1;
  EndBattle(BattleOutcome::PlayerWin);
  Tap("关闭");
  LeaveChest();
  EXPECT_EQ(PlayerManager::Require().ActivePartyCharacterIds().size(), 3u);
  EXPECT_EQ(Hero("P_004").Stats().currentHealth, 1);

  FieldNoLonger("P_005");  // as when moved to the bench
  Hold(1);                 // the new best floor is saved
  InventoryManager& inventory = InventoryManager::Require();
  // Stored after the save for the new best floor, so finding it after Kill proves that the pause
  // made a save of its own.
  ASSERT_TRUE(inventory.TryStoreInBag(inventory.catalogue.CreateRuntimeForDrop(&ItemOf("St_015"))));
  App::Paused.Raise(true);
  Kill();
  EXPECT_EQ(Owned("St_015"), 1);
  EXPECT_EQ(SaveManager::Require().BestEndlessReachedFloor(), 2);
  // The running party had lost P_002 and P_005 by now. The save must hold the squad from the start
  // of the run all the same.
  EXPECT_EQ(PlayerManager::Require().ActivePartyCharacterIds(), atEntry);
  for (const std::string& id : atEntry) {
    const CharacterStats& stats = Hero(id.c_str()).Stats();
    EXPECT_FLOAT_EQ(stats.currentHealth, stats.maxHealth.GetValue()) << id;
    EXPECT_FLOAT_EQ(stats.currentMana, stats.maxMana.GetValue()) << id;
  }
}

TEST_F(EndlessTest, ARunLeavesTheLineupAsItWas) {
  // Writes party order, roster order and formation into one string, so a failed comparison shows
  // at a glance which of them changed.
  const auto lineup = [] {
    const Lineup now = PlayerManager::Require().CurrentLineup();
    std::string text = Join(now.partyIds, " ") + " of";
    for (const CharacterPtr& character : now.roster) text += " " + character->CharacterId();
    for (const BattleFormationEntry& entry : now.formation.PlayerEntries())
      text += fmt::format(", {} on {}{}", entry.characterId, entry.gridPosition.x, entry.gridPosition.y);
    return text;
  };
  const std::function<void()> endings[] = {[] { Modes().ExitToMainMenu(); },
                                           [this] {
                                             for (int defeats = 1; defeats <= 3; ++defeats) {
                                               Lose();
                                               Tap(defeats < 3 ? "继续挑战" : "返回主界面");
                                             }
                                           },
                                           [this] {
                                             Hold(1);  // the new best floor is saved
                                             Kill();
                                           }};
  // Enters once only to set up the eight heroes, then leaves. The formation is saved outside a
  // run, so it belongs to the lineup that has to come back.
  Enter({"P_001", "P_002", "P_003", "P_004", "P_005", "P_006", "P_007", "P_008"});
  Modes().ExitToMainMenu();
  BattleFormationLayout formation;
  formation.SetPlayerPosition("P_002", {0, 2});
  formation.SetPlayerPosition("P_001", {0, 3});
  PlayerManager::Require().SetSavedPlayerFormation(formation);
  const std::string before = lineup();

  for (size_t ending = 0; ending < std::size(endings); ++ending) {
    // The runs start on floors 1, 6 and 11 and win four floors each, so each gets beyond the best
    // floor before it. The last ending depends on the save this causes.
    ASSERT_TRUE(Modes().EnterEndlessMode(1 + 5 * int(ending)));
    // Four floors are one more than a hero can fight in a row, so the party is bound to rotate
    // during the run.
    for (int floor = 0; floor < 4; ++floor) WinFloor();
    PlayerManager& players = PlayerManager::Require();
    // Adds a change by hand to the automatic ones. Index 3 needs at least four reserves, hence the
    // large squad.
    players.TrySwapActivePartyMember(players.GetActivePartyCharacters()[0],
                                     players.GetReserveCharacters()[3]);
    EXPECT_FALSE(players.IsInActiveParty(players.GetRuntimeByCharacterId("P_001")));
    endings[ending]();
    EXPECT_EQ(lineup(), before) << ending;
  }
}

TEST_F(EndlessTest, ReservesReplaceTheDownedAndTheExhausted) {
  // The first four form the party and P_002 is the reserve, which lets a single hero show both
  // recovery on the bench and replacement of the exhausted.
  Enter({"P_001", "P_004", "P_005", "P_006", "P_002"});
  PlayerManager& players = PlayerManager::Require();
  const auto isInParty = [&](const char* id) {
    return players.IsInActiveParty(players.GetRuntimeByCharacterId(id));
  };
  Hero("P_002").Stats().currentHealth = 0;
  WinFloor();
  EXPECT_FLOAT_EQ(Hero("P_002").Stats().currentHealth, 0.3f * Hero("P_002").Stats().maxHealth.GetValue());
  WinFloor();
  WinFloor();
  EXPECT_TRUE(isInParty("P_002"));
  EXPECT_FALSE(isInParty("P_001"));
  // One reserve can relieve only one of four exhausted heroes, so P_004 stays in the party with no
  // battles left.
  EXPECT_EQ(BattlesLeft("P_004"), 0);

  const std::string encounterId = Map().TryGetCurrentEndlessEncounter()->encounterId;
  Tap("#EndlessModePanel/ChallengeButton");
  Hold(1);
  EXPECT_FALSE(CanTap("战斗"));
  BattleFormationLayout formation;
  formation.SetPlayerPosition("P_004", {0, 0});
  // Goes around the disabled button, since the start of a battle must itself refuse an exhausted
  // hero.
  Modes().encounters.StartBattleFromEncounter(encounterId, &formation);
  WaitFor("有队员已无法连续战斗，请更换上场角色");

  // Sitting out one battle is a full rest.
  for (const char* id : {"P_004", "P_005", "P_006"}) FieldNoLonger(id);
  formation.Clear();
  formation.SetPlayerPosition("P_002", {0, 0});
  Modes().encounters.StartBattleFromEncounter(encounterId, &formation);
  Hold(4);
  Hero("P_002").Stats().currentHealth = 0;
  EndBattle(BattleOutcome::EnemyWin);
  EXPECT_EQ(BattlesLeft("P_004"), 3);
  // P_002 sat out the first three floors, so this defeat is its first battle: 3 less 1 leaves 2.
  EXPECT_EQ(BattlesLeft("P_002"), 2);
  EXPECT_FALSE(isInParty("P_002"));
}

TEST_F(EndlessTest, LeavingHealsOnceAndLeavesNothingOfTheRun) {
  Enter({"P_001"});
  EXPECT_EQ(Map().TryGetActionRule(Map().CurrentMapId())->name, "Rule_Endless");
  CharacterStats& stats = Hero("P_001").Stats();
  stats.currentHealth = 1;
  Tap("#EndlessModePanel/CloseButton");
  // The first tap only warns about the remaining chances; the second leaves.
  Tap("#EndlessModePanel/CloseButton");
  WaitFor("#MainMenuPanel");
  EXPECT_FLOAT_EQ(stats.currentHealth, stats.maxHealth.GetValue());
  EXPECT_FALSE(IEndlessFighters::Current());

  // Wounded again outside the run. Neither a second exit nor a visit to an ordinary map may repeat
  // the healing.
  stats.currentHealth = 1;
  Modes().ExitToMainMenu();
  Modes().EnterMap("park");
  EXPECT_FALSE(Modes().IsEndlessMode());
  EXPECT_EQ(Map().run.rule->name, "Rule_Park");
  Modes().ExitToMainMenu();
  EXPECT_FLOAT_EQ(stats.currentHealth, 1);
}

TEST_F(EndlessTest, AnUnopenedChestAndChancesLeftAreGivenUpOnlyByASecondTap) {
  const char *close = "#EndlessModePanel/CloseButton", *next = "#NextFloorButton";
  Enter({"P_001"});
  Tap("队伍");
  Hold(1);
  // The point is taken once and tapped twice. The first tap closes the character panel and the
  // second reaches the route's close button, which must ask before it ends the run.
  const Vec2 cross = PointOf("#CharacterAttributePanel/Content/CloseButton");
  driver.Tap(cross);
  Hold(1);
  driver.Tap(cross);  // the route's own lies under it
  WaitFor("放弃剩余3次机会");
  StartBattle();
  EndBattle(BattleOutcome::PlayerWin);
  Tap("关闭");

  // Each is another command for the one before.
  for (int round = 0; round < 2; ++round) {
    Tap(close);
    WaitFor("放弃宝箱和剩余3次机会");
    Tap(next);
    WaitFor("再次点击下一层，将放弃未打开的宝箱");
  }
  EXPECT_EQ(Map().CurrentEndlessFloor(), 1);
  Tap(next);
  EXPECT_EQ(Map().CurrentEndlessFloor(), 2);
  EXPECT_TRUE(Modes().IsInEndlessMode());
}

TEST_F(EndlessTest, TheRouteScrollsSmoothlyToTheNextFloor) {
  // Finds the view by floor number on each call, so it doesn't matter if another view comes to
  // show that floor. The lambda returns a value, which rules out ASSERT, so a missing view adds a
  // failure and yields 0.
  const auto heightOf = [](int floor) {
    for (const auto& view : FindPanel<EndlessModePanel>()->Object().FindAllInChildren<EndlessFloorNodeView>())
      if (view->Floor() == floor) return RectOf(view->Object()).Position().y;
    ADD_FAILURE() << "no view of floor " << floor;
    return 0.0f;
  };
  Enter({"P_001"}, 11);
  StartBattle();
  EndBattle(BattleOutcome::PlayerWin);
  Tap("关闭");
  Hold(1);
  // Floor 11 is current and at rest, so its height is where floor 12 has to arrive.
  const float middle = heightOf(11), start = heightOf(12);

  ASSERT_TRUE(Modes().endless.AdvancePendingEndlessFloor());
  for (int frames = 0; frames < 60; ++frames) {
    const float before = heightOf(12);
    Frame();
    EXPECT_GE(heightOf(12), before);
    // No frame may cover a quarter of the way or more, which tells a scroll from a jump. The check
    // before it forbids moving back.
    EXPECT_LT(heightOf(12) - before, (middle - start) / 4);
  }
  EXPECT_NEAR(heightOf(12), middle, 0.01f);

  // A jump from floor 12 to 31 must begin at the given start floor, 30, and scroll only the last
  // step.
  UIManager::Require().Open<EndlessModePanel>(
      EndlessModePanelContext{.currentFloor = 31, .startFloor = 30, .animateToCurrentFloor = true});
  EXPECT_NEAR(heightOf(30), middle, 0.01f);
  Hold(1);
  EXPECT_NEAR(heightOf(31), middle, 0.01f);
}

TEST_F(EndlessTest, AChestGivesItsLootOnceAndTheNextFloorHasItsOwn) {
  // Exactly one item per chest keeps the checks on entries[0] complete.
  Map().settings.endlessMode.firstRewardCountRange = {1, 1};
  Enter({"P_001"});
  for (int floor = 1; floor <= 2; ++floor) {
    StartBattle();
    EndBattle(BattleOutcome::PlayerWin);
    Tap("关闭");
    Tap("#RewardButton");
    Hold(8);
    // On the second floor this must be a new record. If the first floor's were still found here,
    // its item would already be picked and the owned count below wouldn't rise.
    const auto record = Map().run.searchLootByActionKey.begin()->second;
    ASSERT_EQ(record->entries.size(), 1u);
    const char* itemId = record->entries[0].itemRuntime->Data()->itemID.c_str();
    const int owned = Owned(itemId);
    Tap("#PickupAllButton");
    Tap("#MapNodeSearchLootPanel/Content/CloseButton");
    EXPECT_GT(Owned(itemId), owned);

    Tap("#RewardButton");
    Hold(1);
    // Opening the chest again must show the same record with its item marked as picked, not roll
    // new loot.
    EXPECT_EQ(Map().run.searchLootByActionKey.begin()->second, record);
    EXPECT_TRUE(record->entries[0].picked);
    Tap("#MapNodeSearchLootPanel/Content/CloseButton");
    Tap("下一层");
  }
}

TEST_F(EndlessTest, TheSceneDoesNotGrowOverTwoHundredFloors) {
  Enter({"P_001"}, 10);
  // Counts interface objects under the panel and components under the map root, so a leak on
  // either side shows.
  const auto countObjects = [] {
    return FindPanel<EndlessModePanel>()
               ->Object()
               .FindAllInChildren<RectTransform>(SceneObject::Which::All)
               .size() +
           Modes().mapRoot->FindAllInChildren<Component>(SceneObject::Which::All).size();
  };
  // The count starts after one full change of floor, once the objects that a win and a scroll need
  // have been made.
  WinFloor();
  Hold(1);
  const size_t before = countObjects();
  while (Map().CurrentEndlessFloor() < 210) {
    ASSERT_TRUE(Modes().DebugAdvanceEndlessFloors(1));
    Frame();
  }
  EXPECT_TRUE(See("第210层"));
  EXPECT_EQ(countObjects(), before);
  EXPECT_LE(FindPanel<EndlessModePanel>()->Object().FindAllInChildren<EndlessFloorNodeView>().size(), 14u);
  // Only the current floor's encounter may remain; about two hundred have been created by now.
  EXPECT_EQ(Map().run.encounterById.size(), 1u);
}

}  // namespace
