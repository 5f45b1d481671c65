/*
 * Keeps a small private grid in step with one thing the character wears. RefreshFromCharacter
 * copies the character's state into the grid, while OnItemLeft and OnItemArrived carry drags the
 * other way, through the hooks of the derived slot.
 */
#include "screens/character/worn_item_slot.h"

#include "kit/kit.h"
#include "screens/inventory/grid_interact.h"

WornItemSlot::WornItemSlot(CharacterAttributePanel& sheet, const Look& look)
    : ItemGrid({.cell = {}}),
      sheet_(sheet),
      cells_(std::make_shared<InventoryGridData>(look.cells.x, look.cells.y)) {}

SceneObject& WornItemSlot::AddObject(SceneObject& parent, const Look& look) {
  const Vec2 size = Vec2{float(look.cells.x), float(look.cells.y)} * Item::TileSize;
  SceneObject& frame =
      kit::AddFrame(parent, std::string(look.name) + "Frame",
                    RectTransform::At(look.upperLeft.x, look.upperLeft.y, size.x, size.y), kit::Frame::Slot)
          .Object();
  // Added before the slot's object so that it lies behind it. RefreshFromCharacter finds it by
  // this name under the object's parent.
  kit::AddPicture(frame, "Empty", RectTransform::Fill(), look.emptyPicture);
  SceneObject& object = AddRect(frame, look.name, RectTransform::At(0, 0, size.x, size.y));
  object.Add<GridInteract>();
  return object;
}

void WornItemSlot::RefreshFromCharacter() {
  const ItemPtr worn = sheet_->Character() ? WornBy(*sheet_->Character()) : nullptr;
  // The data is rebuilt only for a different stack, but the view below is built each time.
  if (cells_->ItemAt(0, 0) != worn) {
    cells_->Clear();
    if (worn) cells_->AddItemData(worn, 0, 0, false);
  }
  BuildFromData(cells_);
  Object().Parent()->FindChild("Empty")->SetActive(!worn);
}

void WornItemSlot::OnItemLeft(const ItemPtr& item) {
  const CharacterPtr character = sheet_->Character();
  // Takes off only what is still worn, so a replacement already put on stays.
  if (character && WornBy(*character) == item) TakeOff(*character, item);
  sheet_->NotifyWeaponChanged();
}

// CanReceive has made sure that a character is shown.
void WornItemSlot::OnItemArrived(const ItemPtr& item) {
  PutOn(*sheet_->Character(), item);
  sheet_->NotifyWeaponChanged();
}
