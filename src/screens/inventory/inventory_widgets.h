#pragma once
#include <vector>

#include "screens/inventory/inventory_view_controller.h"

// Parts of an InventoryViewController that look the same on every screen.
kit::TabBar& AddContainerTabs(SceneObject& parent, const kit::Place& place, float gap);
kit::TabBar& AddWarehouseTypeTabs(SceneObject& parent, const kit::Place& place, float gap,
                                  const std::vector<ItemType>& types);
SceneObject& AddBagValuePlate(SceneObject& parent, const kit::Place& place);
// The grid and the page buttons at the bottom of the character sheet and the forge.
InventoryViewController::Parts AddPagedStore(SceneObject& content);
