#pragma once

class SceneObject;

// This room's part of the scene: the inventory, still empty, with all items that there are.
void BuildInventoryManager(SceneObject& managers);
