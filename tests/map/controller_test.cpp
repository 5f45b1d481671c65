/*
 * Drives the map controller through its life: finding a map by id, opening and reopening it,
 * pausing, running out of time and entering the result state. The tests call the controller of a
 * small expedition and compare its state with the events it raises. Opening a map starts a fresh
 * run, while the result state ends movement and pause and locks input until another map is opened.
 * The last two tests check how collection bonuses and the party reach a running map.
 */
#include <gtest/gtest.h>

#include "characters/people.h"
#include "characters/player_manager.h"
#include "items/exploration_bonuses.h"
#include "map/expedition.h"
#include "support/content.h"

namespace {

TEST(MapController, ResolvesMapIds) {
  LoadContent();
  Expedition trip("a-b");
  MapDefinitionSO other = Land("x-y");
  MapProfile second = trip.profile;  // duplicate id: ignored
  second.mapDefinition = &other;
  // A null entry in the list is skipped during the search.
  trip.map.mapProfiles = {nullptr, &trip.profile, &second};
  std::string opened;
  Subscription changed = trip.map.OnMapChanged.Subscribe([&](const std::string& id) { opened += id + " "; });

  EXPECT_FALSE(trip.map.OpenMap("gone"));
  EXPECT_EQ(trip.map.CurrentMapId(), "");
  ASSERT_TRUE(trip.map.OpenMap("park"));
  EXPECT_EQ(trip.map.CurrentNodeId(), "a");
  // A failed open leaves the current run untouched.
  EXPECT_FALSE(trip.map.OpenMap("PARK"));
  EXPECT_TRUE(trip.map.IsBuilt());
  EXPECT_EQ(trip.map.CurrentMapId(), "park");

  // With a fallback, an unknown id opens the fallback map but keeps the requested name, and an
  // empty id is reported as "default".
  trip.map.fallbackMapDefinition = &other;
  EXPECT_TRUE(trip.map.OpenMap("gone"));
  EXPECT_TRUE(trip.map.OpenMap(""));
  EXPECT_EQ(trip.map.CurrentNodeId(), "x");
  // The tutorial id is matched regardless of case, goes ahead of the fallback and is reported in
  // lower case.
  EXPECT_TRUE(trip.map.OpenMap("TUTORIAL_intro"));
  EXPECT_EQ(trip.map.CurrentNodeId(), "tut_start");
  EXPECT_EQ(opened, "park gone default tutorial_intro ");

  // Unlike an unknown id, a missing node template makes the open fail with the old map already
  // gone.
  trip.map.view.nodeViewTemplate = nullptr;
  EXPECT_FALSE(trip.map.OpenMap("park"));
  EXPECT_FALSE(trip.map.IsBuilt());
}

TEST(MapController, OpeningAMapResetsTheRun) {
  Expedition trip("a-b b-c");
  ASSERT_TRUE(trip.map.OpenMap("park"));
  trip.map.TryMoveToNode("c");
  trip.Pass(1.5f);
  trip.map.MarkCurrentNodeCleared();
  trip.map.EnterResultResolutionState();
  ASSERT_TRUE(trip.map.OpenMap("park"));
  EXPECT_EQ(trip.map.CurrentNodeId(), "a");
  EXPECT_EQ(trip.PartyX(), 0);
  EXPECT_EQ(trip.map.run.known.visitedNodeIds, NodeIdSet{"a"});
  EXPECT_TRUE(trip.map.run.known.clearedNodeIds.empty());
  // The start node and its neighbour are revealed again; nothing seen on the earlier walk carries
  // over.
  EXPECT_EQ(trip.map.run.known.revealedNodeIds, (NodeIdSet{"a", "b"}));
  EXPECT_FALSE(trip.map.IsResolvingMapResult());
  EXPECT_FALSE(trip.map.IsNodeInputBlocked());
}

TEST(MapController, OpensTheDefaultMapOnEnableUnlessSkipped) {
  Expedition trip("a-b");
  trip.map.settings.buildOnEnable = true;
  trip.content.SetActive(false);
  // The skip is used up by the next activation, so the one after that opens the default map.
  trip.map.SkipNextOnEnableAutoOpen();
  trip.content.SetActive(true);
  EXPECT_FALSE(trip.map.IsBuilt());
  trip.content.SetActive(false);
  trip.content.SetActive(true);
  EXPECT_TRUE(trip.map.IsBuilt());
}

TEST(MapController, PauseAndResultBlockInput) {
  Expedition trip("a-b b-c");
  std::string heard;
  Subscription paused = trip.map.OnMapPauseChanged.Subscribe([&](bool now) { heard += now ? 'P' : 'r'; });
  // Without an open map this raises no event, which is why the log below starts with the later
  // pause.
  trip.map.SetMapPaused(true);  // nothing is open yet
  ASSERT_TRUE(trip.map.OpenMap("park"));
  trip.map.SetMapPaused(true);
  // Repeating the current state raises no second event.
  trip.map.SetMapPaused(true);
  // Lifting the input block doesn't override a pause.
  trip.map.SetNodeInputBlocked(false);
  EXPECT_TRUE(trip.map.IsNodeInputBlocked());
  trip.map.ToggleMapPaused();
  EXPECT_FALSE(trip.map.IsNodeInputBlocked());
  EXPECT_EQ(heard, "Pr");

  trip.map.TryMoveToNode("c");
  trip.map.SetMapPaused(true);
  // Entering the result state resumes the paused map first, which adds the final "r", and stops
  // the walk to c.
  trip.map.EnterResultResolutionState();
  EXPECT_EQ(heard, "PrPr");
  EXPECT_FALSE(trip.map.IsMoving());
  EXPECT_FALSE(trip.bar.shown);
  // None of these three calls gets through while the result is being resolved.
  trip.map.SetNodeInputBlocked(false);
  trip.map.SetMapPaused(true);
  trip.map.ShowCurrentNodeActions();
  EXPECT_TRUE(trip.map.IsNodeInputBlocked());
  EXPECT_FALSE(trip.map.IsMapPaused());
  EXPECT_FALSE(trip.bar.shown);
  EXPECT_FALSE(trip.map.TryMoveToNode("b"));
}

TEST(MapController, TimeCanExpireDuringAMove) {
  Expedition trip("a-b b-c");
  trip.land.timeLimitSeconds = 1;
  int expired = 0;
  Subscription over =
      trip.map.OnMapTimeExpired.Subscribe([&] { expired += trip.map.IsResolvingMapResult(); });
  ASSERT_TRUE(trip.map.OpenMap("park"));
  trip.Pass(0.75f);
  // A quarter of a second is left, too little to reach b, so the party stays at a.
  trip.map.TryMoveToNode("c");
  trip.Pass(2);
  EXPECT_EQ(expired, 1);
  EXPECT_EQ(trip.map.CurrentNodeId(), "a");
  EXPECT_FALSE(trip.map.IsMoving());
  trip.map.SetMapPaused(true);
  EXPECT_FALSE(trip.map.IsMapPaused());

  ASSERT_TRUE(trip.map.OpenMap("park"));
  EXPECT_TRUE(trip.map.TryMoveToNode("b"));
}

TEST(MapController, CollectionChangeUpdatesTheFogAtOnce) {
  struct Collection : IExplorationBonuses {
    Collection() { Provide(); }
    const ExplorationBonuses& Values() const override { return values; }
    ExplorationBonuses values;
  } collection;
  // Created after the collection, so it is destroyed before the service it listens to.
  Expedition trip("a-b b-c");
  ASSERT_TRUE(trip.map.OpenMap("park"));
  // The start node normally reveals its neighbour b; one more step of radius reaches c.
  collection.values.mapNodeRevealRadiusBonus = 1;
  // An inactive controller doesn't react to the change.
  trip.content.SetActive(false);
  collection.Changed.Raise();
  EXPECT_FALSE(trip.map.run.known.revealedNodeIds.contains("c"));
  trip.content.SetActive(true);
  collection.Changed.Raise();
  EXPECT_TRUE(trip.map.run.known.revealedNodeIds.contains("c"));
}

TEST(MapController, EightCharacterMapsCaptureThePartyOnEntry) {
  Expedition trip("a-b");
  std::vector<CharacterStatTemplateSO> people;
  for (int i = 0; i < 10; ++i) people.push_back(PlainPerson("H" + std::to_string(i)));
  CharacterList roster;
  // A second loop is needed because the characters point at their templates, and a growing vector
  // would move those.
  for (const CharacterStatTemplateSO& person : people) roster.push_back(CharacterRuntime::Create(&person));
  trip.players.LoadOwnedCharactersFromSave(roster, 4, {"H0", "H1", "H2", "H3"});
  const auto party = [&] {
    std::string ids;
    // The last character of an id is its digit, so "9123" reads as H9, H1, H2, H3.
    for (const CharacterPtr& member : trip.map.GetCurrentExplorationPartyCharacters())
      ids += member->CharacterId().back();
    return ids;
  };

  ASSERT_TRUE(trip.map.OpenMap("park"));
  EXPECT_FALSE(trip.map.IsEightCharacterPartyMap("park"));
  // On an ordinary map the party follows the active members, even for a swap made after opening.
  trip.players.TrySwapActivePartyMember(roster[0], roster[9]);
  EXPECT_EQ(party(), "9123");

  // The query reads the definition at once, but the larger party is only gathered by the next
  // open.
  trip.land.enableEightCharacterParty = true;
  EXPECT_TRUE(trip.map.IsEightCharacterPartyMap("park"));
  EXPECT_FALSE(trip.map.IsEightCharacterPartyMap("Park"));
  ASSERT_TRUE(trip.map.OpenMap("park"));
  // The four active members come first and four others fill the remaining places.
  EXPECT_EQ(party(), "91234567");
  trip.players.TrySwapActivePartyMember(roster[9], roster[8]);
  EXPECT_EQ(party(), "91234567");  // fixed for the run
}

}  // namespace
