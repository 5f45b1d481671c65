/*
 * Builds, filters and orders the unit lists that skills work on. A list starts as the living units
 * of one side, is handed by value through filters and sorts, and ends as a list or as a first unit
 * that is null when nobody is left. The orderings feed grid distances and health ratios into the
 * selection sort of the header, where ties pass on to the next measure. Positions and health are
 * read anew at every call, so an order is as old as the call that made it.
 */
#include "skills/unit_choice.h"

#include <cstdlib>
#include <iterator>

#include "battle/battle_manager.h"
#include "engine/core/text.h"

static BattleUnitList LivingUnitsOf(BattleSide side) {
  BattleUnitList living;
  std::ranges::copy_if(BattleManager::Require().GetAlliedUnits(side), std::back_inserter(living),
                       [](const BattleUnitPtr& unit) { return unit->IsAlive(); });
  return living;
}

BattleUnitList OpponentsOf(const BattleUnitRuntime& unit) { return LivingUnitsOf(Opposite(unit.side)); }

BattleUnitList AlliesOf(const BattleUnitRuntime& unit, bool includeSelf) {
  BattleUnitList allies = LivingUnitsOf(unit.side);
  // Compares addresses, so another unit of the same kind stays in. A dead unit is missing even
  // with includeSelf, because the living were picked first.
  if (!includeSelf) std::erase_if(allies, [&](const BattleUnitPtr& ally) { return ally.get() == &unit; });
  return allies;
}

BattleUnitList Without(BattleUnitList units, const BattleUnitPtr& excluded) {
  std::erase(units, excluded);
  return units;
}

BattleUnitList Take(BattleUnitList units, int count) {
  // The count is raised to 0 before the cast, since -1 would become a huge size_t. The minimum
  // keeps resize from appending null units: of 3 units, a count of 5 keeps 3.
  units.resize(std::min(units.size(), size_t(std::max(count, 0))));
  return units;
}

CharacterList CharactersOf(const BattleUnitList& units) {
  CharacterList characters;
  for (const BattleUnitPtr& unit : units) characters.push_back(unit->character);
  return characters;
}

int GridDistance(const BattleUnitRuntime& a, const BattleUnitRuntime& b) {
  return BattleGrid::GetGridDistance(a.GridPosition(), b.GridPosition());
}

int RowOffset(const BattleUnitRuntime& a, const BattleUnitRuntime& b) {
  return std::abs(a.GridPosition().y - b.GridPosition().y);
}

int ColumnOffset(const BattleUnitRuntime& a, const BattleUnitRuntime& b) {
  return std::abs(a.GridPosition().x - b.GridPosition().x);
}

int SideOrderedColumn(const BattleUnitRuntime& caster, const BattleUnitRuntime& unit) {
  // Negating the column mirrors the order for the other side: columns 2 and 5 sort as 2, 5 for a
  // player's unit, but as -5, -2 for an enemy's, so column 5 comes first.
  return caster.side == BattleSide::Player ? unit.GridPosition().x : -unit.GridPosition().x;
}

BattleUnitList NearestFirst(BattleUnitList units, const BattleUnitRuntime& caster) {
  return SortedBy(std::move(units), [&](const BattleUnitRuntime& unit) {
    return std::tuple(GridDistance(caster, unit), RowOffset(caster, unit), SideOrderedColumn(caster, unit));
  });
}

BattleUnitPtr NearestOpponent(const BattleUnitRuntime& caster) {
  return FirstOrNull(NearestFirst(OpponentsOf(caster), caster));
}

BattleUnitPtr SelectOpponent(const BattleUnitRuntime& caster, int range, BattleUnitRuntime::Policy policy) {
  const auto distance = [&](const BattleUnitRuntime& other) { return GridDistance(caster, other); };
  return caster.SelectTargetForRange(OpponentsOf(caster), distance, range, policy);
}

float HealthRatio(const CharacterRuntime& character) {
  const float maximum = character.Stats().maxHealth.GetValue();
  // The test also avoids dividing by zero.
  return maximum > 0 ? Clamp01(character.Stats().currentHealth / maximum) : 1;
}

BattleUnitList BelowHealthRatio(BattleUnitList units, float limit) {
  // With a limit of 0.5, a unit at exactly half health is dropped. A limit of 1.5 acts as 1, so
  // unhurt units are dropped even then.
  std::erase_if(units,
                [&](const BattleUnitPtr& unit) { return HealthRatio(*unit->character) >= Clamp01(limit); });
  return units;
}

BattleUnitList WeakestFirst(BattleUnitList units, const BattleUnitRuntime& caster) {
  return SelectionSorted(std::move(units), [&](const BattleUnitRuntime& a, const BattleUnitRuntime& b) {
    const float ratioOfA = HealthRatio(*a.character), ratioOfB = HealthRatio(*b.character);
    // Approximate equality isn't transitive: a may match b and b match c while a is clearly below
    // c. std::sort has undefined behaviour with such a comparison, so this one must stay with
    // SelectionSorted.
    if (Approximately(ratioOfA, ratioOfB)) return GridDistance(caster, a) < GridDistance(caster, b);
    return ratioOfA < ratioOfB;
  });
}

BattleUnitPtr LowestAlly(const BattleUnitList& allies, const BattleUnitRuntime& caster) {
  return FirstOrNull(SelectionSorted(allies, [&](const BattleUnitRuntime& a, const BattleUnitRuntime& b) {
    const float ratioOfA = HealthRatio(*a.character), ratioOfB = HealthRatio(*b.character);
    return ratioOfA < ratioOfB ||
           (Approximately(ratioOfA, ratioOfB) && GridDistance(caster, a) < GridDistance(caster, b));
  }));
}
