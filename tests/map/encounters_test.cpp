/*
 * Tests how enemy squads are spread over a map's nodes and how clearing them clears a node. A rule
 * supplies quotas per squad and limits per node and per map; building fills the run's two indexes,
 * by node and by encounter id, which the tests read back. Nodes that force an ambush get a
 * suitable squad even where the limits allow none. Hand-made maps cover single rules, and the
 * final test tries many seeds on the shipped maps.
 */
#include <gtest/gtest.h>

#include <set>

#include "characters/characters_scene.h"
#include "characters/people.h"
#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/core/scene.h"
#include "map/encounters/map_encounters.h"
#include "map/lands.h"
#include "map/map_profile.h"
#include "support/content.h"

namespace {

// A map with single-rat squads and an ox as the boss.
class EncountersTest : public ::testing::Test {
 protected:
  EncountersTest() {
    Random::Seed(11);
    ox.enemyRank = EnemyRank::Boss;
    database.enemies = {&rat, &ox};
    Define(pack, "pack", "rat", EnemyRank::Normal);
    Define(king, "king", "ox", EnemyRank::Boss);
    // Names a character missing from the database, so this composition can't produce a squad.
    Define(ghosts, "ghosts", "nobody", EnemyRank::Normal);
  }
  void Define(EnemySquadComposition& squad, const char* id, const char* who, EnemyRank rank) {
    squad.compositionId = id;
    squad.rules = {{.rank = rank, .count = 1, .characterIds = {who}}};
    database.squadCompositions.push_back(&squad);
  }
  // "b:pack c:pack,king", in the order of the nodes.
  std::string Build() {
    // Replaces the contents of the run that the encounters object refers to, so each build starts
    // from the current land and rule.
    run = RunOn(land, &rule);
    encounters.BuildNodeEncounters();
    std::vector<std::string> placed;
    for (const MapNodeData* node : run.graph.Nodes()) {
      std::vector<std::string> squads;
      for (const EncounterPtr& encounter : encounters.GetNodeEncounters(node->nodeId))
        squads.push_back(encounter->squadId);
      if (!squads.empty()) placed.push_back(node->nodeId + ":" + Join(squads, ","));
    }
    return Join(placed, " ");
  }

