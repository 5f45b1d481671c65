/*
 * Lays out the inventory screen at fixed coordinates and hands the finished widgets to an
 * InventoryViewController. OnBuild collects references in a Parts value and attaches the
 * controller last, because the controller takes them in its constructor and subscribes to tabs and
 * buttons when it is created. BuildInventory sets up what the screen draws on: the pool of item
 * views, then the panel, then the drag controller.
 */
#include "screens/inventory/inventory_panel.h"

#include "kit/kit.h"
#include "kit/messages_above_title.h"
#include "screens/inventory/inventory_controller.h"
#include "screens/inventory/inventory_view_controller.h"
#include "screens/inventory/inventory_widgets.h"
#include "screens/inventory/turn_control.h"

namespace {

constexpr int ViewsAtStart = 48;  // a full page; the pool grows on demand

Button& AddSteelButton(SceneObject& parent, const char* name, const kit::Place& place, const char* text,
                       float size = 32) {
  return kit::AddButton(parent, name, place, {.text = text, .size = size, .frame = kit::Frame::ButtonSteel});
}

Button& AddPurchaseButton(SceneObject& parent) {
  Button& button = kit::AddButton(
      parent, "PurchasePageButton", RectTransform::At(20, 36, 204, 92),
      {.text = "扩容仓库", .size = 28, .frame = kit::Frame::ButtonSteel, .color = kit::colors::Gold});
  // Edited as a copy; the label changes only with SetStyle.
  Label& label = kit::LabelOf(button);
  TextStyle style = label.Style();
  style.wrap = true;  // puts the price on a second line
  style.lineSpacing = 0.85f;
  label.SetStyle(style);
  return button;
}

}  // namespace

void InventoryPanel::OnBuild() {
  using T = RectTransform;
  Object().Add<MessagesAboveTitle>();
  SceneObject& content = kit::AddWallContent(Object());
  // Members that stay empty here, such as the two section roots, are skipped by the controller.
  InventoryViewController::Parts parts;

  parts.commands.purchasePage = AddPurchaseButton(content);
  parts.previousPageButton =
      AddSteelButton(content, "PreviousPageButton", T::At(232, 36, 116, 92), "上一页", 28);
  parts.nextPageButton = AddSteelButton(content, "NextPageButton", T::At(804, 36, 116, 92), "下一页", 28);
  // The texts are only a start. The controller renumbers the tabs as the pages scroll: on the last
  // of six pages they read 仓库3 to 仓库6.
  parts.pageTabs = kit::AddTabBar(content, "PageTabs", T::At(354, 36, 444, 92),
                                  {.texts = {"仓库1", "仓库2", "仓库3", "仓库4"}, .textSize = 28});
  kit::AddScreenCloseButton(content, [this] { Close(); });

  kit::AddFrame(content, "Warehouse", T::At(232, 136, 828, 628), kit::Frame::Inset);
  parts.inventoryGrid = AddItemGrid(content, "WarehouseGrid", {246, 150});
  parts.commands.sort = AddSteelButton(content, "SortButton", T::At(232, 772, 132, 92), "整理");
  parts.commands.multiSelect = AddSteelButton(content, "MultiSelectButton", T::At(370, 772, 156, 92), "多选");
  parts.commands.selectPage =
      AddSteelButton(content, "SelectPageButton", T::At(532, 772, 216, 92), "全选本页");
  parts.commands.sellSelected =
      kit::AddButton(content, "SellSelectedButton", T::At(754, 772, 306, 92), {.text = "出售", .size = 32});

  kit::AddFrame(content, "Bag", T::At(232, 892, 828, 828), kit::Frame::Inset);
  // Added before the grid, so it lies behind it and shows wherever the grid doesn't cover it. Like
  // the grid, it starts 14 pixels inside the frame.
  kit::AddPicture(content, "RoomToGrow", T::At(246, 906, 800, 800), "ui/cell-shut", false).look.mode =
      Image::Mode::Tiled;
  parts.bagGrid = AddItemGrid(content, "BagGrid", {246, 906});
  parts.containerTabs = AddContainerTabs(content, T::At(20, 892, 204, 179), 3);
  // Away from the button below, which is pressed after every run.
  parts.bagTotalValue = AddBagValuePlate(content, T::At(20, 1091, 204, 64));
  parts.commands.sellBag = AddSteelButton(content, "SellBagButton", T::At(20, 1163, 204, 92), "出售背包");
  parts.commands.sellMedicalBag =
      AddSteelButton(content, "SellMedicalBagButton", T::At(20, 1263, 204, 92), "出售药箱");
  TurnControl::Build(content, T::At(20, 1424, 204, 228));
  parts.commands.storeAll = kit::AddButton(content, "StoreAllButton", T::At(20, 1740, 1040, 112),
                                           {.text = "一键入库", .size = 42, .scale = 1.5f});

  // The same list makes the tabs and turns a tapped index back into a type, so index 2 is Material
  // in both. The first entry is the one shown when the screen opens.
  parts.types = {ItemType::Equipment,        ItemType::Consumable, ItemType::Material,      ItemType::Reagent,
                 ItemType::BuildingMaterial, ItemType::QuestItem,  ItemType::Miscellaneous, ItemType::Charm};
  parts.typeTabs = AddWarehouseTypeTabs(content, T::At(20, 140, 204, 725), 3, parts.types);
  content.Add<InventoryViewController>(std::move(parts));
}

void BuildInventory(UIManager& panels) {
  // Item::Spawn asks for views by this tag and returns null while there is no such pool.
  ObjPools::EnsureInstance().AddPool({Item::PoolTag, &Item::Build, ViewsAtStart});
  AddPanel<InventoryPanel>(panels, UILayer::Base);
  // On the overlay rather than in the panel, because it serves all item grids and cancels its drag
  // when disabled.
  AddRect(*panels.GetLayerRoot(UILayer::Overlay), "CarriedItem", RectTransform::Fill())
      .Add<InventoryController>();
}
