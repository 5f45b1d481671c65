/*
 * Each method only hands its qualified name to Unwritten. The two that return a Routine hold no
 * coroutine keyword, so they run as plain functions when called.
 */
#include "battle/battle_shoot_view.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

Vec2 BattleShootView::GetShotOrigin() const { Unwritten("BattleShootView::GetShotOrigin"); }
Routine BattleShootView::PlayShot(Vec2 target) { Unwritten("BattleShootView::PlayShot"); }
float BattleShootView::FlightTime(float distance) const { Unwritten("BattleShootView::FlightTime"); }
void BattleShootView::SpawnImpact(Vec2 target) { Unwritten("BattleShootView::SpawnImpact"); }
Routine BattleShootView::ReturnImpact(Ref<SceneObject> impact) { Unwritten("BattleShootView::ReturnImpact"); }
