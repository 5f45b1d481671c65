#pragma once
#include <vector>

#include "battle/battle_placement.h"

class BattleManager;

// Battles from any list of characters, for the developers' panels and for simulations.
class BattleDebug {
 public:
  explicit BattleDebug(BattleManager& manager) : manager_(manager) {}

  // Cells match the characters by index; missing and invalid cells are replaced.
  using CellList = std::vector<Vec2Int>;
  bool StartDebugBattle(const CharacterList& players, const CharacterList& enemies,
                        const CellList& playerCells = {}, const CellList& enemyCells = {});
  BattleUnitPtr TryAddDebugUnit(const CharacterPtr& character, BattleSide side);
  bool ForceEndBattle(BattleOutcome outcome);
  Vec2Int ResolveDebugInitialGridPosition(BattleSide side, const CellList& configured, int sourceIndex,
                                          int fallbackIndex, BattlePlacement::Cells& occupied) const;

 private:
  void RegisterAll(BattleSide side, const CharacterList& characters, const CellList& cells,
                   BattlePlacement::Cells& occupied);

  BattleManager& manager_;
};
