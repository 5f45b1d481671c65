/*
 * Tests how search loot is rolled, shown and reopened on a line of eight nodes with a handful of
 * items. Loot is rolled the first time its key is asked for and then kept, so a test that changes
 * the rules uses a new key to see the effect. Constructing a LootScreen or Bonuses inside a test
 * makes it available to MapSearch; without a LootScreen nothing can be opened. The fixed seed and
 * one-value ranges make the drops predictable enough to compare by name.
 */
#include <gtest/gtest.h>

#include "engine/core/random.h"
#include "inventory/depot.h"
#include "items/exploration_bonuses.h"
#include "items/inventory_grid_data.h"
#include "map/lands.h"
#include "map/loot/map_search.h"
#include "map/map_services.h"
#include "map/things.h"

namespace {

struct LootScreen : IMapSearchLootPanel {
  LootScreen() { Provide(); }
  // Keeps the latest context, so that a test can call onRevealFinished and onPanelClosed in the
  // panel's place.
  void ShowDrops(MapSearchLootPanelContext context) override {
    shown = std::move(context);
    ++openings;
  }
  void Hide() override {}
  std::optional<Vec2Int> TryGetLootGridSize() const override { return size; }
  MapSearchLootPanelContext shown;
  Vec2Int size{8, 6};
  int openings = 0;
};

struct Bonuses : IExplorationBonuses, ExplorationBonuses {
  Bonuses() { Provide(); }
  // The object is its own set of values, so tests assign the bonuses directly as fields.
  const ExplorationBonuses& Values() const override { return *this; }
};

class MapSearchTest : public ::testing::Test, protected Things {
 protected:
  MapSearchTest() {
    Random::Seed(7);
    Add<EquipmentData>("sword", ItemType::Equipment);
    Add<EquipmentData>("blade", ItemType::Equipment, Rarity::Epic);
    Add("salve", ItemType::Consumable);
    rule.searchDropTable = &table;
    rule.searchDropCountRange = {3, 3};
    Bucket(ItemType::Equipment, 1000);
    Bucket(ItemType::Consumable);
  }

  // Adds a cleared encounter to a node and returns its loot key.
  std::string Beaten(const std::string& node, const std::string& id, EnemyRank rank) {
    // cleared is set because the loot of a living encounter can't be opened. The rank of the
    // single enemy decides whether the boss bonus is added.
    encounters.Add(std::make_shared<MapNodeEncounterRuntime>(MapNodeEncounterRuntime{
        .encounterId = id, .nodeId = node, .cleared = true, .enemies = {{.rank = rank}}}));
    return "park|" + node + "|encounterLoot|" + id;
  }
  std::string Found(const std::string& key, const std::string& node = "b") {
    std::vector<std::string> names;
    // The first call for a key rolls the loot; another call with the same key lists the same
    // entries.
    for (const MapSearchLootEntryRuntime& entry : search.GetOrCreateSearchRecord(key, node)->entries)
      names.push_back(entry.itemData->name);
    return Join(names, " ");
  }

