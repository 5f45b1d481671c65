/*
 * Holds the method bodies of the death view, each passing its own qualified name to Unwritten. The
 * arguments snapToOrigin and amount are not read.
 */
#include "battle/battle_unit_death_view.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

void BattleUnitDeathView::PlayDeathSequence(bool snapToOrigin) {
  Unwritten("BattleUnitDeathView::PlayDeathSequence");
}
void BattleUnitDeathView::ResetToAliveState() { Unwritten("BattleUnitDeathView::ResetToAliveState"); }
Routine BattleUnitDeathView::Dissolve() { Unwritten("BattleUnitDeathView::Dissolve"); }
void BattleUnitDeathView::Apply(float amount) { Unwritten("BattleUnitDeathView::Apply"); }
