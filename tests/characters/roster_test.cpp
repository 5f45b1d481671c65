/*
 * Runs the player's roster through recruiting, party changes, loading and saved battle formations.
 * The fixture puts a PlayerManager into a scene, feeds it characters made from recruitable
 * templates and counts its change notifications. Ids are single letters, so the party and the
 * owned list can be compared as short strings such as "CEDA AECDB", in order. The steps inside a
 * test build on each other, so moving one changes what the later ones expect.
 */
#include <gtest/gtest.h>

#include <deque>

#include "basics/resources.h"
#include "characters/people.h"
#include "characters/player_manager.h"
#include "engine/core/scene.h"

namespace {

struct RosterTest : testing::Test {
  const CharacterStatTemplateSO& Person(const std::string& id) {
    people.push_back(PlainPerson(id));
    people.back().isRecruitable = true;
    return people.back();
  }
  // The runtime is given the address of the template stored in people, not of a local copy.
  CharacterPtr Make(const std::string& id) { return CharacterRuntime::Create(&Person(id)); }
  // A, B, C … with the first four in the party.
  void Own(int count) {
    // Replaces whatever the roster held before. With no party ids given, the load fills the party
    // in owned order.
    CharacterList characters;
    for (int i = 0; i < count; ++i) characters.push_back(Make(std::string(1, char('A' + i))));
    roster.LoadOwnedCharactersFromSave(characters, 4, {});
  }
  CharacterPtr Hero(const char* id) const { return roster.GetRuntimeByCharacterId(id); }
  std::string Party() const { return Join(roster.ActivePartyCharacterIds(), ""); }
  std::string Owned() const {
    std::string ids;
    for (const CharacterPtr& character : roster.PlayerCharacterList()) ids += character->CharacterId();
    return ids;
  }

