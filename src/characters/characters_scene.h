#pragma once

class SceneObject;

// This room's part of the scene: the player's roster, still empty, and the enemies.
void BuildCharacterManagers(SceneObject& managers);
