/*
 * Defines the builders for battle characters and effects and the function for the pools, each
 * consisting of a call to Unwritten with its own name. The builders have no return statement, so
 * they rely on that call not returning.
 */
#include "battle/battle_objects.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

SceneObject& BuildPlayerCharacter(SceneObject& parent) { Unwritten("BuildPlayerCharacter"); }
SceneObject& BuildEnemyCharacter(SceneObject& parent) { Unwritten("BuildEnemyCharacter"); }
SceneObject& BuildBulletTracer(SceneObject& parent) { Unwritten("BuildBulletTracer"); }
SceneObject& BuildHitImpact(SceneObject& parent) { Unwritten("BuildHitImpact"); }
SceneObject& BuildDamageText(SceneObject& parent) { Unwritten("BuildDamageText"); }
SceneObject& BuildHealImpact(SceneObject& parent) { Unwritten("BuildHealImpact"); }
SceneObject& BuildFrostbiteFreezeImpact(SceneObject& parent) { Unwritten("BuildFrostbiteFreezeImpact"); }
void AddBattlePools() { Unwritten("AddBattlePools"); }
