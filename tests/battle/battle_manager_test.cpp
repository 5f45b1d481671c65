/*
 * Runs whole battles through BattleManager and checks what they report and what they leave behind.
 * Arena brings the scene and the characters; Start puts them into battle, and RunToTheEnd steps
 * the scene until there is an outcome. Other tests call PrepareBattle and StartPreparedBattle
 * themselves to look at the time in between. An end isn't final when it first shows: the manager
 * passes through the Resolving phase, in which a stronger end can still replace it, and then
 * returns to Idle.
 */
#include "battle/battle_manager.h"

#include <gtest/gtest.h>

#include <cmath>

#include "battle/arena.h"
#include "battle/units/character_base.h"
#include "characters/player_manager.h"
#include "skills/traits/equipment/belt.h"

namespace {

using Phase = BattleManager::BattlePhase;

// Can't move, so no unit gets into range.
void Rooted(CharacterStatTemplateSO& who) { who.baseMoveRange = 0; }

// Far more than the 100 or 200 health that characters have here, so one hit is enough.
void Kill(const BattleUnitPtr& unit) {
  unit->character->ReceiveDamage({.baseDamage = 1e6f, .type = DamageType::True});
}

// The statistics outlast the battle. B has 100 health, so the winner must have dealt about that
// much.
TEST(BattleManager, TwoTeamsFightToTheEnd) {
  const Log::Capture quiet;
  Arena arena;
  ASSERT_TRUE(arena.Start({arena.Hero("A", [](auto& who) { who.baseAttack = 60; })}, {arena.Hero("B")}));
  EXPECT_EQ(arena.RunToTheEnd(30), BattleOutcome::PlayerWin);
  EXPECT_EQ(arena.battle.Phase(), Phase::Idle);
  EXPECT_FALSE(arena.battle.IsBattlePrepared());
  EXPECT_GT(arena.battle.LastBattleDamageStatistics().characterStatistics.at(0).damageDealt.TotalDamage(),
            99);
}

// The first end that shows doesn't always hold: the dead dissolve first, and others may join them.
TEST(BattleManager, TheOutcomeCanChangeUntilTheDeadHaveDissolved) {
  const Log::Capture quiet;
  // "first" brings about an end, and "later" acts while that end is being resolved. Both get the
  // arena because units exist only after the start.
  const struct {
    const char* about;
    std::function<void(Arena&)> first, later;
    bool playerWinsOnSimultaneousDefeat;
    std::optional<BattleOutcome> outcome;  // nothing: escaped
  } cases[] = {
      {"a win", [](Arena& a) { Kill(a.Unit(BattleSide::Enemy)); }, {}, false, BattleOutcome::PlayerWin},
      {"a defeat", [](Arena& a) { Kill(a.Unit(BattleSide::Player)); }, {}, false, BattleOutcome::EnemyWin},
      {"both fall, one after the other", [](Arena& a) { Kill(a.Unit(BattleSide::Enemy)); },
       [](Arena& a) { Kill(a.Unit(BattleSide::Player)); }, false, BattleOutcome::EnemyWin},
      {"both fall in an endless run", [](Arena& a) { Kill(a.Unit(BattleSide::Enemy)); },
       [](Arena& a) { Kill(a.Unit(BattleSide::Player)); }, true, BattleOutcome::PlayerWin},
      {"escaped", [](Arena& a) { a.battle.TryEscapeBattle(); }, {}, false, {}},
      {"won on the way out", [](Arena& a) { a.battle.TryEscapeBattle(); },
       [](Arena& a) { Kill(a.Unit(BattleSide::Enemy)); }, false, BattleOutcome::PlayerWin},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.about);
    Arena arena;
    int escapes = 0;
    const Subscription escaped = arena.battle.OnBattleEscaped.Subscribe([&] { ++escapes; });
    ASSERT_TRUE(arena.Start({arena.Hero("A", Rooted)}, {arena.Hero("B", Rooted)}));
    arena.battle.SetPlayerWinsOnSimultaneousDefeat(c.playerWinsOnSimultaneousDefeat);
    // The opening cooldown of 2 seconds is over by then. Both units are rooted, so neither has
    // hurt the other in the meantime.
    arena.scene.Run(2.5f);  // one may flee by now
    // A roll of 0 lets the escape succeed. The script must stay alive while "first" runs.
    const Random::Script luck({0});
    c.first(arena);
    // One step is enough for the manager to notice the end, but not to finish it. Killing the
    // other unit after this point tests the change of outcome.
    arena.scene.Step();
    EXPECT_EQ(arena.battle.Phase(), Phase::Resolving);
    if (c.later) c.later(arena);
    EXPECT_EQ(arena.RunToTheEnd(5), c.outcome);
    // The escape event comes only if the escape holds. When the last enemy dies on the way out,
    // the win replaces it and nothing is reported as an escape.
    EXPECT_EQ(escapes, c.outcome ? 0 : 1);
    EXPECT_FALSE(arena.battle.IsBattlePrepared());
  }
}

