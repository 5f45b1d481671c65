#pragma once

class SceneObject;

// Adds the save and login managers to the scene.
void BuildPersistenceManagers(SceneObject& managers);
