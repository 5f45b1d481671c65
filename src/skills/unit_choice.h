#pragma once
#include <algorithm>
#include <functional>
#include <tuple>
#include <utility>

#include "battle/units/battle_unit_runtime.h"

// How skills choose units. All lists are copies, so they stay valid while hits add units to the battle.

// Living units, in the order of their entry.
BattleUnitList OpponentsOf(const BattleUnitRuntime& unit);
BattleUnitList AlliesOf(const BattleUnitRuntime& unit, bool includeSelf = true);

BattleUnitList Without(BattleUnitList units, const BattleUnitPtr& excluded);
BattleUnitList Take(BattleUnitList units, int count);  // the first ones; none for a count below 1
inline BattleUnitPtr FirstOrNull(const BattleUnitList& units) { return units.empty() ? nullptr : units[0]; }
CharacterList CharactersOf(const BattleUnitList& units);

// Measures on the grid.
int GridDistance(const BattleUnitRuntime& a, const BattleUnitRuntime& b);
int RowOffset(const BattleUnitRuntime& a, const BattleUnitRuntime& b);
int ColumnOffset(const BattleUnitRuntime& a, const BattleUnitRuntime& b);
// The unit's column, ascending from the back of the caster's side.
int SideOrderedColumn(const BattleUnitRuntime& caster, const BattleUnitRuntime& unit);

// Selection sort: safe for comparisons that are no strict order, and the same on every platform.
template <class Less>
BattleUnitList SelectionSorted(BattleUnitList units, Less less) {
  for (size_t i = 0; i + 1 < units.size(); ++i) {
    size_t kept = i;
    for (size_t j = i + 1; j < units.size(); ++j)
      if (less(*units[j], *units[kept])) kept = j;
    std::swap(units[i], units[kept]);
  }
  return units;
}
// Ascending by `key(unit)`, usually a tuple. Of several smallest keys, the earliest unit comes first.
template <class Key>
BattleUnitList SortedBy(BattleUnitList units, Key key) {
  return SelectionSorted(std::move(units), [&](const BattleUnitRuntime& a, const BattleUnitRuntime& b) {
    return key(a) < key(b);
  });
}

// By distance to the caster, then row offset, then side-ordered column.
BattleUnitList NearestFirst(BattleUnitList units, const BattleUnitRuntime& caster);
BattleUnitPtr NearestOpponent(const BattleUnitRuntime& caster);
// The battle's ordinary choice: taunting units, then those in range, then by policy (default: the unit's).
BattleUnitPtr SelectOpponent(const BattleUnitRuntime& caster, int range,
                             BattleUnitRuntime::Policy policy = {});

// Health as a share of its maximum, 0 to 1. A character without maximum health counts as unhurt.
float HealthRatio(const CharacterRuntime& character);
BattleUnitList BelowHealthRatio(BattleUnitList units, float limit);  // strictly; the limit is at most 1
// By health ratio; approximately equal ratios by distance to the caster.
BattleUnitList WeakestFirst(BattleUnitList units, const BattleUnitRuntime& caster);
// The first by health ratio. Unlike in WeakestFirst, a lower ratio wins however small the difference.
BattleUnitPtr LowestAlly(const BattleUnitList& allies, const BattleUnitRuntime& caster);