TEST(BattleManager, TimeRunsOutInGameTime) {
  const Log::Capture quiet;
  Arena arena;
  // Levels are limited to 3, the speed by which the time limits are divided below.
  arena.battle.SetBattleSpeedLevel(7);
  EXPECT_EQ(arena.battle.BattleSpeedLevel(), 3);
  // The limit counts game time: at triple speed 90 seconds take 30 real ones, and 30 take 10. The
  // third round shows that the normal limit is back after the special one.
  for (float limit : {90.0f, 30.0f, 90.0f}) {
    if (limit == 30) arena.battle.SetNextBattleMaxDuration(limit);  // for one battle only
    const double start = Clock::RealNow();
    ASSERT_TRUE(arena.Start({arena.Hero("A", Rooted)}, {arena.Hero("B", Rooted)}));
    EXPECT_EQ(arena.RunToTheEnd(), BattleOutcome::EnemyWin);
    EXPECT_NEAR(Clock::RealNow() - start, limit / 3, 0.1);
    // The battle's speed mustn't stay on the clock once the battle is over.
    EXPECT_EQ(Clock::Scale(), 1);
  }
}

TEST(BattleManager, AStoppedBattleLeavesNothingBehind) {
  const Log::Capture quiet;
  Arena arena;
  const CharacterPtr hero = arena.Hero("A"), beast = arena.Hero("B");
  int objects = 0;
  for (int i = 0; i < 20; ++i) {
    ASSERT_TRUE(arena.Start({hero}, {beast}));
    // Starting again during a battle reports success but doesn't replace the teams, so empty lists
    // do no harm.
    EXPECT_TRUE(arena.Start({}, {})) << "it runs already";
    arena.scene.Run(1.5f);
    arena.battle.StopBattle();
    // The step lets the scene finish removing what the stop has released, before the objects are
    // counted.
    arena.scene.Step();
    EXPECT_EQ(arena.outcome, std::nullopt);
    EXPECT_EQ(arena.battle.Phase(), Phase::Idle);
    EXPECT_EQ(arena.scene.FindAll<CharacterBase>().size(), 0u);
    EXPECT_FALSE(hero->OwnerCharacter() || beast->OwnerCharacter() || hero->IsInBattleSession());
    // Counted after ten battles, when the pools have filled up. Ten more battles mustn't add a
    // single object.
    if (i == 9) objects = arena.scene.ObjectCount();
  }
  EXPECT_EQ(arena.scene.ObjectCount(), objects);
  // What still hits the hero on the map reaches no pooled object.
  hero->ReceiveDamage({.baseDamage = 1e6f, .type = DamageType::True});
  EXPECT_FALSE(hero->IsAlive());
}

