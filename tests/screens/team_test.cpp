/*
 * Drags hero cards about the party screen with a simulated pointer and checks three things that
 * can differ: the party order, the roster order and the place of each card. Every test builds a
 * Team, whose five characters A to E are split between party and reserve. Drop lifts a card, moves
 * it in steps and releases it; swapped cards then fly for a while, so tests run the scene on
 * before reading final places, or interrupt the flight on purpose.
 */
#include <gtest/gtest.h>

#include <deque>

#include "characters/people.h"
#include "screens/team/hero_card.h"
#include "screens/team/team_panel.h"
#include "support/screen_test.h"

namespace {

struct TeamScene {
  std::deque<CharacterStatTemplateSO> people;  // outlive the scene
  Scene scene;
};

// A, B and C in a party of four, D and E in the reserve, and the party screen before the player.
struct Team : ScreenRigWith<TeamScene> {
  // The members declared below are already built when this body runs, so the roster can be loaded
  // and the slot mode chosen before the panel first opens.
  explicit Team(bool fixedSlots = true, int partySize = 4, std::vector<std::string> party = {"A", "B", "C"}) {
    CharacterList owned;
    for (const char* id : {"A", "B", "C", "D", "E"}) {
      // The runtimes keep pointers to these definitions. A deque leaves its elements where they
      // are when it grows at the end; a vector could move them.
      people.push_back(PlainPerson(id));
      owned.push_back(CharacterRuntime::Create(&people.back()));
    }
    players.LoadOwnedCharactersFromSave(owned, partySize, party);
    panel.useFixedSlots = fixedSlots;
    Open();
  }

  void Open() {
    panel.Open();
    scene.Run(0.5f);
  }
  SceneObject& Find(const std::string& name) { return *scene.FindObject(name); }
  Vec2 MiddleOf(const std::string& name) { return RectOf(Find(name)).ScreenRect().Center(); }
  // Leaves the pointer pressed. The caller has to release it.
  void Take(const std::string& person) {
    Pointer::Move(MiddleOf("HeroCard_" + person));
    Pointer::Press();
    scene.Step();
  }
  void HoldOver(Vec2 place) {
    Pointer::Move(place);
    scene.Step();
  }
  // The target is looked up after the card is lifted: other cards may have shifted.
  void Drop(const std::string& person, const std::string& onto, Vec2 beside = {}) {
    Take(person);
    // A first move of 50 lifts the card before it heads for the target, so the press counts as a
    // drag and not as a tap.
    HoldOver(MiddleOf("HeroCard_" + person) + Vec2{0, 50});
    HoldOver(MiddleOf(onto) + beside);
    Pointer::Release();
    // One step only: a card displaced by the drop is still on its way when this returns.
    scene.Step();
  }

  std::string Party() const { return Join(players.ActivePartyCharacterIds(), ""); }
  std::string Roster() const {
    // The order of the whole roster, which a swap can change without touching the number of party
    // members.
    std::string ids;
    for (const CharacterPtr& character : players.PlayerCharacterList()) ids += character->CharacterId();
    return ids;
  }
  // The character in each slot, empty slots as dots: "ABC.|DE......".
  std::string Places() {
    std::string places;
    for (const char* area : {"Party", "Reserve"}) {
      for (SceneObject* child : Find(area).Children()) {
        // A child with a card gives its character. Without one, a slot gives a dot and anything
        // else nothing, so without fixed slots the result has no dots. A card in flight belongs to
        // neither area and is missing.
        auto* card = child->FindInChildren<HeroCard>();
        places += card                                              ? card->Character()->CharacterId()
                  : child->Name().find("Slot") == std::string::npos ? ""
                                                                    : ".";
      }
      places += "|";
    }
    return places;
  }

