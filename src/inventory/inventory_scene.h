#pragma once

class SceneObject;

// Adds the InventoryManager, empty, with the full item catalogue.
void BuildInventoryManager(SceneObject& managers);
