#pragma once
#include <vector>

#include "items/item_data.h"
#include "kit/kit.h"

// Parts of an InventoryViewController that look the same on every screen.
kit::TabBar& AddContainerTabs(SceneObject& parent, const kit::Place& place, float gap);
kit::TabBar& AddWarehouseTypeTabs(SceneObject& parent, const kit::Place& place, float gap,
                                  const std::vector<ItemType>& types);
SceneObject& AddBagValuePlate(SceneObject& parent, const kit::Place& place);
