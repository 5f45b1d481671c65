/*
 * Proves on the game's real maps that quests can be finished and their screens read. One test
 * rebuilds the rules of each map with quests for a thousand seeds and asks what stands in a
 * quest's way; the other enters the maps, opens dialogs in several states, meets the bosses and
 * scrolls through the quest log. Both move quests along by writing progress to the save, and since
 * offers depend on it, that happens before a map is built or entered.
 */
#include "engine/core/random.h"
#include "kit/ui_manager.h"
#include "map/quests/quest_pickups.h"
#include "map/quests/quest_trip.h"
#include "map_screens/map_event_panel.h"

namespace {

// The nodes that the party can walk to and return from, never crossing a boss node.
NodeIdSet WalkableNodes(const MapGraph& graph) {
  NodeIdSet reached{graph.StartNodeId()};
  for (std::vector<std::string> open{graph.StartNodeId()}; !open.empty();) {
    const std::string from = std::move(open.back());
    open.pop_back();
    // A boss node is reached but not passed: it stays in the set as a goal, while nodes that lie
    // only behind it don't get in.
    if (graph.GetRuntimeNodeType(from) == MapNodeType::Boss) continue;
    // insert tells whether the node is new, so each is queued once and loops in the graph come to
    // an end.
    for (const std::string& to : graph.Neighbors(from))
      if (reached.insert(to).second) open.push_back(to);
  }
  std::erase_if(reached,
                [&](const std::string& id) { return graph.FindPath(id, graph.EvacNodeId()).empty(); });
  return reached;
}

// The map's build without its views, which take most of its time.
void BuildRules(MapController& map, const MapProfile& profile) {
  // A fresh run drops what the previous seed left. The order below matters: special nodes are
  // chosen on the built graph, and the later steps work on that result.
  map.run = {.mapId = profile.mapId, .definition = profile.mapDefinition, .rule = profile.actionRule};
  map.quests.SetActiveQuestDefinitions(&profile);
  map.run.graph.BuildDataGraph(*profile.mapDefinition);
  map.run.graph.SelectRuntimeSpecialNodes(*profile.mapDefinition);
  map.encounters.BuildNodeEncounters();
  map.search.AssignRuntimeSearchRooms();
  map.quests.BuildQuestRuntimes();
  QuestPickups::BuildMapQuestSessionPickups(map.run);
}

struct QuestContentTest : QuestTest {
  // Empty, or why the quest can't be finished in this run.
  std::string Obstacle(const MapQuestDefinitionSO& wanted, const NodeIdSet& walkable) {
    const auto& quests = map.run.activeQuestRuntimes;
    const auto offered = std::ranges::find(quests, &wanted, &MapQuestRuntime::definition);
    if (offered == quests.end() || !walkable.contains(offered->npcNodeId)) return "no NPC";
    if (wanted.HasQuestBossReward() && !walkable.contains(wanted.bossNodeId)) return "no way to the boss";
    for (const std::string& nodeId : wanted.requirement.clearedNodeIds)
      if (!walkable.contains(nodeId) || EnemiesOn(nodeId.c_str()).empty())
        return "nothing to clear on " + nodeId;
    int copies = 0;
    for (const auto& pickup : map.run.mapQuestSessionPickups) {
      if (pickup->questId != wanted.QuestId() || !walkable.contains(pickup->nodeId)) continue;
      // Asking for the loot generates it and puts the copy into its grid. A copy that found no
      // room there has a different grid or none and isn't counted. If 3 are needed and one lies
      // behind a boss, 2 remain, which is too few.
      const SearchRecordPtr loot = Loot(pickup->nodeId);
      copies += pickup->itemRuntime->Grid() == loot->gridData.get();
    }
    const bool enough = !wanted.requirement.MapSessionItem() || copies >= wanted.requirement.ItemCount();
    return enough ? "" : "too few pickups";
  }
  // Finishes the first quests of the map's chains, or takes that back.
  void SetPrerequisites(const MapProfile& land, State state) {
    for (const MapQuestDefinitionSO* one : land.questDefinitions)
      for (const std::string& id : one->unlockPrerequisiteQuestIds) saves.SetMapQuestProgressState(id, state);
  }
};

TEST_F(QuestContentTest, EveryQuestCanBeFinishedOnAThousandSeeds) {
  std::set<const MapQuestDefinitionSO*> checked;
  for (const MapProfile* land : Definitions::All<MapProfile>()) {
    if (land->questDefinitions.empty()) continue;
    for (uint64_t seed = 0; seed < 1000; ++seed) {
      // Even seeds check the quests without prerequisites, odd seeds those that the finished ones
      // unlock. A quest that both has a prerequisite and is one would be passed over on both, and
      // the count at the end would show it.
      const bool late = seed % 2;
      SetPrerequisites(*land, late ? State::BossDefeated : State::NotStarted);
      Random::Seed(seed);
      BuildRules(map, *land);
      const NodeIdSet walkable = WalkableNodes(map.run.graph);
      for (const MapQuestDefinitionSO* one : land->questDefinitions) {
        if (one->ProgressState() == State::BossDefeated ||
            (!late && !one->unlockPrerequisiteQuestIds.empty()))
          continue;
        ASSERT_EQ(Obstacle(*one, walkable), "") << one->QuestId() << ", seed " << seed;
        checked.insert(one);
      }
    }
  }
  EXPECT_EQ(checked.size(), Definitions::All<MapQuestDefinitionSO>().size());
}

TEST_F(QuestContentTest, EveryBossAppearsAndEveryTextFits) {
  using Texts = std::vector<std::string>;
  for (const MapProfile* land : Definitions::All<MapProfile>()) {
    for (const MapQuestDefinitionSO* one : land->questDefinitions) {
      SCOPED_TRACE(one->QuestId());
      Enter(land->mapId);
      const auto& quests = map.run.activeQuestRuntimes;
      const std::string npc = std::ranges::find(quests, one, &MapQuestRuntime::definition)->npcNodeId;
      for (State state : {State::NotStarted, State::Accepted, State::BossDefeated}) {
        saves.SetMapQuestProgressState(one->QuestId(), state);
        UIManager::Require().Open<MapEventPanel>(MapQuestPanelContext{map, npc});
        Hold(0.2f);
        EXPECT_TRUE(See(one->NpcName()));
        EXPECT_EQ(driver.Hindrances(), Texts());
      }
      if (!one->HasQuestBossReward()) continue;
      saves.SetMapQuestProgressState(one->QuestId(), State::BossUnlocked);
      Enter(land->mapId);
      EXPECT_TRUE(MapEncounters::IsBossEncounter(EnemiesOn(one->bossNodeId.c_str()).at(0).get()));
      // Leaves the quest finished, so that a later one that depends on it is offered in its turn.
      saves.SetMapQuestProgressState(one->QuestId(), State::BossDefeated);
    }
    for (const MapRandomBossEncounterRule& boss : land->actionRule->randomBossEncounterRules) {
      // Scripts the rolls to 0 while this scope lasts, so that a boss with a small chance appears
      // too. It has to exist before Enter, which makes the rolls.
      const Random::Script lucky({0});
      Enter(land->mapId);
      const EncounterPtr spawned = EnemiesOn(boss.nodeId.c_str()).at(0);
      EXPECT_NE(map.randomBosses.HandleRandomBossEncounterVictory(spawned->encounterId), "") << land->mapId;
    }
  }

  modes.ExitToMainMenu();
  Tap("任务");
  const std::string lastRow = "#Quest_" + map.GetTrackedQuestViewModels().rbegin()[1].questId;
  for (const MapQuestDefinitionSO* one : Definitions::All<MapQuestDefinitionSO>())
    saves.SetMapQuestProgressState(one->QuestId(), State::Accepted);
  // Six drags of 800 pixels bring the row noted above into view, and the texts are checked at each
  // stop on the way.
  for (int page = 0; page < 6; ++page) {
    Hold(1);
    EXPECT_EQ(driver.Hindrances(), Texts());
    Drag("@540,1500", "@540,700");
  }
  EXPECT_TRUE(See(lastRow));
}

}  // namespace
