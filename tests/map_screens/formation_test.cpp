/*
 * Plays through the enemy preview as a player would: cards are dragged between battle cells and
 * bench slots, buttons are tapped, and the outcome is read back from the cards, the active party
 * and a prepared battle. Preview sets up characters, a map run and one encounter in its
 * constructor; a test then calls Open, drags by object name and compares the compact text from
 * Places and Party. EndlessRun answers who can still fight, and tests that need it create it
 * before Preview so that it is in place during the set-up.
 */
#include <gtest/gtest.h>

#include <set>

#include "battle/arena.h"
#include "characters/enemy_database.h"
#include "characters/player_manager.h"
#include "kit/notification_panel.h"
#include "map/lands.h"
#include "map/map_services.h"
#include "map_screens/formation/map_enemy_preview_panel.h"
#include "support/screen_test.h"

namespace {

// Listed first among Preview's bases, so land and rule are constructed before the screen rig and
// destroyed after it; the run is given the address of rule.
struct PreviewLand {
  MapDefinitionSO land = Land("a-b");
  MapActionRuleSO rule;
};

// The enemy preview for an encounter of four enemies, with A, B and C in a party of four and D and E in the
// reserve.
struct Preview : PreviewLand, ScreenRigWith<Arena> {
  // The party size is the number of places, not of members: 4 with three ids leaves one place
  // free, so a bench card can join without a swap.
  explicit Preview(int partySize = 4, std::vector<std::string> party = {"A", "B", "C"}) {
    CharacterList owned;
    for (const char* id : {"A", "B", "C", "D", "E"}) owned.push_back(Hero(id));
    players.LoadOwnedCharactersFromSave(owned, partySize, party);
    map.settings.buildOnEnable = false;
    map.run = RunOn(land, &rule);
    const CharacterClass classes[] = {CharacterClass::Assault, CharacterClass::Sniper, CharacterClass::Heavy,
                                      CharacterClass::None};
    for (const CharacterClass classId : classes) {
      enemies.push_back(Hero("enemy" + std::to_string(enemies.size()),
                             [&](CharacterStatTemplateSO& person) { person.classId = classId; }));
      database.enemies.push_back(&enemies.back()->Template());
    }
    encounter = map.encounters.CreateNodeEncounter(
        "a", "pack", "",
        map.encounters.squads.BuildEncounterEnemiesFromSquadMembers(
            EncounterSquads::BuildSquadMembersFromTemplates(database.enemies)));
    map.encounters.Add(encounter);
    AddPanel<NotificationPanel>(panels, UILayer::Overlay);
  }

  // Sets the map and the encounter itself, overwriting whatever the context held there, so callers
  // fill in just callbacks and button flags. The half second gives the panel time to settle before
  // cards are looked up by position.
  void Open(MapEnemyPreviewContext context = {}) {
    context.mapController = map;
    context.encounterId = encounter->encounterId;
    panel.Open(context);
    scene.Run(0.5f);
  }
  void Close() {
    panel.Close();
    scene.Run(0.5f);
  }
  // By position, since tests also pull at cards that can't be dragged.
  void Drag(const std::string& person, const std::string& onto) {
    driver.Drag(PointOf("#Unit_" + person), PointOf("#" + onto));
  }

  // One side's cards with column and row, "A04 B03 C02", or with their bench slot, "D1".
  std::string Places(bool ofPlayer = true) {
    // The set sorts the entries, so the text doesn't depend on the order of the cards in the
    // scene.
    std::set<std::string> places;
    for (const auto* unit : panel.Object().FindAllInChildren<MapFormationUnitItem>()) {
      const MapFormationCell& cell = *unit->AssignedCell();
      if (bool(unit->Character()) != ofPlayer) continue;
      // Dropping 5 characters removes "Unit_". Bench slots count from 0 in the cell and from 1 in
      // the text: D at x 0 gives "D1", while A on column 0, row 3 gives "A03".
      places.insert(unit->Object().Name().substr(5) +
                    (cell.OnBench() ? std::to_string(cell.GridPosition().x + 1) : At(cell.GridPosition())));
    }
    return Join({places.begin(), places.end()}, " ");
  }
  static std::string At(Vec2Int cell) { return std::to_string(cell.x) + std::to_string(cell.y); }
  // Keeps the party's own order, unlike Places, so "DBC" shows that D took over A's place in the
  // list.
  std::string Party() const { return Join(players.ActivePartyCharacterIds(), ""); }

