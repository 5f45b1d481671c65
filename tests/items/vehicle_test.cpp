/*
 * Checks how a vehicle picks its variant, level config, cataclysm strength and stone prices,
 * including what it falls back to when the request has no match. Most tests start from Bike, whose
 * "cold" variant carries a cataclysm and whose "normal" variant has neither a cataclysm nor a
 * sprite of its own. The tables list a request next to its expected answer.
 */
#include <gtest/gtest.h>

#include "items/vehicle_definition.h"

namespace {

VehicleDefinitionSO Bike() {
  VehicleDefinitionSO bike;
  bike.name = "Bike";
  bike.vehicleId = "VH_1";
  bike.baseBattleSprite = "bike";
  bike.variants = {{.variantId = "cold",
                    .battleSpriteOverride = "bike-cold",
                    .cataclysmType = CataclysmType::Frostbite,
                    .cataclysmLevel = 2},
                   {.variantId = "normal"}};
  return bike;
}

TEST(Vehicle, UnknownVariantsFallBack) {
  VehicleDefinitionSO bike = Bike();
  // Variant ids are compared with their case, so "COLD" is unknown and gets the default, as a
  // blank id does.
  for (auto [asked, answer] :
       {std::pair{"cold", "cold"}, {"normal", "normal"}, {" ", "normal"}, {"COLD", "normal"}})
    EXPECT_EQ(bike.ResolveVariantId(asked), answer) << asked;
  EXPECT_EQ(bike.GetBattleSprite("cold"), "bike-cold");
  EXPECT_EQ(bike.GetBattleSprite("normal"), "bike");
  // When the default id isn't among the variants either, the first variant is used. With no
  // variants left, the default id is returned as it stands.
  bike.defaultVariantId = "lost";
  EXPECT_EQ(bike.ResolveVariantId("unknown"), "cold");
  bike.variants.clear();
  EXPECT_EQ(bike.GetVariant("cold"), nullptr);
  EXPECT_EQ(bike.ResolveVariantId("cold"), "lost");
  EXPECT_FALSE(bike.CreateCataclysmSnapshot("cold", 3).IsValid());
}

TEST(Vehicle, CataclysmStrengthComesFromVehicleOrVariant) {
  VehicleDefinitionSO bike = Bike();
  // The variant's level 2 is the minimum and 3 the maximum: vehicle level 1 gives 2, and 9 gives
  // 3.
  for (auto [vehicleLevel, level] : {std::pair{1, 2}, {3, 3}, {9, 3}})
    EXPECT_EQ(bike.CreateCataclysmSnapshot("cold", vehicleLevel).level, level);
  EXPECT_EQ(bike.CreateCataclysmSnapshot("cold").sourceId, Name("VH_1:cold"));
  EXPECT_FALSE(bike.CreateCataclysmSnapshot("normal", 3).IsValid());
  // A blank vehicle id is replaced by the name in the source id.
  bike.vehicleId = "";
  EXPECT_EQ(bike.CreateCataclysmSnapshot("cold").sourceId, Name("Bike:cold"));
}

TEST(Vehicle, LevelsWithoutAConfigUseTheNextLower) {
  const struct {
    std::vector<int> configs;
    // Level 0 lies below all configs and gets the first. The order of the list matters: {3, 1}
    // answers 3 for level 2, although it also holds 1.
    int asked, found;
  } cases[] = {{{1, 2, 3}, 0, 1}, {{1, 2, 3}, 5, 3}, {{1, 3}, 2, 1}, {{3, 1}, 2, 3}, {{}, 1, 0}};
  for (const auto& c : cases) {
    VehicleDefinitionSO bike;
    for (int level : c.configs) bike.levelConfigs.push_back({.level = level});
    const VehicleLevelConfig* config = bike.GetLevelConfig(c.asked);
    EXPECT_EQ(config ? config->level : 0, c.found) << &c - cases;
  }

  VehicleDefinitionSO bike;
  bike.baseStatBonuses = {{.value = 1}};
  // A config without a level counts as level 1. It lists no bonuses, so the base ones apply there,
  // while level 2 uses its own.
  bike.levelConfigs = {{.healthRegenEvery3Seconds = -5, .primarySkillRefreshChance = 1.7f},
                       {.level = 2, .statBonuses = {{.value = 2}}}};
  EXPECT_EQ(bike.GetStatBonusesForLevel(1)[0].value, 1);
  EXPECT_EQ(bike.GetStatBonusesForLevel(2)[0].value, 2);
  // Out-of-range numbers are limited when read: -5 becomes 0 and 1.7 becomes 1.
  EXPECT_EQ(bike.GetHealthRegenEvery3SecondsForLevel(1), 0);
  EXPECT_EQ(bike.GetPrimarySkillRefreshChanceForLevel(1), 1);
}

TEST(Vehicle, CataclysmsRaiseTheStoneValue) {
  VehicleDefinitionSO bike = Bike();
  // A cataclysm multiplies the base by 1.5: 101 gives 151.5 and so 152, while 103 gives 154.5 and
  // so 154. A negative base is worth 0.
  for (auto [base, worth] : {std::pair{100, 150}, {101, 152}, {103, 154}, {-10, 0}}) {  // halves to even
    bike.baseRefinedStoneValue = base;
    EXPECT_EQ(bike.GetAdjustedRefinedStoneBase("cold"), worth) << base;
    // The reward stops growing at three times the value, even for level 7. Upgrading to level 3
    // costs twice the value, and there is no level 4 to pay for.
    EXPECT_EQ(bike.GetDisassembleRefinedStoneReward("cold", 7), worth * 3) << base;
    EXPECT_EQ(bike.GetUpgradeRefinedStoneCost("cold", 3), worth * 2) << base;
    EXPECT_EQ(bike.GetUpgradeRefinedStoneCost("cold", 4), 0) << base;
  }
  bike.baseRefinedStoneValue = 100;
  EXPECT_EQ(bike.GetAdjustedRefinedStoneBase("normal"), 100);
  EXPECT_EQ(bike.GetUpgradeMaterialCount(2), 1);
  EXPECT_EQ(bike.GetUpgradeMaterialCount(3), 2);
}

}  // namespace