TEST(BattleManager, TheWoundedStayOutOfTheirTeam) {
  const Log::Capture quiet;
  Arena arena;
  auto& roster = arena.scene.Root().AddChild("Roster").Add<PlayerManager>();
  CharacterList people;
  std::vector<std::string> ids;
  for (const char* id : {"A", "B", "C", "D", "E", "F"}) {
    people.push_back(arena.Hero(id));
    ids.push_back(id);
  }
  people[1]->TakeDamage({.baseDamage = 1e6f, .type = DamageType::True});
  // Only A to D join the party; E and F are owned but stay in reserve. B is already dead at this
  // point.
  roster.LoadOwnedCharactersFromSave(people, 4, {ids.begin(), ids.begin() + 4});
  auto fighters = [&] {
    std::string named;
    for (const BattleUnitPtr& unit : arena.battle.units.player) named += unit->character->CharacterId();
    return named;
  };

  // The party of four has no substitutes; on large maps the reserves move up.
  arena.battle.SetEnemyCharacterList(CharacterList(6, nullptr));
  ASSERT_TRUE(arena.battle.PrepareBattle());
  EXPECT_EQ(fighters(), "ACD");
  EXPECT_EQ(arena.battle.units.enemy.size(), 3u) << "nobody to fight: stand-ins";
  arena.battle.StopBattle();

  arena.battle.SetPendingMapParty(people, 12);
  CharacterList beasts;
  for (int i = 0; i < 10; ++i) beasts.push_back(arena.Hero("E"));
  arena.battle.SetEnemyCharacterList(beasts);
  ASSERT_TRUE(arena.battle.PrepareBattle());
  // B is skipped here too, and the others keep their order and close the gap.
  EXPECT_EQ(fighters(), "ACDEF");
  // Ten were offered, but a side has room for eight.
  EXPECT_EQ(arena.battle.units.enemy.size(), 8u);
  // F is the fifth fighter. The first four fill column 0, so index 4 opens column 1 at row 0.
  EXPECT_EQ(arena.Unit(BattleSide::Player, 4)->GridPosition(), (Vec2Int{1, 0}));
  arena.battle.StopBattle();

  for (const CharacterPtr& person : people)
    person->TakeDamage({.baseDamage = 1e6f, .type = DamageType::True});
  // With nobody fit to fight, the preparation must fail without leaving the phase Idle or any
  // spawned unit behind.
  EXPECT_FALSE(arena.battle.PrepareBattle());
  EXPECT_EQ(arena.battle.Phase(), Phase::Idle);
  EXPECT_EQ(arena.battle.teams.SpawnedCount(), 0);
}

// Stand-ins take their models with them: the next ones live.
TEST(BattleManager, DefaultEnemiesAreFreshEachTime) {
  const Log::Capture quiet;
  Arena arena;
  for (int i = 0; i < 2; ++i) {
    arena.battle.SetPendingMapParty({arena.Hero("A")}, 8);
    arena.battle.StartBattle();
    arena.scene.Step();
    ASSERT_EQ(arena.battle.Phase(), Phase::Running);
    while (arena.battle.IsBattleRunning()) {
      // Goes through a copy of the list, so the loop stays valid even if a kill changes the
      // original.
      for (const BattleUnitPtr& unit : BattleUnitList(arena.battle.units.enemy)) Kill(unit);
      arena.scene.Step();
    }
    EXPECT_EQ(arena.outcome, BattleOutcome::PlayerWin);
  }
}

