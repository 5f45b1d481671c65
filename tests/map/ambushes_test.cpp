/*
 * Exercises enemy ambushes on arrival at a node and during a stay on it. The fixture opens a
 * four-node map and collects the ids of ambushing encounters from an event. Tests place squads,
 * set the chance to 1 so that no roll is left to luck, let time pass and ask how many attacks
 * came. An ambush blocks node input, so the counting helper also lifts the block to let the next
 * move start.
 */
#include <gtest/gtest.h>

#include "engine/core/clock.h"
#include "items/exploration_bonuses.h"
#include "kit/ui_manager.h"
#include "map/expedition.h"

namespace {

struct Collection : IExplorationBonuses {
  Collection() { Provide(); }
  const ExplorationBonuses& Values() const override { return values; }
  ExplorationBonuses values;
};

class AmbushesTest : public ::testing::Test {
 protected:
  AmbushesTest() {
    trip.map.OpenMap("park");
    listening =
        trip.map.OnEnemyAmbushTriggered.Subscribe([this](const std::string& id) { attackers.push_back(id); });
  }
  EncounterPtr Place(const char* nodeId, EnemyRank rank = EnemyRank::Normal) {
    MapEncounterEnemyRuntime enemy;
    enemy.rank = rank;
    EncounterPtr encounter = trip.map.encounters.CreateNodeEncounter(nodeId, "pack", "", {enemy});
    trip.map.encounters.Add(encounter);
    return encounter;
  }
  // Counts the ambushes since the last call, and unblocks input as a battle or an escape would.
  size_t Attacks() {
    trip.map.SetNodeInputBlocked(false);
    return std::exchange(attackers, {}).size();
  }

  Expedition trip{"a-b b-c c-d"};
  MapSettings& settings = trip.map.settings;
  std::vector<std::string> attackers;
  // Declared last, so the subscription ends before the list its handler writes to is destroyed.
  Subscription listening;
};

TEST_F(AmbushesTest, ForcedAmbushRepeatsOnEachArrivalUntilCleared) {
  PlaceOf(trip.land, "b").forceEnemyAmbushOnEnter = true;
  Collection collection;
  collection.values.mapStartAmbushGraceSeconds = 60;
  trip.Pass(100);
  // Restarts the 60-second grace at a clock reading past 100, so a grace measured from clock zero
  // would already be over.
  trip.map.run.currentMapOpenedTime = Clock::Now();
  settings.enemyAmbushOnEnterChance = 1;
  Place("b", EnemyRank::Boss);
  trip.map.TryMoveToNode("b");
  trip.Pass(2);
  // Node b forces an ambush, so the boss's rank is what prevents it here.
  EXPECT_EQ(Attacks(), 0u) << "bosses never ambush";

  const EncounterPtr pack = Place("b");
  Place("a");
  // The chance is 1, but only a few seconds of the grace have gone by and node a forces nothing.
  trip.map.TryMoveToNode("a");
  trip.Pass(2);
  EXPECT_EQ(Attacks(), 0u) << "within the grace period";
  // The way to d leads through b, where the forced ambush ignores the grace and cuts the walk
  // short.
  trip.map.TryMoveToNode("d");
  trip.Pass(2);
  EXPECT_EQ(trip.map.CurrentNodeId(), "b") << "the walk ends there";
  EXPECT_EQ(attackers, std::vector{pack->encounterId});
  EXPECT_TRUE(trip.map.IsNodeInputBlocked());
  EXPECT_FALSE(trip.bar.shown);
  EXPECT_EQ(Attacks(), 1u);

  // With the pack cleared and only the boss left, the same walk passes through b.
  pack->cleared = true;
  trip.map.TryMoveToNode("d");
  trip.Pass(4);
  EXPECT_EQ(trip.map.CurrentNodeId(), "d");
}

TEST_F(AmbushesTest, StayingOnANodeRollsPeriodically) {
  settings.enemyAmbushStayCheckInterval = 10;
  settings.enemyAmbushStayChance = 1;
  Place("a");
  trip.Pass(9.9f);
  EXPECT_EQ(Attacks(), 0u);
  trip.map.SetMapPaused(true);
  trip.Pass(30);
  trip.map.SetMapPaused(false);
  // Without the reset, 9.9 seconds before the pause and 9.9 after it would pass the 10-second
  // interval.
  trip.Pass(9.9f);
  EXPECT_EQ(Attacks(), 0u) << "a pause resets the stay timer";
  trip.Pass(0.2f);
  EXPECT_EQ(Attacks(), 1u);
  // The attack restarted the timer too, so the next roll is again a full interval away.
  trip.Pass(9.9f);
  EXPECT_EQ(Attacks(), 0u);
  trip.map.EnterResultResolutionState();
  trip.Pass(30);
  EXPECT_EQ(Attacks(), 0u);
}

TEST_F(AmbushesTest, OpenPanelsPreventAmbushesExceptTheLootPanel) {
  struct Sheet : UIPanel {
    bool BlocksWorldInput() const override { return true; }
  };
  // Blocks world input just like the sheet, so the exemption must come from its being the loot
  // panel.
  struct Loot : UIPanel, IMapSearchLootPanel {
    Loot() { Provide(); }
    bool BlocksWorldInput() const override { return true; }
    void ShowDrops(MapSearchLootPanelContext) override {}
    void Hide() override { Close(); }
    std::optional<Vec2Int> TryGetLootGridSize() const override { return Vec2Int{}; }
  };
  UIManager& panels = trip.scene.Root().Add<UIManager>();
  BuildPanelLayers(trip.scene.Root(), panels);
  UIPanel& sheet = AddPanel<Sheet>(panels, UILayer::Base);
  UIPanel& loot = AddPanel<Loot>(panels, UILayer::Base);
  settings.enemyAmbushStayCheckInterval = 1;
  settings.enemyAmbushStayChance = 1;
  Place("a");
  // With both panels open, five intervals at a chance of 1 bring nothing; the sheet alone holds
  // the ambush back, as closing it shows.
  sheet.Open();
  loot.Open();
  trip.Pass(5);
  EXPECT_EQ(Attacks(), 0u);
  sheet.Close();
  trip.Pass(1.1f);
  EXPECT_EQ(Attacks(), 1u);
  // The ambush closes the loot panel itself.
  EXPECT_FALSE(loot.IsOpen());
}

}  // namespace
