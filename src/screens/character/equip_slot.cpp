/*
 * Lets equipment slots accept, find, put on and take off pieces of one kind, and builds the rack
 * that holds them. The kind is the key throughout: a slot stores no piece, but looks for it among
 * the character's equipment.
 */
#include "screens/character/equip_slot.h"

#include "items/equipment/equip_item_runtime.h"
#include "kit/kit.h"

// Another kind of item or a missing character is refused without touching the reason; from there
// CanEquip writes it. The kind is tested first, so a level message appears only for a piece that
// belongs here.
bool EquipSlot::CanReceive(const ItemPtr& item, std::string& reason) const {
  const auto* piece = dynamic_cast<const EquipItemRuntime*>(item.get());
  return piece && piece->Data()->itemSubType == subType_ && Sheet().Character() &&
         Sheet().CanEquip(piece, reason);
}

ItemPtr EquipSlot::WornBy(const CharacterRuntime& character) const {
  for (const auto& piece : character.Equipments())
    if (piece->Data()->itemSubType == subType_) return piece;
  return nullptr;
}

// The cast is unchecked and relies on CanReceive having accepted the item.
void EquipSlot::PutOn(CharacterRuntime& character, const ItemPtr& item) const {
  character.AddEquipment(std::static_pointer_cast<EquipItemRuntime>(item));
}

void EquipSlot::TakeOff(CharacterRuntime& character, const ItemPtr& item) const {
  // Removes by type, using the item only to name that type.
  character.RemoveEquipmentWithSameType(static_cast<const EquipItemRuntime&>(*item));
}

std::vector<Ref<EquipSlot>> AddEquipSlots(SceneObject& content, CharacterAttributePanel& sheet) {
  // Each is as large as the largest piece of its kind.
  static constexpr std::pair<ItemSubType, WornItemSlot::Look> Slots[] = {
      {ItemSubType::Weapon, {"WeaponSlot", {14, 14}, {4, 2}, "ui/slot-weapon"}},
      {ItemSubType::Vest, {"VestSlot", {10, 222}, {2, 3}, "ui/slot-vest"}},
      {ItemSubType::Bag, {"BagSlot", {218, 222}, {2, 3}, "ui/slot-bag"}},
      {ItemSubType::Helmet, {"HelmetSlot", {10, 530}, {2, 2}, "ui/slot-helmet"}},
      {ItemSubType::Belt, {"BeltSlot", {218, 530}, {2, 1}, "ui/slot-belt"}},
      {ItemSubType::Accessory, {"AccessorySlot", {268, 638}, {1, 1}, "ui/slot-accessory"}},
  };
  SceneObject& rack =
      kit::AddFrame(content, "Rack", RectTransform::At(20, 332, 428, 748), kit::Frame::Inset).Object();
  std::vector<Ref<EquipSlot>> slots;
  for (const auto& [subType, look] : Slots)
    slots.emplace_back(WornItemSlot::AddObject(rack, look).Add<EquipSlot>(sheet, look, subType));
  return slots;
}
