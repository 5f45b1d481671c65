#pragma once

class SceneObject;

// Adds the PlayerManager, with an empty roster, and the EnemyDatabase to the scene.
void BuildCharacterManagers(SceneObject& managers);
