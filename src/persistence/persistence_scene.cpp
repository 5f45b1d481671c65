#include "persistence/persistence_scene.h"

#include "persistence/save_manager.h"

void BuildPersistenceManagers(SceneObject& managers) { managers.AddChild("SaveManager").Add<SaveManager>(); }
