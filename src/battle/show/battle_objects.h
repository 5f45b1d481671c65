#pragma once

class SceneObject;

// The objects that battles take from the pools. Each function adds one to its parent.
SceneObject& BuildPlayerCharacter(SceneObject& parent);
SceneObject& BuildEnemyCharacter(SceneObject& parent);
SceneObject& BuildBulletTracer(SceneObject& parent);
SceneObject& BuildHitImpact(SceneObject& parent);
SceneObject& BuildDamageText(SceneObject& parent);
SceneObject& BuildHealImpact(SceneObject& parent);
SceneObject& BuildFrostbiteFreezeImpact(SceneObject& parent);

void AddBattlePools();