  PlayerManager& players = root.AddChild("PlayerManager").Add<PlayerManager>();
  TeamPanel& panel = AddPanel<TeamPanel>(panels, UILayer::Base);
};

TEST(TeamPanel, CardsStayWhereTheyArePut) {
  struct Case {
    const char *person, *onto, *party, *places;
    // With fixed slots the roster order changes only when a party member and a reserve member
    // swap: D on A's slot turns ABCDE into DBCAE. Moves to an empty slot and swaps within one area
    // leave it alone. The party order is separate from the places too: A in the empty fourth slot
    // shows .BCA, yet the party is still ABC.
    const char* roster = "ABCDE";
  } cases[] = {
      {"A", "PartySlot_2", "BAC", "BAC.|DE......|"},
      {"A", "PartySlot_4", "ABC", ".BCA|DE......|"},
      {"A", "PartySlot_1", "ABC", "ABC.|DE......|"},
      {"D", "PartySlot_1", "DBC", "DBC.|AE......|", "DBCAE"},
      {"D", "PartySlot_4", "ABCD", "ABCD|.E......|"},
      {"A", "ReserveSlot_2", "EBC", "EBC.|DA......|", "EBCDA"},
      {"A", "ReserveSlot_7", "BC", ".BC.|DE....A.|"},
      {"D", "ReserveSlot_2", "ABC", "ABC.|ED......|"},
      {"D", "ReserveSlot_8", "ABC", "ABC.|.E.....D|"},
      {"D", "RecruitButton", "ABC", "ABC.|DE......|"},
  };
  for (const Case& entry : cases) {
    Team team;
    team.Drop(entry.person, entry.onto);
    team.scene.Run(0.5f);
    const std::string what = std::string(entry.person) + " on " + entry.onto;
    EXPECT_EQ(team.Party(), entry.party) << what;
    EXPECT_EQ(team.Roster(), entry.roster) << what;
    EXPECT_EQ(team.Places(), entry.places) << what;
    // Opening again must restore the chosen slots, gaps included, rather than pack the cards from
    // the left.
    team.panel.Close();
    team.scene.Run(0.5f);
    team.Open();
    EXPECT_EQ(team.Places(), entry.places) << what << ", after a second look";
  }
}

// A tap would otherwise open the sheet of a character that is no longer in the roster.
TEST(TeamPanel, CardsFollowALoadDuringASwap) {
  Team team;
  team.Drop("D", "PartySlot_1");
  // Same id as the card's old character but a new object. The comparison is by pointer, so a card
  // that kept the old one while D and A were still trading places would fail.
  const CharacterPtr loaded = CharacterRuntime::Create(&team.people[1]);
  team.players.LoadOwnedCharactersFromSave({loaded}, 4, {"B"});
  EXPECT_EQ(team.Find("HeroCard_B").Get<HeroCard>().Character(), loaded);
}

TEST(TeamPanel, AFullPartyRefusesNewMembers) {
  // The fourth slot lies beyond a party size of three, and D returns to its own slot.
  Team full(true, 3);
  full.Drop("D", "PartySlot_4");
  EXPECT_EQ(full.Places(), "ABC.|DE......|");
}

TEST(TeamPanel, TheLastMemberCanOnlyBeSwapped) {
  Team alone(true, 4, {"A"});
  // An empty reserve slot and the open ground would both leave the party without members, so both
  // are refused. A swap with B keeps it at one.
  for (const char* place : {"ReserveSlot_8", "Reserve"}) {
    alone.Drop("A", place);
    EXPECT_EQ(alone.Party(), "A");
  }
  alone.Drop("A", "HeroCard_B");
  EXPECT_EQ(alone.Party(), "B");
}

// A drop between slots moves a party member but not a reserve member.
TEST(TeamPanel, TheReserveTakesPartyMembersAnywhere) {
  Team team;
  // D is already in the reserve and keeps its slot. B joins behind D and E, and its party slot
  // stays empty.
  team.Drop("D", "Reserve");
  EXPECT_EQ(team.Places(), "ABC.|DE......|");
  team.Drop("B", "Reserve");
  EXPECT_EQ(team.Places(), "A.C.|DEB.....|") << "in the first free place";
}

TEST(TeamPanel, WithoutFixedSlotsADragChangesTheOrder) {
  struct Case {
    const char *person, *onto, *places, *roster;
  } cases[] = {
      {"A", "HeroCard_C", "CBA|DE|", "ABCDE"}, {"A", "Party", "BCA|DE|", "ABCDE"},
      {"D", "HeroCard_A", "DBC|AE|", "DBCAE"}, {"D", "Party", "ABCD|E|", "ABCDE"},
      {"D", "HeroCard_E", "ABC|ED|", "ABCED"}, {"D", "Reserve", "ABC|ED|", "ABCED"},
      {"A", "HeroCard_E", "EBC|DA|", "EBCDA"}, {"A", "Reserve", "BC|DEA|", "BCDEA"},
      {"E", "Reserve", "ABC|DE|", "ABCDE"},
  };
  for (const Case& entry : cases) {
    Team team(false);
    const bool onGround = std::string(entry.onto) == "Party";  // right of the cards
    team.Drop(entry.person, entry.onto, {onGround ? 400.0f : 0, 0});
    team.scene.Run(0.5f);
    EXPECT_EQ(team.Places(), entry.places) << entry.person << " on " << entry.onto;
    EXPECT_EQ(team.Roster(), entry.roster) << entry.person << " on " << entry.onto;
  }
}

TEST(TeamPanel, InterruptedDragsAndSwapsLoseNoCard) {
  Team team;
  const auto cards = [&] { return int(team.scene.FindAll<HeroCard>().size()); };

  team.Drop("D", "PartySlot_1");
  EXPECT_FALSE(team.Find("HeroCard_A").IsChildOf(team.panel.Object())) << "it still flies to the reserve";
  // The second swap starts while A is still flying. Both must land: A where D was and B where E
  // was.
  team.Drop("E", "PartySlot_2");
  team.scene.Run(0.5f);
  EXPECT_EQ(team.Places(), "DEC.|AB......|");

  team.Take("C");
  team.HoldOver(team.MiddleOf("HeroCard_D"));
  // The party changes while C is in the hand. E leaves the second slot at once in the data, but
  // the cards are rearranged after the release; then C and D have swapped around the gap, and E
  // takes the first free reserve place.
  team.players.TryRemoveFromActiveParty(team.players.GetRuntimeByCharacterId("E"));
  team.players.OnOwnedCharactersChanged.Raise();
  Pointer::Release();
  team.scene.Run(0.5f);
  EXPECT_EQ(team.Places(), "C.D.|ABE.....|") << "news wait for the drop";

  team.Take("C");
  // A point away from the slots, so that the card is held in the air when the panel closes.
  // Neither the closing nor the late release may strand it, and opening again brings back five
  // cards in their old places.
  team.HoldOver({10, 10});
  team.panel.Close();
  team.scene.Run(0.5f);
  EXPECT_EQ(cards(), 0) << "none hangs over the closed panel";
  Pointer::Release();
  team.Open();
  EXPECT_EQ(cards(), 5);
  EXPECT_EQ(team.Places(), "C.D.|ABE.....|");
}

TEST(HeroCard, RefreshesWhenItsCharacterChanges) {
  Team team;
  const auto text = [&](const char* name) {
    return team.Find("HeroCard_A").FindDescendant(name)->Get<Label>().Text();
  };
  EXPECT_EQ(team.Find("HeroCard_A").FindChild("Health/Fill/Text")->Get<Label>().Text(), "100/100");
  CharacterPtr hero = team.players.GetRuntimeByCharacterId("A");
  // Set directly on the character, without reopening the panel: the card must pick it up within
  // one step. A health of 2.5 is shown as 2.
  hero->Stats().currentHealth = 2.5f;
  hero->SetRecoveryState(CharacterRecoveryState::SeriouslyInjured);
  team.scene.Step();
  EXPECT_EQ(team.Find("HeroCard_A").FindChild("Health/Fill/Text")->Get<Label>().Text(), "2/100");
  EXPECT_EQ(text("State"), "重伤");
}

}  // namespace
