/*
 * Checks endless mode from its level formula to the contents of its chests. One test works on bare
 * settings; the others go through the fixture, which opens floors on the battle mode's own map
 * controller and reads the squad or the loot back from its run. The fixture's settings are a
 * reference into that controller, so the tests change pools and reward ranges first and open the
 * floor afterwards.
 */
#include <algorithm>
#include <climits>
#include <set>

#include "engine/core/random.h"
#include "map/map_controller.h"
#include "shell/modes/battle_mode_controller.h"
#include "support/game_test.h"

namespace {

struct EndlessFloorsTest : GameTest {
  MapController& map = *BattleModeController::Require().mapController;
  EndlessModeSettings& settings = map.settings.endlessMode;

  EndlessFloorsTest() { Gift("Phase", 2); }

  // Returns a copy, so the squad stays valid when a later call opens another floor.
  std::vector<MapEncounterEnemyRuntime> SquadOf(int floor) {
    EXPECT_TRUE(map.OpenEndlessRun(floor));
    return map.TryGetCurrentEndlessEncounter()->enemies;
  }
  // What the floor's chest holds.
  std::vector<const ItemData*> LootOf(int floor) {
    EXPECT_TRUE(map.OpenEndlessRun(floor));
    const std::string encounterId = map.TryGetCurrentEndlessEncounter()->encounterId;
    // No battle is fought: marking the encounter cleared is enough for its loot to be opened.
    map.MarkEncounterCleared(encounterId);
    EXPECT_TRUE(map.OpenEncounterLoot(encounterId));
    std::vector<const ItemData*> items;
    // Takes the first entry of the map, which relies on the run just opened holding no other
    // search loot.
    for (const auto& entry : map.run.searchLootByActionKey.begin()->second->entries)
      items.push_back(entry.itemRuntime->Data());
    return items;
  }
};

TEST(EndlessSettings, LevelsFollowTheThreeBands) {
  EndlessModeSettings settings;
  // The rows rise by one level a floor up to 9, by two from 10 (11, 13, ... 29) and by three from
  // 20 (34, 37). The last row checks that a huge floor stops at INT_MAX instead of overflowing.
  // The first element has to name Vec2Int, because the type of the bare braces is deduced from it.
  for (const auto [floor, level] : {Vec2Int{1, 1},
                                    {2, 1},
                                    {3, 2},
                                    {9, 8},
                                    {10, 11},
                                    {11, 13},
                                    {19, 29},
                                    {20, 34},
                                    {21, 37},
                                    {INT_MAX, INT_MAX}})
    EXPECT_EQ(settings.GetEndlessEnemyLevel(floor, EnemyRank::Normal, 0), level) << floor;
  EXPECT_EQ(settings.GetEndlessEnemyLevel(10, EnemyRank::Boss, 0), 13);
  // On floor 10 the default offset gave 11 + 2 = 13. Here 1 - 5 would be -4, so the result must be
  // held at level 1.
  settings.bossLevelOffset = -5;
  EXPECT_EQ(settings.GetEndlessEnemyLevel(1, EnemyRank::Boss, 0), 1);
}

TEST_F(EndlessFloorsTest, EveryFifthFloorHasBossesAndEnemiesRideFromTheSixth) {
  // The vehicle levels match (floor - 1) / 5 in whole numbers: 4 / 5 = 0 on floor 5, 5 / 5 = 1 on
  // floor 6, 19 / 5 = 3 on floor 20. Floor 0 is a multiple of five too, but has no boss.
  const struct {
    int floor, bosses, vehicleLevel;
  } cases[] = {{0, 0, 0}, {5, 1, 0}, {6, 0, 1}, {10, 1, 1}, {11, 0, 2}, {15, 1, 2}, {16, 0, 3}, {20, 2, 3}};
  for (const auto& row : cases) {
    SCOPED_TRACE(row.floor);
    const auto squad = SquadOf(row.floor);
    EXPECT_EQ(std::ranges::count(squad, EnemyRank::Boss, &MapEncounterEnemyRuntime::rank), row.bosses);
    std::set<std::string> ids;
    for (const MapEncounterEnemyRuntime& enemy : squad) {
      ids.insert(enemy.characterId);
      // An enemy on foot counts as level 0, so this also fails if one rides too early or walks too
      // late.
      EXPECT_EQ(enemy.vehicleDefinition ? enemy.vehicleLevel : 0, row.vehicleLevel);
    }
    EXPECT_EQ(ids.size(), 4u);
  }
}

TEST_F(EndlessFloorsTest, SmallPoolsGiveSmallSquadsAndAnEmptyOneChangesNothing) {
  const auto* dog = Definitions::Find<CharacterStatTemplateSO>("E001");
  const auto* goose = Definitions::Find<CharacterStatTemplateSO>("EB001_Park");
  // The empty entry is skipped and the repeated one counts once, which leaves one enemy.
  settings.enemyPool = {dog, dog, nullptr};
  EXPECT_EQ(SquadOf(5).size(), 1u);
  settings.enemyPool = {goose};
  settings.allowDuplicateEnemies = true;
  EXPECT_EQ(SquadOf(1).size(), 4u);
  EXPECT_FALSE(map.TryAdvanceEndlessFloorIfReady());

  ASSERT_TRUE(map.OpenMap("park"));
  // Kept to show that the failed opening below leaves the park run in place.
  const MapActionRuleSO* rule = map.run.rule;
  settings.enemyPool.clear();
  EXPECT_FALSE(map.OpenMap(" Endless "));
  EXPECT_EQ(map.run.rule, rule);
  EXPECT_FALSE(map.IsEndlessMode());
}

TEST_F(EndlessFloorsTest, NormalFloorsGiveEpicConsumablesByBand) {
  // A reversed range: floor 9 must still give three items, the first number.
  settings.firstRewardCountRange = {3, 1};
  settings.secondRewardCountRange = {1, 1};
  settings.finalRewardCountRange = {4, 4};
  for (const auto [floor, count] : {Vec2Int{9, 3}, {11, 1}, {21, 4}}) {
    const auto loot = LootOf(floor);
    EXPECT_EQ(std::ssize(loot), count) << floor;
    for (const ItemData* item : loot)
      EXPECT_TRUE(item->itemType == ItemType::Consumable && item->rarity >= Rarity::Epic) << item->itemID;
  }
}

TEST_F(EndlessFloorsTest, BossRewardsWidenWithDepth) {
  const auto kindOf = [](const ItemData& item) -> std::string {
    if (const auto* charm = dynamic_cast<const CharacterCharmData*>(&item))
      return charm->charmSet->setId == "CS_006" ? "Abyss" : "Charm";
    if (dynamic_cast<const ReagentItemData*>(&item)) return "Reagent";
    return item.itemID == "Ore_001" ? "Ore" : std::string(NameOf(item.itemType));
  };
  const struct {
    int floor;
    std::set<std::string> newKinds;
  } cases[] = {{5, {"Consumable", "Material"}},
               {10, {"BuildingMaterial"}},
               {15, {"Reagent"}},
               {20, {"Ore"}},
               {30, {"Equipment"}},
               {45, {"Charm"}},
               {50, {"Abyss"}}};
  std::set<std::string> expected;
  // Holds item definitions, so repeated drops count once: the 450 chests of floors 30, 45 and 50
  // must yield exactly six different ones.
  std::set<const ItemData*> equipment;
  for (const auto& row : cases) {
    std::set<std::string> kinds;
    // Loot is random, so many chests are opened to see each kind at least once. Comparing whole
    // sets also catches a kind that turns up before its floor.
    for (int i = 0; i < 150; ++i)
      for (const ItemData* item : LootOf(row.floor)) {
        kinds.insert(kindOf(*item));
        if (item->itemType == ItemType::Equipment) equipment.insert(item);
      }
    expected.insert(row.newKinds.begin(), row.newKinds.end());
    EXPECT_EQ(kinds, expected) << row.floor;
  }
  EXPECT_EQ(equipment.size(), 6u);
}

}  // namespace
