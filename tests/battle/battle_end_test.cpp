#include "battle/battle_end.h"

#include <gtest/gtest.h>

#include "battle/arena.h"

namespace {

using enum BattleEndKind;

// "a" stands, "d" has fallen, "r" has fallen and will rise again, "s" is a summon that stands.
BattleUnits Field(const CharacterStatTemplateSO& who, const std::string& players,
                  const std::string& enemies) {
  BattleUnits units;
  for (BattleSide side : {BattleSide::Player, BattleSide::Enemy})
    for (char state : side == BattleSide::Player ? players : enemies) {
      units.Add(PlainUnit(who, side, {}, state == 's'));
      CharacterRuntime& character = *units.all.back()->character;
      if (state == 'd' || state == 'r') character.TakeDamage({.baseDamage = 1e6f, .type = DamageType::True});
      if (state == 'r') character.AddTimedState(TimedState::PendingRevive, 1);
    }
  return units;
}

TEST(BattleEnd, FollowsFromWhoStands) {
  const CharacterStatTemplateSO who = PlainPerson("A");
  const struct {
    const char *players, *enemies;
    bool timeIsUp, playerWinsOnSimultaneousDefeat;
    BattleEndKind end;
  } cases[] = {
      {"ad", "da", false, false, None},
      {"ad", "dd", false, false, PlayerWin},
      {"dd", "da", false, false, EnemyWin},
      {"dd", "dd", false, false, EnemyWin},
      {"dd", "dd", false, true, PlayerWin},
      {"ds", "a", false, false, EnemyWin},  // summons don't keep the player's side alive …
      {"a", "ds", false, false, None},      // … but the enemy's
      {"dr", "a", false, false, None},
      {"a", "dr", false, false, None},
      {"a", "a", true, false, EnemyWin},
      {"a", "d", true, false, PlayerWin},
  };
  for (const auto& c : cases)
    EXPECT_EQ(BattleEnd::EvaluateImmediate(Field(who, c.players, c.enemies), c.timeIsUp,
                                           c.playerWinsOnSimultaneousDefeat),
              c.end)
        << c.players << " against " << c.enemies << (c.timeIsUp ? ", too late" : "");
}

TEST(BattleEnd, GivesWayOnlyToAWeightierOne) {
  const struct {
    BattleEndKind pending, requested, immediate, then;
  } cases[] = {
      {None, Escape, None, Escape},
      {None, Escape, PlayerWin, PlayerWin},
      {Escape, Escape, EnemyWin, EnemyWin},
      {PlayerWin, PlayerWin, EnemyWin, EnemyWin},
      {EnemyWin, PlayerWin, PlayerWin, EnemyWin},
      {PlayerWin, Escape, None, PlayerWin},
  };
  for (const auto& c : cases) {
    BattleEnd end;
    end.Request(c.pending, None);
    EXPECT_EQ(end.Request(c.requested, c.immediate), c.then)
        << NameOf(c.pending) << ", then " << NameOf(c.requested) << " and " << NameOf(c.immediate);
  }
}

}  // namespace