  // A deque keeps references valid when it grows at the end; a vector could move the templates
  // that characters point to. It is declared before the scene so that it is destroyed after the
  // roster.
  std::deque<CharacterStatTemplateSO> people;
  Scene scene;
  PlayerManager& roster = scene.Root().Add<PlayerManager>();
  int changes = 0;
  // Declared last, so it is destroyed before the counter it writes to and before the roster it
  // listens to.
  Subscription listener = roster.OnOwnedCharactersChanged.Subscribe([this] { ++changes; });
};

struct Camp : IBuildingLevels {
  Camp() { Provide(); }
  // Each building has level 2, just what the paid recruit asks for.
  int GetCurrentLevel(std::string_view) const override { return 2; }
};

TEST_F(RosterTest, RecruitChecksRequirementsAndCharges) {
  const auto& first = Person("A");
  Person("B");
  // The & belongs to paid alone, which edits the stored template "B" in place. stranger is a
  // separate object that was never marked recruitable.
  CharacterStatTemplateSO &paid = people.back(), stranger = PlainPerson("C");
  paid.recruitCostGold = 30;
  paid.recruitRequiredBuildingId = "B_001";
  paid.recruitRequiredBuildingLevel = 2;

  std::string reason;
  CharacterPtr recruited;
  bool inParty = true;
  // Success, an empty reason and a non-null recruit must go together. The variables are shared by
  // all calls, so a refusal after a success must also clear the old recruit.
  const auto recruit = [&](const CharacterStatTemplateSO* person) {
    const bool done = roster.TryRecruit(person, reason, recruited, inParty);
    EXPECT_EQ(done, reason.empty());
    EXPECT_EQ(recruited != nullptr, reason.empty());
    return reason;
  };
  // Each refusal is followed by a step that removes one obstacle, which shows the order of the
  // checks: template, recruitable, resource service, building, then gold.
  EXPECT_EQ(recruit(nullptr), "角色模板为空。");
  EXPECT_EQ(recruit(&stranger), "该角色当前不可招募。");
  EXPECT_EQ(recruit(&first), "ResourceService 不存在。");
  auto& resources = scene.Root().Add<ResourceService>();
  EXPECT_EQ(recruit(&paid), "B_001等级不足。");
  Camp camp;
  EXPECT_EQ(recruit(&paid), "金币不足。");
  // Refused attempts must not notify the listeners.
  EXPECT_EQ(changes, 0);

  // Listeners already find the recruit in the party.
  Subscription told = roster.OnCharacterRecruited.Subscribe(
      [&](const CharacterPtr& character) { EXPECT_TRUE(roster.IsInActiveParty(character)); });
  EXPECT_EQ(recruit(&first), "");
  EXPECT_TRUE(inParty);
  EXPECT_EQ(recruit(&first), "该角色已被招募。");
  // 50 gold minus the cost of 30 leaves the 20 checked below.
  resources.Set(ResourceType::Gold, 50);
  EXPECT_EQ(recruit(&paid), "");
  EXPECT_EQ(resources.Get(ResourceType::Gold), 20);
  EXPECT_EQ(Party(), "AB");
  EXPECT_EQ(changes, 2);

  // The next recruit lands in the reserve, where this listener's party check would fail.
  told = {};
  // Four members fill the party, so E is recruited but stays outside it.
  Own(4);
  EXPECT_EQ(recruit(&Person("E")), "");
  EXPECT_FALSE(inParty);
  EXPECT_EQ(roster.GetReserveCharacters(), CharacterList{recruited});
}

TEST_F(RosterTest, RearrangesTheParty) {
  Own(5);
  EXPECT_EQ(Party(), "ABCD");
  EXPECT_FALSE(roster.TryAddToActiveParty(Hero("E")));
  // A move takes the member out and inserts it again, shifting the others: ABCD becomes BCDA. A
  // swap would have given DBCA.
  EXPECT_TRUE(roster.TryMoveActivePartyMember(0, 3));
  EXPECT_EQ(Party(), "BCDA");
  // Positions run from 0 to 3 here; moves don't clamp bad ones but refuse them.
  EXPECT_FALSE(roster.TryMoveActivePartyMember(0, 4));
  EXPECT_FALSE(roster.TryMoveActivePartyMember(-1, 2));
  EXPECT_TRUE(roster.TrySwapActivePartyPositions(1, 0));
  EXPECT_EQ(Party(), "CBDA");
  EXPECT_EQ(changes, 1);  // the load

  // B and E trade places in both lists: the party goes from CBDA to CEDA, the owned list from
  // ABCDE to AECDB.
  EXPECT_TRUE(roster.TrySwapActivePartyMember(Hero("B"), Hero("E")));
  EXPECT_EQ(Party() + " " + Owned(), "CEDA AECDB");
  // Refused because B has left the party; the next call is refused because X isn't owned.
  EXPECT_FALSE(roster.TrySwapActivePartyMember(Hero("B"), Hero("E")));
  EXPECT_FALSE(roster.TrySwapActivePartyMember(Hero("E"), Make("X")));
  EXPECT_EQ(changes, 2);
  EXPECT_TRUE(roster.TryMoveOwnedCharacterToEnd(Hero("C")));
  // C is already last, so nothing would change.
  EXPECT_FALSE(roster.TryMoveOwnedCharacterToEnd(Hero("C")));
  EXPECT_EQ(Owned(), "AEDBC");

  for (const char* id : {"C", "E", "D"}) EXPECT_TRUE(roster.TryRemoveFromActiveParty(Hero(id)));
  EXPECT_FALSE(roster.TryRemoveFromActiveParty(Hero("A")));  // the last member stays
  // Unlike a move, an insert clamps its position, so -3 means the front. B can't be inserted
  // twice.
  EXPECT_TRUE(roster.TryInsertToActiveParty(Hero("B"), -3));
  EXPECT_FALSE(roster.TryInsertToActiveParty(Hero("B"), 0));
  EXPECT_EQ(Party(), "BA");
  EXPECT_EQ(roster.GetActivePartyCharacters(1), CharacterList{Hero("B")});
}

TEST_F(RosterTest, SwapAcceptsReferencesIntoTheRoster) {
  Own(5);
  const CharacterList& owned = roster.PlayerCharacterList();
  // Both arguments refer to elements of the list being reordered. Swapping must not lose track of
  // the two characters when those elements change.
  EXPECT_TRUE(roster.TrySwapActivePartyMember(owned[1], owned[4]));
  EXPECT_EQ(Party() + " " + Owned(), "AECD AECDB");
}

TEST_F(RosterTest, LoadRepairsPartySizeAndIds) {
  const CharacterList three = {Make("A"), nullptr, Make("B"), Make("C")};
  // Sizes are clamped to 1 to 4. Unknown, repeated and blank ids are dropped, and the remaining
  // ones are not topped up: C stays out although there is room. If no usable id is left, the party
  // is filled in owned order.
  const struct {
    int size;
    std::vector<std::string> ids;
    int sizeNow;
    const char* party;
  } cases[] = {{9, {"B", "X", "B", " ", "A"}, 4, "BA"},
               {0, {"B", "A"}, 1, "B"},
               {2, {}, 2, "AB"},
               {2, {"X"}, 2, "AB"}};
  for (const auto& c : cases) {
    roster.LoadOwnedCharactersFromSave(three, c.size, c.ids);
    EXPECT_EQ(roster.ActivePartySize(), c.sizeNow);
    EXPECT_EQ(Party(), c.party);
  }
}

TEST_F(RosterTest, SavedFormationDropsUnownedCharacters) {
  Own(2);
  BattleFormationLayout wanted, saved;
  wanted.SetPlayerPosition("A", {1, 1});
  wanted.SetPlayerPosition("X", {2, 1});
  wanted.SetPlayerPosition(" ", {3, 1});
  // Replaces A's first cell instead of adding an entry. With the blank id ignored, A and X make
  // the two entries.
  wanted.SetPlayerPosition("A", {0, 2});
  wanted.SetEnemyPosition("B", {4, 4});
  EXPECT_EQ(wanted.PlayerEntries().size(), 2u);
  // X isn't owned and enemy cells aren't kept, so A alone remains.
  roster.SetSavedPlayerFormation(wanted);
  EXPECT_TRUE(roster.TryGetSavedPlayerFormation(saved));
  EXPECT_EQ(saved.PlayerEntries().size(), 1u);
  EXPECT_FALSE(saved.HasEnemyEntries());
  Vec2Int cell;
  EXPECT_TRUE(roster.TryGetSavedPlayerPosition("A", cell));
  EXPECT_EQ(cell, (Vec2Int{0, 2}));
  // A failed lookup resets the cell rather than leaving A's in it.
  EXPECT_FALSE(roster.TryGetSavedPlayerPosition("B", cell));
  EXPECT_EQ(cell, Vec2Int{});

  // A is gone from the new roster, and with it the last saved cell.
  roster.LoadOwnedCharactersFromSave({Make("B")}, 4, {});
  EXPECT_FALSE(roster.TryGetSavedPlayerFormation(saved));
}

TEST_F(RosterTest, ACellIsKeptUntilAnotherCharacterTakesIt) {
  Own(3);
  // Each call passes a formation with one character, so others that survive were merged from
  // earlier calls.
  const auto save = [&](std::string_view id, Vec2Int cell) {
    BattleFormationLayout formation;
    formation.SetPlayerPosition(id, cell);
    roster.SetSavedPlayerFormation(formation);
  };
  // Writes id, x and y per entry, such as "B13". The result of the lookup is ignored because an
  // empty layout already gives an empty text.
  const auto cells = [&] {
    BattleFormationLayout saved;
    roster.TryGetSavedPlayerFormation(saved);
    std::string text;
    for (const BattleFormationEntry& entry : saved.PlayerEntries())
      text += fmt::format("{}{}{} ", entry.characterId, entry.gridPosition.x, entry.gridPosition.y);
    return text;
  };
  save("A", {0, 2});
  save("B", {1, 1});
  save("B", {1, 3});
  EXPECT_EQ(cells(), "B13 A02 ");
  // A loses its cell to C and drops out of the formation, while B isn't touched.
  save("C", {0, 2});
  EXPECT_EQ(cells(), "C02 B13 ");
  BattleFormationLayout loaded;
  loaded.SetPlayerPosition("A", {2, 2});
  // Loading replaces the whole formation instead of merging, so B and C vanish.
  roster.LoadSavedPlayerFormationFromSave(loaded);
  EXPECT_EQ(cells(), "A22 ");
  // An empty formation clears the saved one; it isn't merged as "no changes".
  roster.SetSavedPlayerFormation({});
  EXPECT_EQ(cells(), "");
}

}  // namespace
