#include "battle/battle_end.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

int BattleEnd::GetBattleEndPriority(BattleEndKind kind) { Unwritten("BattleEnd::GetBattleEndPriority"); }
BattleOutcome BattleEnd::ToBattleOutcome(BattleEndKind kind) { Unwritten("BattleEnd::ToBattleOutcome"); }
BattleEndKind BattleEnd::EvaluateImmediate(const BattleUnits& units, bool timeIsUp,
                                           bool playerWinsOnSimultaneousDefeat) {
  Unwritten("BattleEnd::EvaluateImmediate");
}
BattleEndKind BattleEnd::Request(BattleEndKind requested, BattleEndKind immediate) {
  Unwritten("BattleEnd::Request");
}
