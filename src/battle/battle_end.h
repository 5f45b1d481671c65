#pragma once
#include "battle/battle_types.h"

enum class BattleEndKind { None, Escape, Draw, PlayerWin, EnemyWin };
ENUM_NAMES(BattleEndKind, None, Escape, Draw, PlayerWin, EnemyWin)

// How a battle is decided: by who still stands, and by the weightiest end that was asked for.
class BattleEnd {
 public:
  static int GetBattleEndPriority(BattleEndKind kind);
  static BattleOutcome ToBattleOutcome(BattleEndKind kind);

  // As things stand now. Summons keep only the enemy's side alive; who waits to revive counts as standing.
  static BattleEndKind EvaluateImmediate(const BattleUnits& units, bool timeIsUp,
                                         bool playerWinsOnSimultaneousDefeat);

  // Keeps the weightier of both and what was pending before; ties change nothing.
  BattleEndKind Request(BattleEndKind requested, BattleEndKind immediate);
  BattleEndKind Pending() const { return pending_; }
  void Clear() { pending_ = BattleEndKind::None; }

 private:
  BattleEndKind pending_ = BattleEndKind::None;
};
