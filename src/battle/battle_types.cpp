/*
 * Files a unit twice: under all and under its own side.
 */
#include "battle/battle_types.h"

#include "battle/units/battle_unit_runtime.h"

void BattleUnits::Add(const BattleUnitPtr& unit) {
  all.push_back(unit);
  (unit->side == BattleSide::Player ? player : enemy).push_back(unit);
}
