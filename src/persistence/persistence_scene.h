#pragma once

class SceneObject;

// This room's part of the scene: whoever keeps the game and whoever logs the player in.
void BuildPersistenceManagers(SceneObject& managers);