  PlayerManager& players = root.AddChild("PlayerManager").Add<PlayerManager>();
  EnemyDatabase& database = root.AddChild("EnemyDatabase").Add<EnemyDatabase>();
  MapController& map = root.AddInactiveChild("Map").Add<MapController>();
  MapEnemyPreviewPanel& panel = AddPanel<MapEnemyPreviewPanel>(panels, UILayer::Base);
  CharacterList enemies;
  EncounterPtr encounter;
};

struct EndlessRun : IEndlessFighters {
  EndlessRun() { Provide(); }
  bool CanCharacterEnterEndlessBattle(std::string_view id) const override {
    return EndlessRemainingBattles(id) > 0;
  }
  int EndlessRemainingBattles(std::string_view id) const override { return id == tired ? 0 : 3; }
  Lineup LineupAfterRun() const override { return {}; }
  std::string tired;
};

TEST(MapFormation, BattlePositionsMatchThePreview) {
  for (const bool eight : {false, true}) {
    Preview preview;
    preview.land.enableEightCharacterParty = eight;
    if (eight) preview.map.run.explorationPartyCharacterIds = {"A", "B", "C", "D", "E"};
    BattleManager& battle = preview.battle;
    battle.SetEnemyCharacterList(preview.enemies);
    if (eight) battle.SetPendingMapParty(preview.map.GetCurrentExplorationPartyCharacters(), 8);

    MapEnemyPreviewContext context;
    context.onChallengeRequested = [&](const std::string&, const BattleFormationLayout& formation) {
      battle.SetPendingPlayerFormation(formation);
    };
    preview.Open(context);
    preview.Drag("B", "Cell_2_4");
    const std::string ours = preview.Places(), theirs = preview.Places(false);
    // In a party of four places, members fill column 0 from row 3 towards row 0; with the
    // eight-character party they start at row 0 and the fifth goes on to column 1. B stands on 2,4
    // in both because of the drag.
    EXPECT_EQ(ours, eight ? "A00 B24 C02 D03 E10" : "A03 B24 C01");
    preview.Tap("#ChallengeButton");

    ASSERT_TRUE(battle.PrepareBattle());
    const auto standing = [&](BattleSide side) {
      std::set<std::string> places;
      for (const BattleUnitPtr& unit : battle.units.Of(side))
        places.insert(unit->character->CharacterId() + Preview::At(unit->GridPosition()));
      return Join({places.begin(), places.end()}, " ");
    };
    EXPECT_EQ(standing(BattleSide::Player), ours);
    EXPECT_EQ(standing(BattleSide::Enemy), theirs);
    battle.StopBattle();
  }
}

TEST(MapFormation, DropsMoveOrSwapCardsAndPersist) {
  // A starts on 0,3 and B on 0,2. A free cell takes the card, B's cell swaps the two, and column 3
  // or a button sends A back. Dragging an enemy leaves the player's cards alone.
  struct {
    const char *person, *onto, *places;
  } cases[] = {
      {"A", "Cell_2_0", "A20 B02 C01"},        {"A", "Cell_0_2", "A02 B03 C01"},
      {"A", "Cell_0_3", "A03 B02 C01"},        {"A", "Cell_3_0", "A03 B02 C01"},
      {"A", "ChallengeButton", "A03 B02 C01"}, {"enemy0", "Cell_0_0", "A03 B02 C01"},
  };
  for (const auto& entry : cases) {
    Preview preview;
    preview.Open();
    preview.Drag(entry.person, entry.onto);
    EXPECT_EQ(preview.Places(), entry.places) << entry.person << " on " << entry.onto;
    // The second look shows that a moved card keeps its cell after the panel was closed, and that
    // a refused drop leaves no trace.
    preview.Close();
    preview.Open();
    EXPECT_EQ(preview.Places(), entry.places) << entry.person << " on " << entry.onto << ", seen again";
  }
}

// The result selects the card's drop or failure sound.
TEST(MapFormation, ADropOnTheCardsOwnCellSucceeds) {
  Preview preview;
  preview.Open();
  auto& editor = preview.ObjectOf("#Formation").Get<MapFormationEditor>();
  auto& card = preview.ObjectOf("#Unit_A").Get<MapFormationUnitItem>();
  EXPECT_TRUE(editor.EndFormationDrag(card, {.position = preview.PointOf("#Cell_0_3")}));
  EXPECT_FALSE(editor.EndFormationDrag(card, {.position = preview.PointOf("#Cell_3_0")}));
  EXPECT_EQ(preview.Places(), "A03 B02 C01");
}

TEST(MapFormation, BenchDropsChangeThePartyInEndlessRuns) {
  // The start is A03 B02 C01 with D and E in bench slots 1 and 2. D dropped on B takes B's cell
  // and B's index in the party, giving ADC, and B gets D's slot; two bench cards swap without
  // touching the party. Dropping A on an empty slot shortens the party to BC.
  struct {
    const char *person, *onto, *party, *places;
    // False just for the last row: E has no battles left and can't be dragged in, but it does come
    // in when A is dropped on its slot, and the challenge button is then locked.
    bool canFight = true;
    // With 3 places the party starts from row 2, as A02 B01 C00, and D finds no free place.
    int partySize = 4;
  } cases[] = {
      {"D", "Cell_1_1", "ABCD", "A03 B02 C01 D11 E2"},
      {"D", "Cell_1_1", "ABC", "A02 B01 C00 D1 E2", true, 3},  // the party is full
      {"D", "Cell_0_2", "ADC", "A03 B1 C01 D02 E2"},
      {"D", "BenchSlot_2", "ABC", "A03 B02 C01 D2 E1"},
      {"E", "Cell_1_1", "ABC", "A03 B02 C01 D1 E2"},  // no battles left
      {"A", "BenchSlot_5", "BC", "A5 B02 C01 D1 E2"},
      {"A", "BenchSlot_1", "DBC", "A1 B02 C01 D03 E2"},
      {"A", "BenchSlot_2", "EBC", "A2 B02 C01 D1 E03", false},
  };
  for (const auto& entry : cases) {
    const std::string what = std::string(entry.person) + " on " + entry.onto;
    EndlessRun run;
    run.tired = "E";
    Preview preview(entry.partySize);
    preview.Open();
    preview.Drag(entry.person, entry.onto);
    EXPECT_EQ(preview.Party(), entry.party) << what;
    EXPECT_EQ(preview.Places(), entry.places) << what;
    EXPECT_EQ(bool(preview.CanTap("#ChallengeButton")), entry.canFight) << what;
  }
}

TEST(MapFormation, SaysThatAnExhaustedCharacterCannotFight) {
  for (const bool fielded : {false, true}) {
    EndlessRun run;
    run.tired = "E";
    Preview preview(4, {"A", "B", fielded ? "E" : "C"});
    preview.Open();
    // The button is locked while an exhausted member is fielded, so the driver taps its position;
    // the refused drag must bring up the same message.
    if (fielded)
      preview.driver.Tap(preview.PointOf("#ChallengeButton"));
    else
      preview.Drag("E", "Cell_1_1");
    preview.WaitFor("有队员已无法连续战斗，请更换上场角色");
  }
}

TEST(MapFormation, InjuredCharactersCannotLeaveTheBench) {
  const EndlessRun run;
  Preview preview(4, {"A", "B"});
  // Set before Open so that the first layout reflects it: A goes to bench slot 4 behind C, D and
  // E, B gets the first cell 0,3, and three of the four enemies have a card.
  preview.players.GetRuntimeByCharacterId("A")->Stats().currentHealth = 0;
  preview.encounter->enemies[0].defeatedInEndlessBattle = true;
  preview.Open();
  EXPECT_EQ(preview.Places(), "A4 B03 C1 D2 E3");
  EXPECT_EQ(preview.panel.Object().FindAllInChildren<MapEnemyCardItem>().size(), 3u);
  preview.Drag("A", "Cell_0_0");
  // Dropping B on A's slot would swap the injured A into the battle, so it is refused like the
  // direct drag.
  preview.Drag("B", "BenchSlot_4");
  EXPECT_EQ(preview.Places(), "A4 B03 C1 D2 E3");
}

TEST(MapEnemyPreview, OffersFightAndEscapeAndBlocksNodeInput) {
  Preview preview;
  std::string asked;
  MapEnemyPreviewContext ambush;
  ambush.onChallengeRequested = [&](const std::string& id, const auto&) { asked += "fight " + id; };
  ambush.onEscapeRequested = [&](const std::string& id) { asked += "flee " + id; };
  ambush.showEscapeButton = true;
  ambush.showCloseButton = false;
  preview.Open(ambush);
  EXPECT_TRUE(preview.map.IsNodeInputBlocked());
  EXPECT_FALSE(preview.CanTap("#CloseButton"));
  preview.Tap("#EscapeButton");
  EXPECT_EQ(std::exchange(asked, ""), "flee park_enc_0001");
  preview.Tap("#ChallengeButton");
  EXPECT_EQ(std::exchange(asked, ""), "fight park_enc_0001");
  EXPECT_TRUE(preview.panel.IsOpen()) << "the callback closes it";
  preview.Close();
  EXPECT_FALSE(preview.map.IsNodeInputBlocked());

  // Opened with only an id, so without callbacks; then with an unknown id.
  preview.panel.Open(preview.encounter->encounterId);
  preview.scene.Run(0.5f);
  EXPECT_FALSE(preview.CanTap("#EscapeButton"));
  preview.Tap("#ChallengeButton");
  preview.Hold(0.5f);
  preview.panel.Open(std::string("gone"));
  preview.scene.Run(0.5f);
  // An unknown encounter locks the challenge, yet the player's own formation is still shown and
  // the panel can be closed.
  EXPECT_FALSE(preview.CanTap("#ChallengeButton"));
  EXPECT_EQ(preview.Places(), "A03 B02 C01");
  preview.Tap("#CloseButton");
  preview.Hold(0.5f);
  EXPECT_FALSE(preview.panel.IsOpen());
}

}  // namespace
