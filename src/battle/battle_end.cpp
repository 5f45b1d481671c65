/*
 * Turns the state of both sides into a kind of end and keeps the strongest one seen.
 * EvaluateImmediate judges the units, Request merges that verdict with a requested end into
 * pending_, and ToBattleOutcome translates the kind. Draw and Escape can only come from a request,
 * and Escape has no outcome of its own: it becomes None.
 */
#include "battle/battle_end.h"

#include <algorithm>

#include "battle/units/battle_unit_runtime.h"

int BattleEnd::GetBattleEndPriority(BattleEndKind kind) {
  switch (kind) {
    case BattleEndKind::None:
      return 0;
    case BattleEndKind::Escape:
      return 10;
    case BattleEndKind::Draw:
      return 30;
    case BattleEndKind::PlayerWin:
      return 40;
    case BattleEndKind::EnemyWin:
      return 50;
  }
  return 0;
}

BattleOutcome BattleEnd::ToBattleOutcome(BattleEndKind kind) {
  switch (kind) {
    case BattleEndKind::Draw:
      return BattleOutcome::Draw;
    case BattleEndKind::PlayerWin:
      return BattleOutcome::PlayerWin;
    case BattleEndKind::EnemyWin:
      return BattleOutcome::EnemyWin;
    default:
      return BattleOutcome::None;
  }
}

BattleEndKind BattleEnd::EvaluateImmediate(const BattleUnits& units, bool timeIsUp,
                                           bool playerWinsOnSimultaneousDefeat) {
  auto stands = [](const BattleUnitPtr& unit) { return unit->IsAlive() || unit->IsPendingRevive(); };
  const bool player = std::ranges::any_of(
      units.player, [&](const BattleUnitPtr& unit) { return !unit->isSummon && stands(unit); });
  const bool enemy = std::ranges::any_of(units.enemy, stands);
  if (player && enemy) return timeIsUp ? BattleEndKind::EnemyWin : BattleEndKind::None;
  // Reached when at most one side stands. Two empty lists count as a simultaneous defeat, which
  // the flag decides.
  const bool playerWins = player || (!enemy && playerWinsOnSimultaneousDefeat);
  return playerWins ? BattleEndKind::PlayerWin : BattleEndKind::EnemyWin;
}

BattleEndKind BattleEnd::Request(BattleEndKind requested, BattleEndKind immediate) {
  // With nothing pending, Escape (10) and PlayerWin (40) leave PlayerWin; a later Draw (30)
  // changes nothing, but EnemyWin (50) replaces it.
  for (BattleEndKind kind : {requested, immediate})
    if (GetBattleEndPriority(kind) > GetBattleEndPriority(pending_)) pending_ = kind;
  return pending_;
}
