/*
 * Hands the qualified name of the method being called to Unwritten, and does nothing else. The
 * arguments of PlaySpawnAnimationFrom are not read, and no member is changed.
 */
#include "battle/battle_unit_summon_spawn_view.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

void BattleUnitSummonSpawnView::PlaySpawnAnimation() {
  Unwritten("BattleUnitSummonSpawnView::PlaySpawnAnimation");
}
float BattleUnitSummonSpawnView::PlaySpawnAnimationFrom(Vec2 sourceWorldPosition, float durationMultiplier) {
  Unwritten("BattleUnitSummonSpawnView::PlaySpawnAnimationFrom");
}
void BattleUnitSummonSpawnView::ResetVisual() { Unwritten("BattleUnitSummonSpawnView::ResetVisual"); }
