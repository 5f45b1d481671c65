/*
 * Checks how enemy squads are drawn from a small database. Each test describes a squad by rank
 * rules, generates it and looks at the chosen templates, vehicles or created characters. The
 * fixture holds three normal enemies and one boss, few enough that uniqueness, missing ranks and
 * exhausted pools show at once. Results land in a shared member list that every generation through
 * the fixture's helper passes along.
 */
#include "characters/enemy_database.h"

#include <gtest/gtest.h>

#include <map>

#include "characters/people.h"
#include "engine/core/log.h"
#include "engine/core/random.h"

namespace {

using TemplateList = EnemyDatabase::TemplateList;

struct EnemyDatabaseTest : testing::Test {
  EnemyDatabaseTest() {
    // A fixed seed makes the statistical checks below repeatable.
    Random::Seed(5);
    for (const char* id : {"rat", "dog", "crow"}) people.push_back(PlainPerson(id));
    people.push_back(PlainPerson("ox"));
    people.back().enemyRank = EnemyRank::Boss;
    // The database keeps pointers into the vector, so they are taken only after the last
    // push_back; a later one could move the elements and leave them dangling.
    for (const CharacterStatTemplateSO& person : people) database.enemies.push_back(&person);
  }

  bool Generate(const EnemySquadComposition& squad, const TemplateList* pool = nullptr) {
    return database.TryGenerateSquadMembersByComposition(&squad, members, pool);
  }
  static EnemySquadComposition Squad(const char* id, std::vector<EnemySquadRankRule> rules) {
    EnemySquadComposition squad;
    squad.compositionId = id;
    squad.compositionName = std::string(id) + " gang";
    squad.rules = std::move(rules);
    return squad;
  }