  Depot depot;
  MapDefinitionSO land = Land("a-b b-c c-d d-e e-f f-g g-h");
  MapActionRuleSO rule;
  // Declared in order of dependence. encounters and search keep referring to run, so a test that
  // needs a different graph assigns to it in place.
  MapRun run = RunOn(land, &rule);
  MapSettings settings;
  MapEncounters encounters{run, settings};
  MapSearch search{run, settings, encounters};
  MapNodeActionConfig plain = MapSearch::BuildDefaultSearchActionConfig(run);
};

TEST_F(MapSearchTest, EachSearchHasItsOwnKey) {
  const struct {
    std::string map, node, payload, key, encounter;
  } cases[] = {
      {"park", "b", "", "park|b|search", ""},
      {" ", "", " ", "map|node|search", ""},
      {"park", "b", "stash", "park|b|search|stash", ""},
      {"park", "b", "encounterLoot:e_1", "park|b|encounterLoot|e_1", "e_1"},
      {"park", "b", "encounterLoot:", "park|b|encounterLoot|", ""},
  };
  for (const auto& c : cases) {
    run.mapId = c.map;
    // Blank parts fall back to "map" and "node", and a blank payload gives the plain search.
    // "encounterLoot:" without an id still makes a loot key, but no encounter can be extracted
    // from it.
    const std::string key = MapSearch::BuildSearchActionKey(run, c.node, {.payload = c.payload});
    EXPECT_EQ(key, c.key);
    EXPECT_EQ(MapSearch::TryExtractEncounterLootEncounterId(key), c.encounter);
  }
}

TEST_F(MapSearchTest, ASecondVisitShowsWhatIsLeft) {
  // A refused search must not mark the place as opened, or its loot would count as seen.
  EXPECT_FALSE(search.HandleSearchAction("b", plain));  // no loot panel
  EXPECT_FALSE(MapSearch::HasSearchActionOpened(run, "b", plain));

  LootScreen screen;
  ASSERT_TRUE(search.HandleSearchAction("b", plain));
  EXPECT_TRUE(MapSearch::HasSearchActionOpened(run, "b", plain));
  EXPECT_FALSE(screen.shown.skipRevealAnimation);
  const MapSearchLootPanelContext first = screen.shown;
  ASSERT_EQ(first.entries.size(), 3u);

  InventoryGridData bag(4, 4);
  ASSERT_TRUE(bag.TryAddItem(first.entries[0].itemRuntime));
  ASSERT_TRUE(bag.TryAddItem(first.entries[1].itemRuntime));
  // What counts is where the item lies now, not that it was taken out once, so this entry is not
  // picked.
  ASSERT_TRUE(first.gridData->TryAddItem(first.entries[1].itemRuntime));  // put back
  first.onRevealFinished();
  search.HandleSearchAction("b", plain);
  EXPECT_TRUE(screen.shown.skipRevealAnimation);
  EXPECT_EQ(screen.shown.gridData, first.gridData);
  EXPECT_TRUE(screen.shown.entries[0].picked);
  EXPECT_FALSE(screen.shown.entries[1].picked);

  // What is put in later makes the place worth a search again.
  for (const char* node : {"b", "c"}) {
    ASSERT_TRUE(search.TryAppendRuntimeToNodeSearchLoot(node, MapSearch::CreateSearchRuntime(all[0].get())));
    EXPECT_FALSE(MapSearch::HasSearchActionOpened(run, node, plain));
  }

  // So does an ambush while the loot panel is open.
  search.HandleSearchAction("b", plain);
  // An interruption makes the place searchable again while its panel is open. Once onPanelClosed
  // has been called, it no longer has an effect, as the next search shows.
  search.InterruptLooting();
  EXPECT_FALSE(MapSearch::HasSearchActionOpened(run, "b", plain));
  search.HandleSearchAction("b", plain);
  screen.shown.onPanelClosed();
  search.InterruptLooting();
  EXPECT_TRUE(MapSearch::HasSearchActionOpened(run, "b", plain));

  // The panel may close after the run has ended.
  const auto closed = screen.shown.onPanelClosed;
  // The callback outlives the run it was made for, so it has to cope with finding nothing of it.
  run.Reset();
  closed();
  run.isResolvingResult = true;
  EXPECT_FALSE(search.HandleSearchAction("b", plain));
  EXPECT_EQ(screen.openings, 4);
}

TEST_F(MapSearchTest, ItemsThatDontFitAreDiscarded) {
  LootScreen screen;
  screen.size = {2, 1};
  search.HandleSearchAction("b", plain);
  // Three items are rolled, but a grid of 2 by 1 holds two of them, and the third gets no entry.
  EXPECT_EQ(screen.shown.entries.size(), 2u);
  const ItemPtr gift = MapSearch::CreateSearchRuntime(all[0].get());
  EXPECT_FALSE(search.TryAppendRuntimeToNodeSearchLoot("b", gift));
  EXPECT_FALSE(search.TryAppendRuntimeToNodeSearchLoot("nowhere", gift));
  // A refused item belongs to no grid, so the same gift can be offered again below.
  EXPECT_EQ(gift->Grid(), nullptr);

  screen.size = {8, 6};
  EXPECT_TRUE(
      search.TryAppendRuntimeToNodeSearchLoot("c", gift));  // not searched yet: its loot is rolled first
  EXPECT_EQ(Found("park|c|search").substr(0, 6), "sword ");
  // The rolled drops take the numbers 0 to 2, so the added item gets 3.
  EXPECT_EQ(search.GetOrCreateSearchRecord("park|c|search", "c")->entries.back().entryId,
            "park|c|search|event|3");
}

TEST_F(MapSearchTest, EarlierRulesHaveTheFirstPickOfRooms) {
  PlaceOf(land, "h").nodeType = MapNodeType::Boss;
  rule.specialSearchRoomSpawnRules = {{MapSearchRoomType::Ore, 4, 4},
                                      {MapSearchRoomType::None, 9, 9},
                                      {MapSearchRoomType::Armory, 5, 5},
                                      {MapSearchRoomType::Consumable, 5, 5}};
  // Rebuilt so that the graph knows the boss node. Of 8 nodes the start and the boss get no room,
  // which leaves 6: ore takes 4, the None rule is skipped, the armory rule wants 5 and gets the
  // last 2, and consumables get nothing.
  run = RunOn(land, &rule);
  search.AssignRuntimeSearchRooms();
  std::map<MapSearchRoomType, int> rooms;
  for (const MapNodeData* node : run.graph.Nodes())
    ++rooms[MapSearch::GetRuntimeSearchRoomType(run, node->nodeId)];
  EXPECT_EQ(rooms, (std::map<MapSearchRoomType, int>{{MapSearchRoomType::None, 2},  // start and boss
                                                     {MapSearchRoomType::Ore, 4},
                                                     {MapSearchRoomType::Armory, 2}}));
}

TEST_F(MapSearchTest, RoomTypeAndEncounterDecideTheDrops) {
  const std::string squad = Beaten("b", "e_1", EnemyRank::Elite), boss = Beaten("b", "e_2", EnemyRank::Boss);
  rule.specialSearchRoomDropCountRange = {2, 2};
  rule.bossBonusRewardCount = 2;
  EXPECT_EQ(Found("park|a|search", "a"), "sword sword salve");  // never only equipment
  EXPECT_EQ(Found(squad), "sword sword sword");
  EXPECT_EQ(Found(boss), "sword sword sword blade blade");  // the only rare item is repeated

  rule.searchDropCountRange = {1, 3};
  // Eight new encounters mean eight rolls. A boss gives the upper end of the range: a count of 1
  // would make "sword blade blade", which the first 17 characters would show.
  for (int i = 0; i < 8; ++i)
    EXPECT_EQ(Found(Beaten("b", ("e_" + std::to_string(10 + i)).c_str(), EnemyRank::Boss)).substr(0, 17),
              "sword sword sword");
  rule.searchDropCountRange = {3, 3};

  run.searchRoomTypeByNodeId = {
      {"c", MapSearchRoomType::Armory}, {"d", MapSearchRoomType::Consumable}, {"e", MapSearchRoomType::Ore}};
  EXPECT_EQ(Found("park|c|search", "c"), "blade blade");
  EXPECT_EQ(Found("park|d|search", "d"), "salve salve");
  EXPECT_EQ(Found("park|e|search", "e"), "");  // there is no ore
}

TEST_F(MapSearchTest, CollectionBonusesAddDrops) {
  Bonuses bonuses;
  bonuses.searchExtraDropChance = 2;
  bonuses.extraConsumableDropPerKill = 1;
  bonuses.dropRarityTierOffset = 3;
  settings.searchLuckTierOffset = -1;
  table.typeBuckets = {{.itemType = ItemType::Consumable}};
  EXPECT_EQ(search.GetEffectiveSearchLuckTierOffset(), 2);
  // 3 drops and one extra: a chance of 2 still adds a single item.
  EXPECT_EQ(Found("park|b|search"), "salve salve salve salve");
  // The one enemy adds another consumable: 3 + 1 + 1 = 5.
  EXPECT_EQ(Found(Beaten("b", "e_1", EnemyRank::Normal)), "salve salve salve salve salve");
  rule.searchDropCountRange = {0, 0};
  // A search that rolls no drops gets no extra one either.
  EXPECT_EQ(Found("park|c|search", "c"), "");
}

TEST_F(MapSearchTest, OnlyClearedEncountersOpenLoot) {
  Beaten("b", "e_1", EnemyRank::Normal);
  EXPECT_FALSE(search.OpenEncounterLoot("e_1"));  // no loot panel
  LootScreen screen;
  EXPECT_TRUE(search.OpenEncounterLoot("e_1"));
  // The state is checked at each opening, so loot that could be opened before is now refused.
  encounters.TryGetEncounter("e_1")->cleared = false;
  EXPECT_FALSE(search.OpenEncounterLoot("e_1"));
  EXPECT_FALSE(search.OpenEncounterLoot("e_9"));
}

}  // namespace
