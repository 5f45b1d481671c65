/*
 * Plays boss fights on the small quest map: the daily rematch with a quest boss already beaten,
 * and bosses that rules spawn by chance. The daily fixture saves its quest as BossDefeated, after
 * which entering the map puts the rematch on "lair"; wins and ads then change the level and the
 * attempts left. Rules, squads and levels are set before Enter, which places the encounters, and
 * victories are reported straight to the map controller without a battle.
 */
#include "map/quests/quest_trip.h"
#include "support/ad_test.h"

namespace {

struct DailyBossTest : QuestTest {
  DailyBossTest() {
    quest.questId = "quest_gyy2_boss001";
    quest.bossNodeId = "lair";
    quest.bossSquadId = "Boss1_Gyy2";
    // With both offset ranges at zero an enemy's level is exactly 5 plus the challenge level, for
    // instance 25 at level 20.
    rule.maxEnemyLevel = 5;
    rule.bossLevelOffsetRange = {0, 0};
    rule.eliteLevelOffsetRange = {0, 0};
    saves.SetMapQuestProgressState(quest.questId, State::BossDefeated);
  }
  void Win() {
    // The beaten encounter stays on the node after both calls, so a test can still build its loot
    // key from it.
    const std::string id = EnemiesOn("lair").back()->encounterId;
    map.MarkEncounterCleared(id);
    map.HandleBossEncounterVictory(id);
  }
  // Spends attempts until one is refused, so it works for the daily allowance and for a refill
  // alike.
  void UseUpAttempts() {
    std::string reason;
    while (saves.DailyBoss().TryConsumeDailyBossChallengeAttempt({}, reason)) continue;
  }
};

TEST_F(DailyBossTest, TheLevelStrengthensTheSquadAndFrom21ReplacesIt) {
  // The last column is how many enemies carry the revive trait: 4 in the quest's own squad, 0 when
  // "Boss1_Park" takes its place.
  const struct {
    int level;
    const char* highLevelSquad;
    size_t enemies;
  } cases[] = {{20, "Boss1_Park", 4}, {21, "Boss1_Park", 0}, {30, "", 4}};
  const auto* revive = map.settings.gyy2BossEncounterReviveTrait;
  ASSERT_NE(revive, nullptr);
  for (const auto& [level, highLevelSquad, ownEnemies] : cases) {
    SCOPED_TRACE(level);
    saves.DailyBoss().SetDailyBossChallengeLevel(level, 30, false);
    map.settings.dailyBossChallenge.highLevelSquadId = highLevelSquad;
    Enter();
    const MapNodeEncounterRuntime& challenge = *EnemiesOn("lair").at(0);
    EXPECT_EQ(challenge.buttonText, fmt::format("首领复战 Lv.{}", level));
    size_t reviving = 0;
    for (const MapEncounterEnemyRuntime& enemy : challenge.enemies) {
      EXPECT_EQ(enemy.level, 5 + level);
      EXPECT_FLOAT_EQ(enemy.maxHealthBonusPercent, enemy.characterId == "EB001_Gyy2" ? 0.14f : 0);
      reviving += size_t(std::ranges::count(enemy.bonusTraits, revive));
    }
    EXPECT_EQ(reviving, ownEnemies);
  }
}

TEST_F(DailyBossTest, WinsUseAttemptsAndARefillPlacesTheNextChallengeAtOnce) {
  for (int i = 0; i < 2; ++i) {
    Enter();
    // A refresh must not place a second challenge beside the one that Enter has placed.
    map.RefreshDailyBossChallengeEncounterState();
    ASSERT_EQ(EnemiesOn("lair").size(), 1u);
    Win();
    const SearchRecordPtr loot = Loot("lair", "encounterLoot:" + EnemiesOn("lair")[0]->encounterId);
    ASSERT_EQ(loot->entries.size(), 2u);
    EXPECT_NE(loot->entries[0].itemData, loot->entries[1].itemData);
    for (const auto& entry : loot->entries) EXPECT_EQ(entry.itemData->rarity, Rarity::Legendary);
  }
  Enter();
  EXPECT_TRUE(EnemiesOn("lair").empty());
  EXPECT_TRUE(map.run.known.revealedNodeIds.contains("lair"));
  // The refill places the challenge without another Enter. The two wins have raised the level to
  // 3.
  map.GrantDailyBossChallengeAdRefill();
  EXPECT_EQ(EnemiesOn("lair").at(0)->buttonText, "首领复战 Lv.3");

  saves.DailyBoss().SetDailyBossChallengeLevel(9, 30, false);
  map.DebugResetDailyBossChallengeEncounterState();
  ASSERT_EQ(map.run.encounterById.size(), 1u);
  EXPECT_EQ(EnemiesOn("lair").at(0)->buttonText, "首领复战 Lv.9");
}

TEST_F(DailyBossTest, TheLogSellsThreeRefillsADayAndOnlyForAWatchedAd) {
  Tap("任务");
  EXPECT_FALSE(See("观看广告"));
  UseUpAttempts();
  // An ad that isn't watched leaves the count at 0/3, so each round finds the same button.
  for (const auto& [script, toast] : AdRig::UnwatchedAds("未获得额外次数")) {
    AdRig::Script() = script;
    Tap("观看广告补充3次复战 (0/3)");
    WaitFor(toast);
    EXPECT_EQ(map.dailyBoss.GetDailyBossChallengeRemainingAttempts(), 0) << toast;
  }
  EXPECT_TRUE(See("可看广告补充"));

  AdRig::Script() = {.outcome = AdRig::Outcome::Watch};
  for (int i = 0; i < 3; ++i) {
    Tap(fmt::format("观看广告补充3次复战 ({}/3)", i));
    WaitFor("今日剩余3次");
    UseUpAttempts();
  }
  EXPECT_TRUE(See("今日复战完毕"));
  EXPECT_FALSE(See("观看广告"));
}

TEST_F(QuestTest, RandomBossesSpawnByChanceOncePerSquadAndLeaveOneAllowedVehicle) {
  MapRandomBossEncounterRule goose{.nodeId = "lair",
                                   .squadId = "Boss1_Park",
                                   .spawnChance = 1,
                                   .grantCataclysmVehicleReward = true,
                                   .vehicleRewardCataclysmTypes = {CataclysmType::Radiation},
                                   .vehicleRewardLevel = 5};
  // On "lair" the repeated rule gives one boss and the other squad a second. The first squad still
  // spawns on "b" as well, so a repeat is judged by node and squad together. On "a" a chance of 0
  // and a disabled rule place nothing.
  rule.randomBossEncounterRules = {
      goose,
      goose,
      {.nodeId = "lair", .squadId = "Boss1_Gyy1", .spawnChance = 1},
      {.nodeId = "b", .squadId = "Boss1_Park", .spawnChance = 1, .revealNodeOnSpawn = false},
      {.nodeId = "a", .squadId = "Boss1_Park", .spawnChance = 0},
      {.enabled = false, .nodeId = "a", .squadId = "Boss1_Park", .spawnChance = 1}};
  Enter();
  ASSERT_EQ(EnemiesOn("lair").size(), 2u);
  EXPECT_TRUE(map.run.known.revealedNodeIds.contains("lair"));
  EXPECT_FALSE(map.run.known.revealedNodeIds.contains("b"));
  EXPECT_TRUE(map.IsQuestBossNode("b"));
  EXPECT_FALSE(map.IsQuestBossNode("a"));

  // Index 1 has no vehicle to give and index 0 is reported twice, yet one vehicle is claimed.
  for (size_t i : {1u, 0u, 0u}) map.HandleBossEncounterVictory(EnemiesOn("lair")[i]->encounterId);
  ASSERT_EQ(map.run.claimedBeastTrapVehicles.size(), 1u);
  const MapBeastTrapCapturedVehicle& reward = map.run.claimedBeastTrapVehicles[0];
  const VehicleDefinitionSO* vehicle = map.settings.rewardVehicleDatabase->GetById(reward.vehicleId);
  EXPECT_EQ(vehicle->GetVariant(reward.variantId)->cataclysmType, CataclysmType::Radiation);
  EXPECT_EQ(reward.level, 3);
  WaitFor("击败首领，发现3级灾变载具：" + reward.displayName + " / " + reward.variantName, 1);
}

}  // namespace