TEST(BattleManager, AnOpeningBoostLastsItsWholeTimeAfterTheStart) {
  const Log::Capture quiet;
  // Declared before the arena so that it outlives the hero, whose traits hold only its address.
  BeltExclusiveTraitSO belt;
  belt.effectType = BeltExclusiveTraitType::OpeningAttackBoost;  // +20 % for 3 s
  Arena arena;
  const CharacterPtr hero = arena.Hero("A", [&](auto& who) {
    Rooted(who);
    who.characterTraits = {&belt};
  });
  // Steps by game time and returns the attack that holds at the end: 10 without the boost, 12 with
  // it.
  const auto attackAfter = [&](double seconds) {
    for (const double end = Clock::Now() + seconds; Clock::Now() < end;) arena.scene.Step();
    return hero->Stats().attack.GetValue();
  };
  arena.battle.SetPendingMapParty({hero}, 1);
  arena.battle.SetEnemyCharacterList({arena.Hero("B", Rooted)});
  ASSERT_TRUE(arena.battle.PrepareBattle());
  EXPECT_EQ(attackAfter(2), 12);  // the start prompt
  arena.battle.StartPreparedBattle();
  // 4.8 seconds after the preparation, but only 2.8 after the start. The boost would be gone if
  // its 3 seconds had begun with the preparation; 0.4 seconds later it is.
  EXPECT_EQ(attackAfter(2.8), 12);
  EXPECT_EQ(attackAfter(0.4), 10);
}

// A quarter of 200 is 50, which leaves 150. A physical resistance of 100 halves the damage to 25
// and leaves 175. The enemy isn't touched.
TEST(BattleManager, SomeMapsDealDamageAtTheStart) {
  const Log::Capture quiet;
  const struct {
    const char* about;
    BattleStartDamage damage;
    float health;
  } cases[] = {
      {"a quarter", {.maxHealthPercent = 0.25f, .ignoresResistance = true}, 150},
      {"less with armor", {.maxHealthPercent = 0.25f}, 175},
      {"none", {}, 200},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.about);
    Arena arena;
    // The rule must be set before the start, which applies the damage.
    arena.battle.SetActiveMapActionRule(c.damage);
    const CharacterPtr hero = arena.Hero("A", [](auto& who) {
      Rooted(who);
      who.baseMaxHealth = 200;
      who.basePhysicalResist = 100;
    });
    ASSERT_TRUE(arena.Start({hero}, {arena.Hero("B", Rooted)}));
    EXPECT_NEAR(hero->Stats().currentHealth, c.health, 0.5f);
    EXPECT_EQ(arena.Unit(BattleSide::Enemy)->character->Stats().currentHealth, 100);
  }
}

TEST(BattleManager, DevelopersChooseCellsAndOutcomes) {
  const Log::Capture lines;
  Arena arena;
  EXPECT_FALSE(arena.battle.DebugForceEndBattle(BattleOutcome::PlayerWin));
  // A start without enemies fails and must take back whatever it has already spawned.
  EXPECT_FALSE(arena.Start({arena.Hero("A")}, {}));
  EXPECT_TRUE(lines.Contains("failed before start"));
  EXPECT_EQ(arena.battle.teams.SpawnedCount(), 0);

  // The second wants the first one's cell, the third one on the other side.
  ASSERT_TRUE(arena.Start({arena.Hero("A"), nullptr, arena.Hero("B"), arena.Hero("C")}, {arena.Hero("D")},
                          {{2, 2}, {1, 1}, {2, 2}, {4, 2}}));
  EXPECT_EQ(arena.Unit(BattleSide::Player, 0)->GridPosition(), (Vec2Int{2, 2}));
  // The null entry uses up its cell {1, 1} but makes no unit, so B is unit 1 and still gets the
  // third cell of the list. As that one is taken, B falls back to the default for index 1, and C
  // likewise to the one for index 2.
  EXPECT_EQ(arena.Unit(BattleSide::Player, 1)->GridPosition(), (Vec2Int{0, 1}));
  EXPECT_EQ(arena.Unit(BattleSide::Player, 2)->GridPosition(), (Vec2Int{0, 2}));
  // Forcing None counts as a defeat, and the outcome is there without another step.
  EXPECT_TRUE(arena.battle.DebugForceEndBattle(BattleOutcome::None));
  EXPECT_EQ(arena.outcome, BattleOutcome::EnemyWin);
}

}  // namespace
