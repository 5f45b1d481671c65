/*
 * Plays visits to the map through the game's managers and its interface: returning mana, battles
 * that are won, lost or timed out, escapes from ambushes, and the ways home. MapVisit forms a
 * squad of two and enters the map in its constructor, so a test body starts there. Heroes are
 * looked up by index at each call, while enemies are injected at the node "start" and addressed by
 * their encounter id. The last test builds its own MapVisit for each way home, so that every case
 * begins with a new game.
 */
#include "battle/battle_manager.h"
#include "characters/player_manager.h"
#include "driver/battle_steps.h"
#include "economy/building_manager.h"
#include "economy/collection_buff_service.h"
#include "inventory/inventory_manager.h"
#include "map/quests/quest_trip.h"

namespace {

// Two heroes on a map without enemies.
struct MapVisit : QuestTrip {
  MapVisit() {
    std::string reason;
    // An ASSERT cannot be used in a constructor, so a refused squad is reported with its reason
    // and the setup goes on.
    EXPECT_TRUE(BattleSteps::Squad({"P_001", "P_005"}, reason)) << reason;
    Enter();
  }
  static CharacterRuntime& Hero(size_t index) {
    return *PlayerManager::Require().PlayerCharacterList().at(index);
  }
  static float HealthShare(size_t index) {
    return Hero(index).Stats().currentHealth / Hero(index).Stats().maxHealth.GetValue();
  }
  static float ManaShare(size_t index) {
    return Hero(index).Stats().currentMana / Hero(index).Stats().maxMana.GetValue();
  }
  // The first hero keeps a tenth of its health and the second is down. Neither has mana.
  static void Exhaust() {
    Hero(0).Stats().currentHealth = 0.1f * Hero(0).Stats().maxHealth.GetValue();
    Hero(1).Stats().currentHealth = Hero(0).Stats().currentMana = Hero(1).Stats().currentMana = 0;
    // Health was written straight into the stats, so the recovery state has to be brought up to
    // date by hand.
    Hero(1).RefreshRecoveryState();
  }

  std::string AddEnemy() {
    EXPECT_TRUE(map.TryInjectEncounterFromComposition("start", "Boss1_Park", ""));
    return EnemiesOn("start").back()->encounterId;
  }
  // Gives up after 1000 frames without a failure of its own. A test that depends on the battle has
  // to check IsBattleRunning afterwards.
  void WaitForBattle() {
    for (int frames = 0; frames < 1000 && !battle.IsBattleRunning(); ++frames) Frame();
  }

