/*
 * Checks the list of things a player can do on a map node, the order of events when one is
 * clicked, and when the on-screen list may be refreshed. The first test builds lists straight from
 * a hand-made run. The others open a map through an expedition and watch its action bar, whose
 * shown flag tells whether a refresh got through.
 */
#include <gtest/gtest.h>

#include "map/expedition.h"

namespace {

EncounterPtr Squad(const std::string& id, const std::string& label = "", bool cleared = false) {
  auto squad = std::make_shared<MapNodeEncounterRuntime>();
  squad->encounterId = id;
  squad->buttonText = label;
  squad->cleared = cleared;
  return squad;
}

// Flattens a list to one line per action: type, label, payload. An empty payload leaves a trailing
// space, which the expected strings keep.
std::string Listed(const MapNodeActionList& actions) {
  std::vector<std::string> lines;
  for (const MapNodeActionConfig& action : actions)
    lines.push_back(NameOf(action.actionType) + " " + action.buttonText + " " + action.payload);
  return Join(lines, "\n");
}

TEST(MapNodeActions, ListsGeneratedAndConfiguredActions) {
  MapDefinitionSO land = Land("a-b b-c c-d");
  // The run takes its evacuation node from the candidates, so b gets the Evacuate action and c,
  // though typed Evac, does not.
  land.evacNodeCandidates = {"b"};
  PlaceOf(land, "c").nodeType = MapNodeType::Evac;  // not selected as this run's evacuation node
  PlaceOf(land, "b").actions = {MapNodeActionConfig::Create(MapNodeActionType::Search, "翻暗处", "stash"),
                                MapNodeActionConfig::Create(MapNodeActionType::BeastTrap, "", "water")};
  MapRun run = RunOn(land);
  // The three squads cover a custom label, a cleared squad that turns into a loot search keyed by
  // its id, and an empty label that gets the default text.
  run.encountersByNodeId["b"] = {Squad("e1", "硬茬子"), Squad("e2", "", true), Squad("e3")};
  EXPECT_EQ(Listed(MapNodeActions::BuildRuntimeActionList(run, "b")),
            "Search Search \n"
            "KnownEnemy 硬茬子 e1\n"
            "Search Search Loot encounterLoot:e2\n"
            "KnownEnemy 已知敌人 e3\n"
            "Search 翻暗处 stash\n"
            "BeastTrap 捕兽点 water\n"
            "Evacuate Evacuate ");
  EXPECT_EQ(Listed(MapNodeActions::BuildRuntimeActionList(run, "c")), "Search Search ");

  const auto stash = std::make_shared<MapSearchLootRecordRuntime>();
  stash->openedOnce = true;
  // The record is filed under the key built from node and payload, so it marks the search at index
  // 4 as opened and not the generated one at index 0, whose payload is empty.
  run.searchLootByActionKey[MapSearch::BuildSearchActionKey(run, "b", {.payload = "stash"})] = stash;
  const MapNodeActionList actions = MapNodeActions::BuildRuntimeActionList(run, "b");
  EXPECT_FALSE(actions.at(0).openedOnce);
  EXPECT_TRUE(actions.at(4).openedOnce) << "a search of the land's own shows that it was opened, too";

  MapActionRuleSO rule;
  run.rule = &rule;
  EXPECT_EQ(MapNodeActions::BuildRuntimeActionList(run, "a").at(0).buttonText, "搜索");
  rule.alwaysShowSearchButton = false;
  EXPECT_EQ(MapNodeActions::BuildRuntimeActionList(run, "a").at(0).buttonText, "Search");
}

TEST(MapNodeActions, ClickEventsFollowTheListRefresh) {
  Expedition trip("a-b");
  ASSERT_TRUE(trip.map.OpenMap("park"));
  trip.map.encounters.Add(Squad("e1"));
  std::vector<std::string> told;
  Subscription plain = trip.map.OnNodeActionClicked.Subscribe(
      [&](MapNodeActionType type, const std::string& node) { told.push_back(NameOf(type) + "@" + node); });
  Subscription full = trip.map.OnNodeActionClickedWithPayload.Subscribe(
      [&](MapNodeActionType, const std::string&, const std::string& payload) { told.push_back(payload); });
  int lists = 0;
  // The bar is hidden before the press, so this handler counts 1 only if the list was shown again
  // before the event was raised.
  Subscription later = trip.map.OnNodeActionClicked.Subscribe(
      [&](MapNodeActionType, const std::string&) { lists += trip.bar.shown; });

  trip.bar.shown = false;
  trip.bar.Press(0);
  EXPECT_EQ(lists, 1);
  EXPECT_EQ(told, (std::vector<std::string>{"Search@a", ""}));
  // A paused map swallows the press, so the two entries from the first click remain the only ones.
  trip.map.SetMapPaused(true);
  trip.bar.Press(0);
  EXPECT_EQ(told.size(), 2u);
}

// A list shown during a battle or a move would let the player do two things at once.
TEST(MapNodeActions, RefreshIsSkippedDuringBattlesAndMoves) {
  Expedition trip("a-b b-c");
  ASSERT_TRUE(trip.map.OpenMap("park"));
  // Hiding the bar first makes the result depend on this one refresh.
  const auto appears = [&](const std::string& node) {
    trip.bar.shown = false;
    trip.map.RefreshNodeActionButtons(node);
    return trip.bar.shown;
  };
  EXPECT_TRUE(appears("a"));
  // A refresh is accepted only for the node the party stands on.
  for (const char* node : {"b", "", "nowhere"}) EXPECT_FALSE(appears(node)) << node;
  {
    struct Host : IMapHost {
      Host() { Provide(); }
      bool IsInMapMode() const override { return inMap; }
      void EnterMapFromDesc(const std::string&) override {}
      bool inMap = false;
    } host;
    EXPECT_FALSE(appears("a"));
    host.inMap = true;
    EXPECT_TRUE(appears("a"));
  }
  // The party still counts as being on its way, so even the node it left gets no list until the
  // arrival at c.
  trip.map.TryMoveToNode("c");
  EXPECT_FALSE(appears("a"));
  trip.Pass(2);
  EXPECT_TRUE(appears("c"));
  trip.map.EnterResultResolutionState();
  EXPECT_FALSE(appears("c"));
}

}  // namespace
