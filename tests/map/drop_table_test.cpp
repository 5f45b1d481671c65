/*
 * Checks which items a drop table yields and how often. The fixture builds a small stock with one
 * reason per item to be picked or refused: rarity, level, sub-type, charm set or a drop ban. Small
 * tests repeat a roll many times and compare the set of names, so they show what can drop, not how
 * likely it is. The last test loads the real content and measures frequencies on every map
 * profile.
 */
#include <gtest/gtest.h>

#include <fmt/format.h>

#include <set>

#include "basics/game_progress.h"
#include "engine/core/random.h"
#include "map/map_profile.h"
#include "map/things.h"
#include "support/content.h"

namespace {

// The names of all items that many rolls yield.
template <class Roll>
std::string Yields(Roll roll) {
  // A set removes repeats and sorts the names, which gives the expected strings their alphabetical
  // order.
  std::set<std::string> names;
  for (int i = 0; i < 100; ++i)
    if (const std::optional<MapDropTableSO::Drop> drop = roll()) names.insert(drop->item->name);
  return Join({names.begin(), names.end()}, " ");
}

struct MapDropTableTest : ::testing::Test, Things {
  MapDropTableTest() {
    // A fixed seed makes the repeated rolls give the same names on each run.
    Random::Seed(7);
    Add<EquipmentData>("sword", ItemType::Equipment);
    Add<EquipmentData>("armour", ItemType::Equipment, Rarity::Epic).requiredLevel = 20;
    Add("salve", ItemType::Consumable, Rarity::Rare);
    Add("brick", ItemType::BuildingMaterial).itemSubType = ItemSubType::BuildingCommon;
    Add("lamp", ItemType::BuildingMaterial, Rarity::Rare).itemSubType = ItemSubType::BuildingLib;
    Add("bottle", ItemType::Reagent, Rarity::Rare).itemSubType = ItemSubType::ReagentFinished;
    // Rare like the salve, but barred from random drops, so no expected result contains it.
    Add("key", ItemType::Miscellaneous, Rarity::Rare).randomDropMapRule = RandomDropMapRule::Disabled;
    Add<CharacterCharmData>("moon", ItemType::Charm, Rarity::Rare).charmSet = &night;
    Add<CharacterCharmData>("star", ItemType::Charm, Rarity::Epic).charmSet = &night;
    Add<CharacterCharmData>("sun", ItemType::Charm, Rarity::Legendary).charmSet = &day;
    // Only the night set is in the pool, which keeps the sun out even when a legendary charm is
    // wanted.
    table.charmSetPool = {&night};
    // Listing just the common sub-type excludes the lamp.
    table.buildingMaterialSubTypeBuckets = {{ItemSubType::BuildingCommon, 1}};
    for (ItemType type : {ItemType::Equipment, ItemType::Consumable, ItemType::BuildingMaterial,
                          ItemType::Reagent, ItemType::Miscellaneous, ItemType::Charm})
      Bucket(type);
  }
  CharacterCharmSetSO night, day;
};

TEST_F(MapDropTableTest, FallsBackToTheNearestMatch) {
  const struct {
    ItemType type;
    Rarity rarity;
    // The first result may switch to another item type, the second must stay with the requested
    // one.
    std::string anywhere, keptToType;
  } cases[] = {
      {ItemType::Equipment, Rarity::Common, "sword", "sword"},
      {ItemType::Equipment, Rarity::Rare, "salve", "sword"},  // any type, or a lower rarity
      {ItemType::Equipment, Rarity::Legendary, "", "armour sword"},
      {ItemType::Consumable, Rarity::Common, "brick sword", "salve"},  // rarer as a last resort
      {ItemType::BuildingMaterial, Rarity::Rare, "", "brick"},         // the lamp's sub-type isn't listed
      {ItemType::Reagent, Rarity::Rare, "salve", ""},                  // finished reagents never drop
      {ItemType::Charm, Rarity::Legendary, "star", "star"},            // the sun belongs to another set
  };
  for (const auto& c : cases) {
    // Fixes the rolled rarity, so any other rarity in the result comes from the fallback. For a
    // rare equipment roll the stock has no match: switching type finds the rare salve, and staying
    // with equipment goes down to the common sword.
    Rolls(c.rarity);
    const std::string what = std::string(NameOf(c.type)) + " " + std::string(NameOf(c.rarity));
    EXPECT_EQ(Yields([&] { return table.TryRollDrop(0, {c.type, "", false}); }), c.anywhere) << what;
    EXPECT_EQ(Yields([&] { return table.TryRollDrop(0, {c.type, "", true}); }), c.keptToType) << what;
  }
}

TEST_F(MapDropTableTest, LevelRangeMatchesOnlyEquipmentWithinIt) {
  Rolls(Rarity::Epic);
  for (MapDropTypeBucket& bucket : table.typeBuckets) {
    // A level range rules out anything but equipment, so the consumable roll finds nothing even
    // though the salve is in stock.
    bucket.useEquipmentLevelRange = true;
    bucket.minEquipmentLevel = 20;  // reversed bounds are accepted
    bucket.maxEquipmentLevel = 10;
  }
  // The bounds 20 and 10 work as 10 to 20, and the armour's required level of 20 still fits, so
  // the ends are included.
  EXPECT_EQ(Yields([&] { return table.TryRollDrop(0, {ItemType::Equipment, "", true}); }), "armour");
  EXPECT_EQ(Yields([&] { return table.TryRollDrop(0, {ItemType::Consumable, "", true}); }), "");
}

TEST_F(MapDropTableTest, GuaranteedDropsHonourMinimumRarityAndExclusions) {
  const auto guaranteed = [&](std::optional<ItemType> type, Rarity minimum,
                              const MapDropTableSO::ItemKeySet& excluded = {}) {
    return Yields([&] { return table.TryRollGuaranteedDrop(0, type, minimum, excluded); });
  };
  table.baseDropChance = 0;  // ignored by guaranteed rolls
  EXPECT_EQ(guaranteed({}, Rarity::Rare), "armour salve");
  // Exclusion keys match regardless of case.
  EXPECT_EQ(guaranteed({}, Rarity::Rare, {"SALVE"}), "armour");
  // With both candidates excluded the roll gives up; it doesn't go below the minimum to the common
  // sword.
  EXPECT_EQ(guaranteed({}, Rarity::Rare, {"salve", "armour"}), "");
  // The charm pool applies to guaranteed rolls as well, so the sun stays out.
  EXPECT_EQ(guaranteed(ItemType::Charm, Rarity::Common), "moon star");
  Rolls(Rarity::Epic);  // the tier's rates choose the rarity
  // The salve meets the minimum, but the rates now allow only epic items.
  EXPECT_EQ(guaranteed({}, Rarity::Rare), "armour");
}

TEST_F(MapDropTableTest, LuckSelectsTheNearestTier) {
  // The tiers stand at luck 1, 5 and 10. The middle one lists Rare twice and gives Epic a rate of
  // zero.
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
  // Luck 4 picks the tier at 5. Its two Rare entries add up to 20, the zero entry is left out, and
  // the result isn't scaled to 100.
  EXPECT_EQ(table.TryGetRarityPreviewPercents(4), (std::map<Rarity, float>{{Rarity::Rare, 20}}));
}

// On every shipped map, rolled rarities and types match the table's rates.
TEST(MapDropContentTest, EveryTableMatchesItsRates) {
  // Loading returns a list of problems; rates measured on incomplete content would mean nothing.
  ASSERT_EQ(LoadContent(), std::vector<std::string>());
  // An unnamed struct can't have a constructor, so Provide is made public and called from outside.
  // Level 9 is reported for any building asked about.
  struct : IBuildingLevels {
    int GetCurrentLevel(std::string_view) const override { return 9; }
    using Service::Provide;
  } buildings;
  buildings.Provide();
  Random::Seed(7);
  constexpr int RollCount = 10000;
  // With 10000 rolls the standard deviation of a share is at most 0.5 points, so 2.5 leaves room
  // for chance while still catching a wrong rate.
  constexpr float Tolerance = 2.5f;  // percent
  // A set, as several maps may share a table.
  std::set<const MapDropTableSO*> rolled;
  for (const MapProfile* map : Definitions::All<MapProfile>()) {
    ASSERT_TRUE(map->actionRule && map->actionRule->searchDropTable) << map->name;
    const MapDropTableSO& table = *map->actionRule->searchDropTable;
    rolled.insert(&table);
    std::map<Rarity, float> rarities;
    std::map<ItemType, float> types;
    std::set<ItemSubType> subTypes;
    for (int i = 0; i < RollCount; ++i) {
      const std::optional<MapDropTableSO::Drop> drop = table.TryRollDrop(0, {.mapId = map->mapId});
      // A roll without a drop still counts in RollCount, so frequent misses pull the shares down
      // and fail the comparisons below.
      if (!drop) continue;
      rarities[drop->rarity] += 100.0f / RollCount;
      types[drop->item->itemType] += 100.0f / RollCount;
      subTypes.insert(drop->item->itemSubType);
    }

    std::string line = map->name + ":";
    for (const auto& [rarity, percent] : table.TryGetRarityPreviewPercents(0)) {
      line += fmt::format(" {} {:.1f}", NameOf(rarity), rarities[rarity]);
      // A rate below the tolerance would pass the next check with no drop at all, so at least one
      // is required.
      EXPECT_GT(rarities[rarity], 0) << map->name << " " << NameOf(rarity);
      EXPECT_NEAR(rarities[rarity], percent, Tolerance) << map->name << " " << NameOf(rarity);
    }
    // Type weights needn't add up to 100, so they are divided by their sum: a weight of 1 out of 4
    // means 25 percent.
    float weights = 0;
    for (const MapDropTypeBucket& bucket : table.typeBuckets) weights += float(bucket.TypeWeight());
    for (const MapDropTypeBucket& bucket : table.typeBuckets) {
      line += fmt::format(" {} {:.1f}", NameOf(bucket.itemType), types[bucket.itemType]);
      EXPECT_NEAR(types[bucket.itemType], float(bucket.TypeWeight()) * 100 / weights, Tolerance)
          << map->name << " " << NameOf(bucket.itemType);
    }
    // Sub-types are only checked for turning up, not for their share.
    for (const MapDropSubTypeBucket& bucket : table.buildingMaterialSubTypeBuckets)
      EXPECT_TRUE(subTypes.contains(bucket.itemSubType)) << map->name << " " << NameOf(bucket.itemSubType);
    fmt::print("{}\n", line);
  }
  // Allows one loaded table to be used by no map profile.
  EXPECT_GE(rolled.size() + 1,
            Definitions::All<MapDropTableSO>().size());  // no profile uses the endless table
}

}  // namespace
