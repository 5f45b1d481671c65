/*
 * Checks how encounter squads become enemies: the level each rank gets, and the vehicle a rule
 * hands out. Levels turns ranks into templates, scripts the random draws and joins the resulting
 * levels into one string. The fixture's rule and settings are shared, so each test changes their
 * fields step by step and every build sees the values left by the steps before it.
 */
#include <gtest/gtest.h>

#include <deque>

#include "characters/people.h"
#include "engine/core/log.h"
#include "engine/core/random.h"
#include "map/encounters/encounter_squads.h"

namespace {

class SquadsTest : public ::testing::Test {
 protected:
  // The levels of a squad with these ranks. Random draws: the base level first, then each member's offset.
  std::string Levels(const std::vector<EnemyRank>& ranks, std::vector<float> draws) {
    // A deque keeps its elements in place when it grows, so the pointers stored in templates stay
    // valid.
    std::deque<CharacterStatTemplateSO> people;
    // The list starts with a null entry, which must add no enemy: three ranks still give three
    // levels.
    EnemyDatabase::TemplateList templates{nullptr};
    for (const EnemyRank rank : ranks) {
      people.push_back(PlainPerson("E" + std::to_string(people.size())));
      people.back().enemyRank = rank;
      templates.push_back(&people.back());
    }
    const Random::Script script(std::move(draws));
    std::vector<std::string> levels;
    for (const auto& enemy : squads.BuildEncounterEnemiesFromSquadMembers(
             EncounterSquads::BuildSquadMembersFromTemplates(templates)))
      levels.push_back(std::to_string(enemy.level));
    return Join(levels, " ");
  }

  MapActionRuleSO rule;
  MapSettings settings;
  // The run points at the rule above, so a later change to a rule field reaches the next build
  // without a new run.
  MapRun run{.mapId = "park", .rule = &rule};
  EncounterSquads squads{run, settings};
};

TEST_F(SquadsTest, LevelsGrowWithRank) {
  using enum EnemyRank;
  rule.minEnemyLevel = 4;
  rule.maxEnemyLevel = 2;  // read as 4
  // A reversed range is read as 0 to 3. Draw 0 leaves the first enemy at 4 and draw 1 lifts the
  // last to 7.
  rule.normalLevelOffsetRange = {3, 0};
  EXPECT_EQ(Levels({Normal, Elite, Normal}, {0, 0, 1, 1}), "4 7 7") << "an elite is raised to the strongest";

  rule.maxEnemyLevel = 5;
  // With no offsets only the rank counts: from base 5 the boss gets 4 more and the elite 2 more.
  rule.normalLevelOffsetRange = {0, 0};
  EXPECT_EQ(Levels({Boss, Normal, Elite}, {0}), "9 5 7") << "squads with a boss have the maximum levels";

  rule.rollBaseLevelForBossEncounters = true;
  // Draw 0 now gives base 4. The normals get 4 + 6 = 10 and 4 + 4 = 8, and the boss's own 4 + 4 is
  // raised to 10.
  rule.normalLevelOffsetRange = {2, 6};
  EXPECT_EQ(Levels({Boss, Normal, Normal}, {0, 1, 1, 0.5f}), "10 10 8")
      << "a boss is raised, no level lowered";

  rule.clampFinalEnemyLevel = true;
  rule.finalEnemyLevelRange = {6, -3};
  EXPECT_EQ(Levels({Boss, Normal}, {1}), "6 6");
  // Even a range of zeros leaves level 1, the lowest an enemy can have.
  rule.finalEnemyLevelRange = {0, 0};
  EXPECT_EQ(Levels({Normal, Elite}, {1}), "1 1");

  run.rule = nullptr;
  EXPECT_EQ(Levels({Normal}, {1}), "");
}

TEST_F(SquadsTest, TheRuleAssignsVehiclesToEnemiesWithoutOne) {
  VehicleDefinitionSO plain, wild;
  // This vehicle has no cataclysm variant, so the rule can't pick it.
  plain.variants = {{.variantId = "normal"}};
  wild.vehicleId = "wild";
  wild.variants = {{.variantId = "normal"},
                   {.variantId = "hot", .cataclysmType = CataclysmType::PyroErosion, .cataclysmLevel = 1},
                   {.variantId = "cold", .cataclysmType = CataclysmType::Frostbite, .cataclysmLevel = 1}};
  VehicleDatabaseSO garage;
  garage.vehicles = {&plain, nullptr, &wild};
  const CharacterStatTemplateSO person = PlainPerson("E");
  const auto build = [&](const VehicleDefinitionSO* own) {
    return squads
        .BuildEncounterEnemiesFromSquadMembers(
            {{.characterTemplate = &person, .vehicle = own, .vehicleVariantId = "normal", .vehicleLevel = 9}})
        .front();
  };

  settings.endlessMode.enemyVehicleDatabase = &garage;
  EXPECT_EQ(build(nullptr).vehicleId, "");
  rule.useEndlessEnemyVehicles = true;
  // Read as 2 to 7 and then capped at 3, which leaves 2 and 3. The pick is random here, hence the
  // repeated builds.
  rule.endlessEnemyVehicleLevelRange = {7, 2};
  for (int i = 0; i < 20; ++i) {
    const MapEncounterEnemyRuntime rider = build(nullptr);
    EXPECT_EQ(rider.vehicleDefinition, &wild);
    EXPECT_NE(rider.vehicleVariantId, "normal");
    EXPECT_TRUE(rider.vehicleLevel == 2 || rider.vehicleLevel == 3) << rider.vehicleLevel;
  }
  EXPECT_EQ(build(&plain).vehicleDefinition, &plain) << "an existing vehicle is kept";
  EXPECT_EQ(build(&plain).vehicleLevel, 3);

  // Candidates take precedence over the database: wild is still in the garage, yet no vehicle is
  // assigned and one warning is logged.
  settings.endlessMode.enemyVehicleCandidates = {&plain};
  const Log::Capture log;
  EXPECT_EQ(build(nullptr).vehicleId, "");
  EXPECT_EQ(log.Count(Log::Level::Warning), 1);
}

}  // namespace
