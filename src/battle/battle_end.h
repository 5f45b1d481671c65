#pragma once
#include "battle/battle_types.h"

enum class BattleEndKind { None, Escape, Draw, PlayerWin, EnemyWin };
ENUM_NAMES(BattleEndKind, None, Escape, Draw, PlayerWin, EnemyWin)

// Decides a battle from the living units and the requested end with the highest priority.
class BattleEnd {
 public:
  static int GetBattleEndPriority(BattleEndKind kind);
  static BattleOutcome ToBattleOutcome(BattleEndKind kind);

  // Summons keep only the enemy's side alive; a unit with a pending revive counts as alive.
  static BattleEndKind EvaluateImmediate(const BattleUnits& units, bool timeIsUp,
                                         bool playerWinsOnSimultaneousDefeat);

  // Keeps the end with the highest priority, the pending one included; ties change nothing.
  BattleEndKind Request(BattleEndKind requested, BattleEndKind immediate);
  BattleEndKind Pending() const { return pending_; }
  void Clear() { pending_ = BattleEndKind::None; }

 private:
  BattleEndKind pending_ = BattleEndKind::None;
};
