#pragma once
#include "screens/inventory/inventory_view_controller.h"

// Builds the sheet's inventory: one grid that shows a bag or a warehouse page. The controller is added to
// `content`, which makes it the host of the slots as well.
InventoryViewController& AddSheetInventory(SceneObject& content);
