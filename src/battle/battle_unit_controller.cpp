/*
 * Holds the method bodies of the unit controller, each of which passes its own qualified name to
 * Unwritten. None reads its arguments or the controller's state, and none calls another, so the
 * bodies set no order of calls.
 */
#include "battle/battle_unit_controller.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

void BattleUnitController::Initialize(BattleManager& manager, BattleUnitPtr unit) {
  Unwritten("BattleUnitController::Initialize");
}
void BattleUnitController::BeginBattle() { Unwritten("BattleUnitController::BeginBattle"); }
void BattleUnitController::StopBattle() { Unwritten("BattleUnitController::StopBattle"); }
bool BattleUnitController::BattleIsRunning() const { Unwritten("BattleUnitController::BattleIsRunning"); }
BattleUnitRuntime::DistanceTo BattleUnitController::Distance() const {
  Unwritten("BattleUnitController::Distance");
}
// Returns a reference but has no return statement, so control must not come back from Unwritten.
// The same holds for the other methods here that return a value.
const BattleUnitList& BattleUnitController::Opponents() const {
  Unwritten("BattleUnitController::Opponents");
}
// Not a coroutine despite its return type, as the body has no co_await, co_yield or co_return.
// Unwritten therefore runs at the call itself.
Routine BattleUnitController::Approach(BattleUnitPtr target, int range, bool log) {
  Unwritten("BattleUnitController::Approach");
}
BattleUnitPtr BattleUnitController::ChooseTargetAgain(const BattleActionPlan& plan) const {
  Unwritten("BattleUnitController::ChooseTargetAgain");
}
float BattleUnitController::ComputeActionInterval() const {
  Unwritten("BattleUnitController::ComputeActionInterval");
}
void BattleUnitController::ScheduleNextActionCooldown() {
  Unwritten("BattleUnitController::ScheduleNextActionCooldown");
}
Routine BattleUnitController::ActionLoop() { Unwritten("BattleUnitController::ActionLoop"); }
Routine BattleUnitController::ExecuteAction() { Unwritten("BattleUnitController::ExecuteAction"); }
Routine BattleUnitController::PlayMoveMotion(BattleGrid::Movement movement) {
  Unwritten("BattleUnitController::PlayMoveMotion");
}
bool BattleUnitController::RestIsOver() { Unwritten("BattleUnitController::RestIsOver"); }
bool BattleUnitController::ShouldIgnoreHitMotionWhileMoving(const CharacterRuntime& character) {
  Unwritten("BattleUnitController::ShouldIgnoreHitMotionWhileMoving");
}