  std::vector<CharacterStatTemplateSO> people;
  EnemyDatabase database;
  std::vector<EnemySquadMemberResult> members;
};

TEST_F(EnemyDatabaseTest, UniqueRulesNeverRepeatATemplate) {
  // A negative count adds nobody, so the size is 2 + 1 + 0 = 3. That uses up all three normal
  // enemies, and any repeat, even across two rules, would leave fewer than three distinct
  // templates.
  const auto twoRules = Squad("a", {{.count = 2}, {.count = 1}, {.count = -2}});
  EXPECT_EQ(twoRules.GetSquadSize(), 3);
  for (int i = 0; i < 20; ++i) {
    ASSERT_TRUE(Generate(twoRules));
    std::set<const CharacterStatTemplateSO*> distinct;
    for (const EnemySquadMemberResult& member : members) distinct.insert(member.characterTemplate);
    EXPECT_EQ(distinct.size(), 3u);
  }
  // Four distinct normal enemies are needed, but there are three.
  EXPECT_FALSE(Generate(Squad("b", {{.count = 2}, {.count = 2}})));
  // Ids match after trimming and without regard to case. Without uniqueness the one dog fills all
  // five places.
  EXPECT_TRUE(Generate(Squad("c", {{.count = 5, .characterIds = {" DOG "}, .unique = false}})));
  EXPECT_EQ(members.back().characterTemplate->characterID, "dog");

  const TemplateList onlyRats{&people[0]};
  EXPECT_FALSE(Generate(twoRules, &onlyRats));
  EXPECT_TRUE(Generate(Squad("d", {{.count = 1, .characterIds = {"crow"}}}), &onlyRats));  // ignores the pool
  // No enemy has the elite rank, so the whole generation fails, as it does for a squad without
  // rules.
  EXPECT_FALSE(Generate(Squad("e", {{.rank = EnemyRank::Elite}})));
  EXPECT_FALSE(Generate(Squad("f", {})));
}

TEST_F(EnemyDatabaseTest, DuplicateInThePoolCannotFillAUniqueRule) {
  // Uniqueness goes by template and not by position in the pool: two entries for the rat still
  // provide one member.
  const TemplateList ratTwice{&people[0], &people[0]};
  EXPECT_FALSE(Generate(Squad("a", {{.count = 2}}), &ratTwice));
}

TEST_F(EnemyDatabaseTest, DrawsFollowSpawnWeights) {
  const auto countDraws = [&](std::vector<float> weights) {
    // The ox keeps its own weight, but its boss rank keeps it out of these normal draws.
    for (size_t i = 0; i < weights.size(); ++i) people[i].enemySpawnWeight = weights[i];
    std::map<std::string, int> counts;
    for (int i = 0; i < 2000; ++i) {
      EXPECT_TRUE(Generate(Squad("a", {{.count = 1}})));
      ++counts[members[0].characterTemplate->characterID];
    }
    return counts;
  };
  auto counts = countDraws({-5, 1, 3});  // a negative weight counts as 0
  EXPECT_EQ(counts["rat"], 0);
  // Weights 1 and 3 give the crow three quarters of 2000 draws, which is 1500.
  EXPECT_NEAR(counts["crow"], 1500, 100);
  counts = countDraws({0, 0, 0});
  // When all weights are 0 the draw is even: 2000 / 3 is about 667.
  EXPECT_NEAR(counts["rat"], 667, 100);
}

TEST_F(EnemyDatabaseTest, VehiclesFollowTheRule) {
  VehicleDefinitionSO bike, ghost;
  bike.variants = {{.variantId = "plain"},
                   {.variantId = "hot", .cataclysmType = CataclysmType::PyroErosion, .cataclysmLevel = 1}};
  ghost.variants = {{.variantId = " ", .cataclysmType = CataclysmType::PyroErosion}};
  // Only one variant can be chosen: the ghost's has a blank id, and the bike's plain one lacks the
  // requested cataclysm. The level bounds are reversed and out of range, yet they produce levels 1
  // to 3.
  EnemySquadRankRule rule{.count = 1,
                          .vehicleCandidates = {&ghost, &bike},
                          .vehicleCataclysmTypes = {CataclysmType::PyroErosion},
                          .minVehicleLevel = 5,
                          .maxVehicleLevel = 0};
  std::set<int> levels;
  for (int i = 0; i < 50; ++i) {
    ASSERT_TRUE(Generate(Squad("a", {rule})));
    EXPECT_EQ(members[0].vehicle, &bike);
    EXPECT_EQ(members[0].vehicleVariantId, "hot");
    levels.insert(members[0].vehicleLevel);
  }
  EXPECT_EQ(levels, (std::set<int>{1, 2, 3}));

  Log::Capture log;
  rule.vehicleCandidates = {&ghost};
  EXPECT_TRUE(Generate(Squad("a", {rule})));  // no vehicle
  EXPECT_FALSE(members[0].HasVehicle());
  EXPECT_TRUE(log.Contains("Vehicle rule has no valid vehicle variants. rank=Normal"));
}

TEST_F(EnemyDatabaseTest, RandomSquadsFallBackToThePool) {
  const auto impossible = Squad("impossible", {{.rank = EnemyRank::Elite, .count = 2}});
  const auto pair = Squad("pair", {{.count = 2}});
  const auto bossPair = Squad("boss", {{.rank = EnemyRank::Boss}, {.count = 1}});
  database.squadCompositions = {&impossible, &pair, &bossPair};
  for (int i = 0; i < 10; ++i) {
    // A composition that cannot be filled or lacks the requested boss must not spoil the result,
    // so every round has to return two members with the boss in front.
    const TemplateList squad = database.GenerateSquad(2, nullptr, true);
    ASSERT_EQ(squad.size(), 2u);
    EXPECT_EQ(squad[0]->enemyRank, EnemyRank::Boss);
    EXPECT_EQ(database.GenerateSquad(2, nullptr, false).size(), 2u);
  }
  EXPECT_EQ(database.GenerateSquad(9, nullptr, false).size(), 4u);  // every template once
  const TemplateList emptyPool;
  // An empty pool gives an empty squad, whereas a null pool means the whole database.
  EXPECT_TRUE(database.GenerateSquad(3, &emptyPool, false).empty());
  // The lookup also accepts the composition's name, ignoring case.
  EXPECT_EQ(database.GetCompositionById("PAIR GANG"), &pair);
  EXPECT_EQ(database.GetCompositionById(" "), nullptr);
}

TEST_F(EnemyDatabaseTest, CreatesRuntimesAtTheRequestedLevel) {
  PhaseWithLevelCap phase(30);
  people[0].characterName = "大耗子";
  const auto levelOf = [&](int level, bool ignoreCaps) {
    return database.CreateRuntime(&people[0], level, ignoreCaps)->Level();
  };
  EXPECT_EQ(levelOf(0, false), 1);
  EXPECT_EQ(levelOf(40, false), 30);
  EXPECT_EQ(levelOf(80, true), 80);
  EXPECT_EQ(database.CreateRuntime(&people[0], 1)->CharacterName(), "大耗子");  // never an id
  EXPECT_EQ(database.CreateRuntime(nullptr, 1), nullptr);
  // Without repeats the four templates limit the result, even though nine were asked for; with
  // repeats all nine are created.
  EXPECT_EQ(database.CreateRandomRuntimes(9, true, 1).size(), 4u);
  EXPECT_EQ(database.CreateRandomRuntimes(9, false, 1).size(), 9u);
}

}  // namespace
