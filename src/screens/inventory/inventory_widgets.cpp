/*
 * Builds the widgets that several item screens share. Each public function adds its objects to the
 * given parent and returns what the caller needs for InventoryViewController::Parts. AddPagedStore
 * returns such a value with only the grid and the page buttons filled in, to be completed before a
 * controller is made from it.
 */
#include "screens/inventory/inventory_widgets.h"

#include <algorithm>

namespace {

// The lookup in AddWarehouseTypeTabs expects a match, so a type that gets a tab needs a row here.
constexpr std::pair<ItemType, const char*> TypeSigns[] = {
    {ItemType::Equipment, "items/armor-helmet-bike"},
    {ItemType::Consumable, "items/item-use-hot-rice"},
    {ItemType::Material, "items/item-stone-ringing"},
    {ItemType::Reagent, "menu/menu-reagent"},
    {ItemType::BuildingMaterial, "items/item-build-brick"},
    {ItemType::QuestItem, "items/item-quest-pump-key"},
    {ItemType::Miscellaneous, "items/item-misc-piggy-bank"},
    {ItemType::Charm, "items/item-charm-night-watch-star"},
};

Button& AddPageTurnButton(SceneObject& content, const char* name, float x, const char* text) {
  Button& button = kit::AddButton(content, name, RectTransform::At(x, 1776, 100, 88),
                                  {.text = text, .size = 26, .frame = kit::Frame::ButtonSteel});
  // Margins of 4 leave the text 92 by 80 of the button's 100 by 88 pixels.
  RectOf(kit::LabelOf(button).Object()).SetPlace(RectTransform::Fill(4, 4, 4, 4));
  return button;
}

}  // namespace

kit::TabBar& AddContainerTabs(SceneObject& parent, const kit::Place& place, float gap) {
  // The controller casts the tab index to PortableContainerKind, so the main bag comes first and
  // the medical bag second.
  return kit::AddTabBar(parent, "ContainerTabs", place,
                        {.texts = {"背包", "药箱"},
                         .signs = {"menu/menu-inventory", "menu/menu-medical-bag"},
                         .vertical = true,
                         .gap = gap,
                         .textSize = 28,
                         .silentWhenChosen = true});
}

kit::TabBar& AddWarehouseTypeTabs(SceneObject& parent, const kit::Place& place, float gap,
                                  const std::vector<ItemType>& types) {
  kit::TabBar::Options tabs{.vertical = true, .gap = gap, .textSize = 28};
  // Texts and signs grow in step, so the same index in both belongs to the same type.
  for (const ItemType type : types) {
    tabs.texts.push_back(WarehouseTypeDisplayName(type));
    tabs.signs.emplace_back(
        std::ranges::find(TypeSigns, type, &std::pair<ItemType, const char*>::first)->second);
  }
  return kit::AddTabBar(parent, "TypeTabs", place, tabs);
}

SceneObject& AddBagValuePlate(SceneObject& parent, const kit::Place& place) {
  SceneObject& plate = kit::AddFrame(parent, "BagValue", place, kit::Frame::Plate).Object();
  // Empty until the controller's late update finds this label and writes the total.
  kit::AddLabel(plate, "Text", RectTransform::Fill(10, 0, 10, 0), "",
                {.size = 26, .color = kit::colors::Gold, .minSize = 20});
  return plate;
}

InventoryViewController::Parts AddPagedStore(SceneObject& content) {
  using T = RectTransform;
  InventoryViewController::Parts parts;
  kit::AddFrame(content, "Store", T::At(232, 1236, 828, 628), kit::Frame::Inset);
  // Added before the grid to lie behind it.
  kit::AddPicture(content, "RoomToGrow", T::At(246, 1250, 800, 600), "ui/cell-shut", false).look.mode =
      Image::Mode::Tiled;
  parts.inventoryGrid = AddItemGrid(content, "StoreGrid", {246, 1250}, {.visibleRowCount = 6});
  parts.previousPageButton = AddPageTurnButton(content, "PreviousPageButton", 20, "上一页");
  parts.nextPageButton = AddPageTurnButton(content, "NextPageButton", 124, "下一页");
  return parts;
}
