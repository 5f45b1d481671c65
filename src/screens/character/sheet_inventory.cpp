/*
 * Places the paged store, the tabs, the value plate and the turn control in `content`, then moves
 * the collected parts into a new controller on that same object.
 */
#include "screens/character/sheet_inventory.h"

#include "kit/kit.h"
#include "screens/inventory/inventory_widgets.h"
#include "screens/inventory/turn_control.h"

InventoryViewController& AddSheetInventory(SceneObject& content) {
  using T = RectTransform;
  InventoryViewController::Parts parts = AddPagedStore(content);
  parts.containerTabs = AddContainerTabs(content, T::At(20, 1236, 204, 178), 2);
  // Filled before the type tabs are built, because they are made from this list.
  parts.types = {ItemType::Equipment, ItemType::Consumable, ItemType::Reagent, ItemType::Charm};
  parts.typeTabs = AddWarehouseTypeTabs(content, T::At(20, 1416, 204, 358), 2, parts.types);
  parts.bagTotalValue = AddBagValuePlate(content, T::At(20, 1420, 204, 64));
  TurnControl::Build(content, T::At(20, 1506, 204, 268));  // covers three type tabs during a drag
  return content.Add<InventoryViewController>(std::move(parts));
}
