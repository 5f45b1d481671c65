#include "screens/character/sheet_inventory.h"

#include "kit/kit.h"
#include "screens/inventory/inventory_widgets.h"
#include "screens/inventory/turn_control.h"

namespace {

Button& AddPageTurnButton(SceneObject& content, const char* name, float x, const char* text) {
  Button& button = kit::AddButton(content, name, RectTransform::At(x, 1776, 100, 88),
                                  {.text = text, .size = 26, .frame = kit::Frame::ButtonSteel});
  RectOf(kit::LabelOf(button).Object()).SetPlace(RectTransform::Fill(4, 4, 4, 4));
  return button;
}

}  // namespace

InventoryViewController::Parts AddPagedStore(SceneObject& content) {
  using T = RectTransform;
  InventoryViewController::Parts parts;
  kit::AddFrame(content, "Store", T::At(232, 1236, 828, 628), kit::Frame::Inset);
  kit::AddPicture(content, "RoomToGrow", T::At(246, 1250, 800, 600), "ui/cell-shut", false).look.mode =
      Image::Mode::Tiled;
  parts.inventoryGrid = AddItemGrid(content, "StoreGrid", {246, 1250}, {.visibleRowCount = 6});
  parts.previousPageButton = AddPageTurnButton(content, "PreviousPageButton", 20, "上一页");
  parts.nextPageButton = AddPageTurnButton(content, "NextPageButton", 124, "下一页");
  return parts;
}

InventoryViewController& AddSheetInventory(SceneObject& content) {
  using T = RectTransform;
  InventoryViewController::Parts parts = AddPagedStore(content);
  parts.containerTabs = AddContainerTabs(content, T::At(20, 1236, 204, 178), 2);
  parts.types = {ItemType::Equipment, ItemType::Consumable, ItemType::Reagent, ItemType::Charm};
  parts.typeTabs = AddWarehouseTypeTabs(content, T::At(20, 1416, 204, 358), 2, parts.types);
  parts.bagTotalValue = AddBagValuePlate(content, T::At(20, 1420, 204, 64));
  TurnControl::Build(content, T::At(20, 1506, 204, 268));  // covers three type tabs during a drag
  return content.Add<InventoryViewController>(std::move(parts));
}