  BattleManager& battle = BattleManager::Require();
};

struct MapVisitTest : testing::Test, MapVisit {};

TEST_F(MapVisitTest, ManaReturnsEveryThreeSecondsToTheLivingAndOnlyOnTheMap) {
  Exhaust();
  // 6.5 seconds hold two ticks of three seconds, so the tenth expected below is a twentieth of the
  // maximum for each tick.
  Hold(6.5f);
  EXPECT_NEAR(ManaShare(0), 0.1f, 0.001f);
  EXPECT_EQ(ManaShare(1), 0);
  modes.ExitToMainMenu();
  Hold(6.5f);
  EXPECT_NEAR(ManaShare(0), 0.1f, 0.001f);
}

TEST_F(MapVisitTest, AWonBattleRestoresWhatTheCollectionGrants) {
  Gift("Level", 30);
  CollectionBuffService::Require().DebugCollectAll(
      InventoryManager::Require().catalogue.GetAllItemDefinitions());
  modes.encounters.StartBattleFromEncounter(AddEnemy(), nullptr);
  WaitForBattle();
  // Comes after the start of the battle and before its end, so whatever exceeds a tenth of health
  // and no mana was granted by the victory.
  Exhaust();
  ASSERT_TRUE(battle.DebugForceEndBattle(BattleOutcome::PlayerWin));
  EXPECT_GT(HealthShare(0), 0.11f);
  EXPECT_GT(ManaShare(0), 0);
}

TEST_F(MapVisitTest, AFailedEscapeFromAnAmbushStartsTheBattleAndHelpsTheNextAttempt) {
  battle.settings.baseEscapeChance = battle.settings.minEscapeChance = -1;  // only the failures count
  battle.settings.maxEscapeChance = 1;
  // Without a failure the chance is -1 and the escape must fail. One failure adds 3, and the sum
  // of 2 is capped at 1, so the next attempt must succeed.
  battle.settings.escapeFailChanceBonus = 3;
  const std::string enemy = AddEnemy();
  const auto escapeFromAmbush = [&] {
    map.OnEnemyAmbushTriggered.Raise(enemy);
    Tap("#MapEnemyPreviewPanel/EscapeButton");
  };
  escapeFromAmbush();
  WaitFor("逃跑失败");
  WaitForBattle();
  ASSERT_TRUE(battle.IsBattleRunning());
  modes.EndBattle();

  escapeFromAmbush();
  WaitFor("逃跑成功");
  Hold(1);
  EXPECT_TRUE(CanTap("搜索"));
  EXPECT_FALSE(map.IsNodeInputBlocked());
  escapeFromAmbush();  // the success reset the count
  WaitFor("#BattleHUDPanel");
}

TEST_F(MapVisitTest, APartyThatIsDownIsToldSoAndStaysOnTheMap) {
  for (size_t hero : {0u, 1u}) Hero(hero).Stats().currentHealth = 0;
  map.OnEnemyAmbushTriggered.Raise(AddEnemy());
  Tap("战斗");
  WaitFor("全队重伤，无法战斗。");
  EXPECT_TRUE(modes.IsInMapMode());
  Hold(1);
  EXPECT_FALSE(See("#MapEnemyPreviewPanel"));
  EXPECT_TRUE(CanTap("搜索"));
}

TEST_F(MapVisitTest, ADefeatByTheClockSaysSo) {
  // The limit applies to the next battle, so it has to be set before that battle starts.
  battle.SetNextBattleMaxDuration(1);
  modes.encounters.StartBattleFromEncounter(AddEnemy(), nullptr);
  WaitFor("战斗超时失败", 20);
}

TEST(MapVisitEnd, EveryWayHomeHealsOnceByTheBuildingsLevels) {
  const std::pair<const char*, void (*)(MapVisit&)> ways[] = {
      {"成功撤离",
       [](MapVisit& visit) {
         visit.Exhaust();
         visit.modes.returns.StartEvacuation("exit");
       }},
      {"超时失败",
       [](MapVisit& visit) {
         visit.Exhaust();
         visit.modes.returns.HandleMapTimeExpired();
       }},
      {"失败", [](MapVisit& visit) {
         visit.modes.encounters.StartBattleFromEncounter(visit.AddEnemy(), nullptr);
         visit.WaitForBattle();
         visit.battle.DebugForceEndBattle(BattleOutcome::Draw);  // counts as a defeat
         // Emptied only after the forced end. A heal given during that call would be wiped out
         // here, and the shares checked below would not be reached.
         visit.Exhaust();
       }}};
  for (const auto& [title, end] : ways) {
    SCOPED_TRACE(title);
    MapVisit visit;
    BuildingManager::Require().LoadRuntimeStates({{"B_006", 2, true}});  // the energy room stays at 0
    end(visit);
    visit.WaitFor(title);
    visit.Tap("确认");
    visit.WaitFor("#MainMenuPanel");
    // The heal adds half of the maximum: 0.1 + 0.5 = 0.6 for the first hero and 0 + 0.5 for the
    // second. A second heal would fill the second hero completely.
    EXPECT_NEAR(visit.HealthShare(0), 0.6f, 0.01f);
    EXPECT_NEAR(visit.HealthShare(1), 0.5f, 0.01f);
    EXPECT_EQ(visit.Hero(1).RecoveryState(), CharacterRecoveryState::Normal);
    for (size_t hero : {0u, 1u}) EXPECT_NEAR(visit.ManaShare(hero), 0.3f, 0.01f);
  }
}

}  // namespace
