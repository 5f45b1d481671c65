#pragma once
#include "screens/inventory/inventory_view_controller.h"

// Builds the grid and the page buttons at the bottom of the sheet and the forge.
InventoryViewController::Parts AddPagedStore(SceneObject& content);

// Builds the sheet's inventory: one grid that shows a bag or a warehouse page. The controller is added to
// `content`, which makes it the host of the slots as well.
InventoryViewController& AddSheetInventory(SceneObject& content);