  CharacterStatTemplateSO rat = PlainPerson("rat"), ox = PlainPerson("ox");
  EnemySquadComposition pack, king, ghosts;
  Scene scene;
  EnemyDatabase& database = scene.Root().Add<EnemyDatabase>();
  MapDefinitionSO land = Land("a-b b-c c-d d-e");
  MapActionRuleSO rule;
  MapSettings settings;
  MapRun run;
  // Refers to the run and settings, so both must be declared before it.
  MapEncounters encounters{run, settings};
};

TEST_F(EncountersTest, SquadsSpreadOverAsManyNodesAsTheRuleWants) {
  // Three squads for at least three nodes leaves one squad on each of three nodes, whatever the
  // random order.
  rule.squadQuotas = {{.squadId = "pack", .count = 3}};
  rule.minEnemyNodesPerMap = 3;
  for (int i = 0; i < 100; ++i) {
    Build();
    EXPECT_EQ(run.encountersByNodeId.size(), 3u);
    EXPECT_EQ(run.encounterById.size(), 3u);
  }
  // Nine squads at two per node need all five nodes, since four would hold only eight. The quota
  // of 20 is more than fits, so the cap must hold it back.
  rule.minEnemySquadsPerMap = 9;
  rule.minEnemyNodesPerMap = 0;
  rule.squadQuotas[0].count = 20;
  rule.maxEnemySquadPerNode = 2;
  for (int i = 0; i < 100; ++i) {
    Build();
    EXPECT_GE(run.encounterById.size(), 9u);
    for (const auto& [nodeId, list] : run.encountersByNodeId) EXPECT_LE(list.size(), 2u);
  }
}

TEST_F(EncountersTest, ExcludedNodesGetNoSquads) {
  // Node b is hidden, c is a boss node and a is the start, which leaves d and e.
  land.nodes[1].nodeType = MapNodeType::Hidden;
  land.nodes[2].nodeType = MapNodeType::Boss;
  rule.minEnemySquadPerNode = rule.maxEnemySquadPerNode = 1;
  rule.includeStartNodeForEnemyAllocation = false;
  // A blank id, a squad that can't be generated and a negative count are passed over without
  // spoiling the valid quota after them.
  rule.squadQuotas = {{.squadId = " ", .count = 9},
                      {.squadId = "ghosts", .count = 9},
                      {.squadId = "king", .count = -1},
                      {.squadId = "pack", .count = 9}};
  settings.verboseLog = true;
  // Must exist before the build to catch its messages.
  const Log::Capture log;
  EXPECT_EQ(Build(), "d:pack e:pack");
  EXPECT_TRUE(log.Contains("squadId=pack"));

  // A cap of zero per node wins over minimums that ask for five squads.
  rule.minEnemySquadPerNode = rule.maxEnemySquadPerNode = 0;
  rule.minEnemySquadsPerMap = rule.minEnemyNodesPerMap = 5;
  EXPECT_EQ(Build(), "");
}

TEST_F(EncountersTest, ForcedAmbushNodesGetASquadThatCanAmbush) {
  land.nodes[1].forceEnemyAmbushOnEnter = land.nodes[2].forceEnemyAmbushOnEnter = true;
  land.nodes[2].nodeType = MapNodeType::Hidden;
  // Neither the cap of zero, nor a quota count of zero, nor the hidden type of c stops a forced
  // node from getting its squad. The ghosts come first but can't be generated, so the pack is
  // used.
  rule.maxEnemySquadPerNode = 0;
  rule.squadQuotas = {{.squadId = "ghosts"}, {.squadId = "pack", .buttonText = " ", .count = 0}};
  EXPECT_EQ(Build(), "b:pack c:pack");
  // A label of spaces counts as empty and gets the default text.
  EXPECT_EQ(encounters.GetNodeEncounters("b")[0]->buttonText, "已知敌人");

  // Falls back to random enemies when no quota squad can be generated.
  rule.squadQuotas = {{.squadId = "ghosts"}};
  rule.enemyPool = {&rat};
  // Squads made from the enemy pool have no composition and carry this fixed id.
  EXPECT_EQ(Build(), "b:forced_ambush c:forced_ambush");

  // A boss can't ambush; an ordinary squad already on the node can.
  rule.enemyPool.clear();
  land = Land("a");
  land.nodes[0].forceEnemyAmbushOnEnter = true;
  rule.minEnemySquadPerNode = rule.maxEnemySquadPerNode = 1;
  rule.squadQuotas = {{.squadId = "pack"}};
  // The pack placed by the quota already satisfies the forced ambush; a second one would read
  // "a:pack,pack".
  EXPECT_EQ(Build(), "a:pack");

  // Building without a rule still removes the encounters of the previous build.
  run.rule = nullptr;
  encounters.BuildNodeEncounters();
  EXPECT_TRUE(run.encounterById.empty());
}

TEST_F(EncountersTest, ANodeIsClearedWithItsLastSquad) {
  // The rule has no quotas and no node forces an ambush, so the map starts empty.
  Build();
  EXPECT_FALSE(encounters.TryInjectEncounterFromComposition("nowhere", "pack", ""));
  EXPECT_FALSE(encounters.TryInjectEncounterFromComposition("b", "ghosts", ""));
  EXPECT_TRUE(encounters.TryInjectEncounterFromComposition("b", "pack", ""));
  EXPECT_TRUE(encounters.TryInjectEncounterFromComposition("b", "king", "牛魔王"));
  ASSERT_EQ(encounters.GetEncounterCount("b"), 2);
  // Ids are numbered in order of success: the two failed calls took no number, so the pack is 0001
  // and the king 0002.
  const EncounterPtr king = encounters.TryGetEncounter("park_enc_0002");
  ASSERT_TRUE(king);
  EXPECT_EQ(king->buttonText, "牛魔王");
  EXPECT_TRUE(MapEncounters::IsBossEncounter(king.get()));

  // An unknown id is ignored.
  encounters.MarkEncounterCleared("park_enc_0009");
  encounters.MarkEncounterCleared("park_enc_0002");
  EXPECT_TRUE(king->cleared);
  // The pack is still standing on b, so beating the boss alone doesn't clear the node.
  EXPECT_FALSE(run.known.clearedNodeIds.contains("b"));
  encounters.MarkEncounterCleared("park_enc_0001");
  EXPECT_TRUE(run.known.clearedNodeIds.contains("b"));
}

// For any seed: an evacuation node exists, squad counts are within the rule's limits, start and hidden nodes
// are empty, and every forced-ambush node has a squad.
TEST(Lands, GetEncountersWithinTheirRulesLimits) {
  LoadContent();
  Scene scene;
  // The encounters need the character managers in the scene to generate enemies.
  BuildCharacterManagers(scene.Root());
  for (const MapProfile* profile : Definitions::All<MapProfile>()) {
    ASSERT_TRUE(profile->actionRule) << profile->mapId;
    const MapActionRuleSO& rule = *profile->actionRule;
    const MapSettings settings;
    // Stops at the first failing seed, which the trace names, instead of repeating the failure for
    // the rest.
    for (uint64_t seed = 0; seed < 1000 && !HasFailure(); ++seed) {
      SCOPED_TRACE(fmt::format("{}, seed {}", profile->mapId, seed));
      // Seeding before the run is created makes both its setup and the squad placement repeatable.
      Random::Seed(seed);
      MapRun run = RunOn(*profile->mapDefinition, &rule);
      MapEncounters encounters(run, settings);
      encounters.BuildNodeEncounters();
      const MapGraph& graph = run.graph;
      EXPECT_FALSE(graph.FindPath(graph.StartNodeId(), graph.EvacNodeId()).empty());

      int squads = 0, nodes = 0, ambushes = 0;
      for (const MapNodeData* node : graph.Nodes()) {
        const EncounterList& here = encounters.GetNodeEncounters(node->nodeId);
        squads += int(here.size());
        nodes += !here.empty();
        const bool forced = node->forceEnemyAmbushOnEnter;
        const bool ready = std::ranges::any_of(
            here, [](const EncounterPtr& encounter) { return MapEncounters::CanAmbush(*encounter); });
        EXPECT_TRUE(ready || !forced) << node->nodeId;
        ambushes += forced;
        const bool forbidden =
            graph.RequiresNodeDiscovery(node->nodeId) || node->nodeId == graph.StartNodeId();
        // A forced ambush may add one squad above the cap. With a cap of 2, an ordinary node holds
        // up to 2 and a forced one 3, while a start or hidden node holds 0, or 1 if forced.
        EXPECT_LE(int(here.size()), (forbidden ? 0 : rule.MaxEnemySquadPerNode()) + forced) << node->nodeId;
      }
      // Uses the rule's accessor functions, so the limits compared are the values the rule
      // reports, not its raw fields.
      EXPECT_GE(squads, rule.MinEnemySquadsPerMap());
      EXPECT_GE(nodes, rule.MinEnemyNodesPerMap());
      // Quotas bound the total too, apart from one extra squad for each forced node.
      EXPECT_LE(squads, EncounterCapacities::GetTotalQuotaCount(rule) + ambushes);
    }
  }
}

}  // namespace
