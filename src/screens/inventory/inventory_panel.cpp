#include "screens/inventory/inventory_panel.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

void InventoryPanel::OnBuild() { Unwritten("InventoryPanel::OnBuild"); }

void BuildInventory(SceneObject& managers, SceneObject& baseLayerRoot, SceneObject& overlayLayerRoot) {
  Unwritten("BuildInventory");
}
