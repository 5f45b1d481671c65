/*
 * Checks how a battle's end is decided, first from the units on the field and then when several
 * ends compete. UnitsOnField turns two short strings into units, and EvaluateImmediate reads an
 * end from them without any battle running. The second test feeds ends into a BattleEnd object,
 * which remembers the strongest one requested so far.
 */
#include "battle/battle_end.h"

#include <gtest/gtest.h>

#include "battle/arena.h"

namespace {

// "a" stands, "d" has fallen, "r" has fallen and will rise again, "s" is a summon that stands.
BattleUnits UnitsOnField(const CharacterStatTemplateSO& who, const std::string& players,
                         const std::string& enemies) {
  BattleUnits units;
  for (BattleSide side : {BattleSide::Player, BattleSide::Enemy})
    for (char state : side == BattleSide::Player ? players : enemies) {
      units.Add(PlainUnit(who, side, {}, state == 's'));
      CharacterRuntime& character = *units.all.back()->character;
      // Fallen units are really killed by damage, so that the evaluation sees the same dead
      // character as in a battle. An "r" gets its revive state on top of that.
      if (state == 'd' || state == 'r') character.TakeDamage({.baseDamage = 1e6f, .type = DamageType::True});
      if (state == 'r') character.AddTimedState(TimedState::PendingRevive, 1);
    }
  return units;
}

// A fallen unit that will rise again still counts as living, so "dr" against "a" has no end yet.
// Running out of time is a defeat only while an enemy stands: "a" against "d" is still won.
TEST(BattleEnd, FollowsFromTheLivingUnits) {
  const CharacterStatTemplateSO who = PlainPerson("A");
  const struct {
    const char *players, *enemies;
    bool timeIsUp, playerWinsOnSimultaneousDefeat;
    BattleEndKind end;
  } cases[] = {
      {"ad", "da", false, false, BattleEndKind::None},
      {"ad", "dd", false, false, BattleEndKind::PlayerWin},
      {"dd", "da", false, false, BattleEndKind::EnemyWin},
      {"dd", "dd", false, false, BattleEndKind::EnemyWin},
      {"dd", "dd", false, true, BattleEndKind::PlayerWin},
      {"ds", "a", false, false, BattleEndKind::EnemyWin},  // summons don't keep the player's side alive …
      {"a", "ds", false, false, BattleEndKind::None},      // … but the enemy's
      {"dr", "a", false, false, BattleEndKind::None},
      {"a", "dr", false, false, BattleEndKind::None},
      {"a", "a", true, false, BattleEndKind::EnemyWin},
      {"a", "d", true, false, BattleEndKind::PlayerWin},
  };
  for (const auto& c : cases)
    EXPECT_EQ(BattleEnd::EvaluateImmediate(UnitsOnField(who, c.players, c.enemies), c.timeIsUp,
                                           c.playerWinsOnSimultaneousDefeat),
              c.end)
        << c.players << " against " << c.enemies << (c.timeIsUp ? ", too late" : "");
}

// The rows rank the ends None, Escape, PlayerWin, EnemyWin, from weakest to strongest. A request
// brings two candidates, the requested end and the immediate one, and the strongest of these and
// the pending end stays.
TEST(BattleEnd, IsReplacedOnlyByAHigherPriority) {
  const struct {
    BattleEndKind pending, requested, immediate, then;
  } cases[] = {
      {BattleEndKind::None, BattleEndKind::Escape, BattleEndKind::None, BattleEndKind::Escape},
      {BattleEndKind::None, BattleEndKind::Escape, BattleEndKind::PlayerWin, BattleEndKind::PlayerWin},
      {BattleEndKind::Escape, BattleEndKind::Escape, BattleEndKind::EnemyWin, BattleEndKind::EnemyWin},
      {BattleEndKind::PlayerWin, BattleEndKind::PlayerWin, BattleEndKind::EnemyWin, BattleEndKind::EnemyWin},
      {BattleEndKind::EnemyWin, BattleEndKind::PlayerWin, BattleEndKind::PlayerWin, BattleEndKind::EnemyWin},
      {BattleEndKind::PlayerWin, BattleEndKind::Escape, BattleEndKind::None, BattleEndKind::PlayerWin},
  };
  for (const auto& c : cases) {
    // A new object for each row, because the pending end would otherwise carry over. The first
    // request only sets up that pending end.
    BattleEnd end;
    end.Request(c.pending, BattleEndKind::None);
    EXPECT_EQ(end.Request(c.requested, c.immediate), c.then)
        << NameOf(c.pending) << ", then " << NameOf(c.requested) << " and " << NameOf(c.immediate);
  }
}

}  // namespace
