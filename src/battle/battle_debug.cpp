#include "battle/battle_debug.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

bool BattleDebug::StartDebugBattle(const CharacterList& players, const CharacterList& enemies,
                                   const CellList& playerCells, const CellList& enemyCells) {
  Unwritten("BattleDebug::StartDebugBattle");
}
BattleUnitPtr BattleDebug::TryAddDebugUnit(const CharacterPtr& character, BattleSide side) {
  Unwritten("BattleDebug::TryAddDebugUnit");
}
bool BattleDebug::ForceEndBattle(BattleOutcome outcome) { Unwritten("BattleDebug::ForceEndBattle"); }
Vec2Int BattleDebug::ResolveDebugInitialGridPosition(BattleSide side, const CellList& configured,
                                                     int sourceIndex, int fallbackIndex,
                                                     BattlePlacement::Cells& occupied) const {
  Unwritten("BattleDebug::ResolveDebugInitialGridPosition");
}
