#pragma once
#include <vector>

#include "screens/character/worn_item_slot.h"

// The slot for one kind of equipment. It asks for the level, not for the class, and works on a read-only
// sheet too.
class EquipSlot : public WornItemSlot {
 public:
  EquipSlot(CharacterAttributePanel& sheet, const Look& look, ItemSubType subType)
      : WornItemSlot(sheet, look), subType_(subType) {}

  ItemSubType SubType() const { return subType_; }
  bool CanReceive(const ItemPtr& item, std::string& reason) const override;

 private:
  ItemPtr WornBy(const CharacterRuntime& character) const override;
  void PutOn(CharacterRuntime& character, const ItemPtr& item) const override;
  void TakeOff(CharacterRuntime& character, const ItemPtr& item) const override;

  ItemSubType subType_;
};

// Builds the rack with its six slots.
std::vector<Ref<EquipSlot>> AddEquipSlots(SceneObject& content, CharacterAttributePanel& sheet);
