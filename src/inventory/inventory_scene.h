#pragma once

class SceneObject;

void RegisterInventoryDefinitions();

// Adds the InventoryManager, empty, with the full item catalogue.
void BuildInventoryManager(SceneObject& managers);
