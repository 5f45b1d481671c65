#include <gtest/gtest.h>

#include <fmt/format.h>

#include <set>

#include "basics/game_progress.h"
#include "engine/core/random.h"
#include "map/map_profile.h"
#include "map/things.h"
#include "support/content.h"

namespace {

// All that comes out of many rolls, by name.
template <class Roll>
std::string Yields(Roll roll) {
  std::set<std::string> names;
  for (int i = 0; i < 100; ++i)
    if (const std::optional<MapDropTableSO::Drop> drop = roll()) names.insert(drop->item->name);
  return Join({names.begin(), names.end()}, " ");
}

struct MapDropTableTest : ::testing::Test, Things {
  MapDropTableTest() {
    Random::Seed(7);
    Add<EquipmentData>("sword", ItemType::Equipment);
    Add<EquipmentData>("armour", ItemType::Equipment, Rarity::Epic).requiredLevel = 20;
    Add("salve", ItemType::Consumable, Rarity::Rare);
    Add("brick", ItemType::BuildingMaterial).itemSubType = ItemSubType::BuildingCommon;
    Add("lamp", ItemType::BuildingMaterial, Rarity::Rare).itemSubType = ItemSubType::BuildingLib;
    Add("bottle", ItemType::Reagent, Rarity::Rare).itemSubType = ItemSubType::ReagentFinished;
    Add("key", ItemType::Miscellaneous, Rarity::Rare).randomDropMapRule = RandomDropMapRule::Disabled;
    Add<CharacterCharmData>("moon", ItemType::Charm, Rarity::Rare).charmSet = &night;
    Add<CharacterCharmData>("star", ItemType::Charm, Rarity::Epic).charmSet = &night;
    Add<CharacterCharmData>("sun", ItemType::Charm, Rarity::Legendary).charmSet = &day;
    table.charmSetPool = {&night};
    table.buildingMaterialSubTypeBuckets = {{ItemSubType::BuildingCommon, 1}};
    for (ItemType type : {ItemType::Equipment, ItemType::Consumable, ItemType::BuildingMaterial,
                          ItemType::Reagent, ItemType::Miscellaneous, ItemType::Charm})
      Bucket(type);
  }
  CharacterCharmSetSO night, day;
};

TEST_F(MapDropTableTest, FindsTheNearestThingWhenNothingFits) {
  const struct {
    ItemType type;
    Rarity rarity;
    std::string anywhere, keptToType;
  } cases[] = {
      {ItemType::Equipment, Rarity::Common, "sword", "sword"},
      {ItemType::Equipment, Rarity::Rare, "salve", "sword"},  // any kind, or a lesser one of its kind
      {ItemType::Equipment, Rarity::Legendary, "", "armour sword"},
      {ItemType::Consumable, Rarity::Common, "brick sword", "salve"},  // a better one when there is no other
      {ItemType::BuildingMaterial, Rarity::Rare, "", "brick"},         // the lamp's kind isn't listed
      {ItemType::Reagent, Rarity::Rare, "salve", ""},                  // finished ones are only made
      {ItemType::Charm, Rarity::Legendary, "star", "star"},            // the sun belongs to another set
  };
  for (const auto& c : cases) {
    Rolls(c.rarity);
    const std::string what = std::string(NameOf(c.type)) + " " + std::string(NameOf(c.rarity));
    EXPECT_EQ(Yields([&] { return table.TryRollDrop(0, {c.type, "", false}); }), c.anywhere) << what;
    EXPECT_EQ(Yields([&] { return table.TryRollDrop(0, {c.type, "", true}); }), c.keptToType) << what;
  }
}

TEST_F(MapDropTableTest, LevelsLimitEquipmentAndNothingElseFitsThem) {
  Rolls(Rarity::Epic);
  for (MapDropTypeBucket& bucket : table.typeBuckets) {
    bucket.useEquipmentLevelRange = true;
    bucket.minEquipmentLevel = 20;  // the ends may stand in either order
    bucket.maxEquipmentLevel = 10;
  }
  EXPECT_EQ(Yields([&] { return table.TryRollDrop(0, {ItemType::Equipment, "", true}); }), "armour");
  EXPECT_EQ(Yields([&] { return table.TryRollDrop(0, {ItemType::Consumable, "", true}); }), "");
}

TEST_F(MapDropTableTest, GuaranteedFindsAreRareEnoughAndNeverTheSameAgain) {
  const auto guaranteed = [&](std::optional<ItemType> type, Rarity minimum,
                              const MapDropTableSO::ItemKeySet& excluded = {}) {
    return Yields([&] { return table.TryRollGuaranteedDrop(0, type, minimum, excluded); });
  };
  table.baseDropChance = 0;  // plays no part
  EXPECT_EQ(guaranteed({}, Rarity::Rare), "armour salve");
  EXPECT_EQ(guaranteed({}, Rarity::Rare, {"SALVE"}), "armour");
  EXPECT_EQ(guaranteed({}, Rarity::Rare, {"salve", "armour"}), "");
  EXPECT_EQ(guaranteed(ItemType::Charm, Rarity::Common), "moon star");
  Rolls(Rarity::Epic);  // what the tier knows decides
  EXPECT_EQ(guaranteed({}, Rarity::Rare), "armour");
}

TEST_F(MapDropTableTest, LuckLeadsToTheNearestTier) {
  rarities.tiers = {{1, {{Rarity::Common, 100}}},
                    {5, {{Rarity::Rare, 10}, {Rarity::Epic, 0}, {Rarity::Rare, 10}}},
                    {10, {{Rarity::Legendary, 3}}}};
  const std::pair<int, Rarity> cases[] = {{-5, Rarity::Common},
                                          {2, Rarity::Common},
                                          {3, Rarity::Rare},
                                          {11, Rarity::Legendary},
                                          {INT_MAX, Rarity::Legendary}};
  for (const auto& [luck, rarity] : cases) {
    const std::map<Rarity, float> percents = table.TryGetRarityPreviewPercents(luck);
    ASSERT_EQ(percents.size(), 1u) << luck;
    EXPECT_EQ(percents.begin()->first, rarity) << luck;
  }
  EXPECT_EQ(table.TryGetRarityPreviewPercents(4), (std::map<Rarity, float>{{Rarity::Rare, 20}}));
}

// The game's own tables: what they say is what players find, on every map that uses them.
TEST(MapDropContentTest, EveryTableYieldsWhatItSays) {
  ASSERT_EQ(LoadContent(), std::vector<std::string>());
  struct : IBuildingLevels {
    int GetCurrentLevel(std::string_view) const override { return 9; }
    using Service::Provide;
  } buildings;
  buildings.Provide();
  Random::Seed(7);
  constexpr int rolls = 10000;
  constexpr float tolerance = 2.5f;  // percent
  std::set<const MapDropTableSO*> rolled;
  for (const MapProfile* map : Definitions::All<MapProfile>()) {
    ASSERT_TRUE(map->actionRule && map->actionRule->searchDropTable) << map->name;
    const MapDropTableSO& table = *map->actionRule->searchDropTable;
    rolled.insert(&table);
    std::map<Rarity, float> rarities;
    std::map<ItemType, float> types;
    std::set<ItemSubType> subTypes;
    for (int i = 0; i < rolls; ++i) {
      const std::optional<MapDropTableSO::Drop> drop = table.TryRollDrop(0, {.mapId = map->mapId});
      if (!drop) continue;
      rarities[drop->rarity] += 100.0f / rolls;
      types[drop->item->itemType] += 100.0f / rolls;
      subTypes.insert(drop->item->itemSubType);
    }

    std::string line = map->name + ":";
    for (const auto& [rarity, percent] : table.TryGetRarityPreviewPercents(0)) {
      line += fmt::format(" {} {:.1f}", NameOf(rarity), rarities[rarity]);
      EXPECT_GT(rarities[rarity], 0) << map->name << " " << NameOf(rarity);
      EXPECT_NEAR(rarities[rarity], percent, tolerance) << map->name << " " << NameOf(rarity);
    }
    float weights = 0;
    for (const MapDropTypeBucket& bucket : table.typeBuckets) weights += float(bucket.TypeWeight());
    for (const MapDropTypeBucket& bucket : table.typeBuckets) {
      line += fmt::format(" {} {:.1f}", NameOf(bucket.itemType), types[bucket.itemType]);
      EXPECT_NEAR(types[bucket.itemType], float(bucket.TypeWeight()) * 100 / weights, tolerance)
          << map->name << " " << NameOf(bucket.itemType);
    }
    for (const MapDropSubTypeBucket& bucket : table.buildingMaterialSubTypeBuckets)
      EXPECT_TRUE(subTypes.contains(bucket.itemSubType)) << map->name << " " << NameOf(bucket.itemSubType);
    fmt::print("{}\n", line);
  }
  EXPECT_GE(rolled.size() + 1, Definitions::All<MapDropTableSO>().size());  // the endless one waits
}

}  // namespace
