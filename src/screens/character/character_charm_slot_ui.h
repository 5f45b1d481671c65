/*
 * Declares a worn item slot bound to one charm shape, which supplies the charm-specific steps to
 * WornItemSlot.
 */
#pragma once
#include "screens/character/worn_item_slot.h"

// The slot for the charm of one shape. Locked while the sheet is read-only.
class CharacterCharmSlotUI : public WornItemSlot {
 public:
  CharacterCharmSlotUI(CharacterAttributePanel& sheet, const Look& look, CharacterCharmSlot slotType)
      : WornItemSlot(sheet, look), slotType_(slotType) {}

  CharacterCharmSlot SlotType() const { return slotType_; }
  // Blocks taking charms out in read-only mode; CanReceive blocks putting them in.
  bool CanPickUp(const ItemPtr&) const override { return !Sheet().IsReadOnlyMode(); }
  bool CanReceive(const ItemPtr& item, std::string& reason) const override;

 private:
  ItemPtr WornBy(const CharacterRuntime& character) const override;
  void PutOn(CharacterRuntime& character, const ItemPtr& item) const override;
  void TakeOff(CharacterRuntime& character, const ItemPtr& item) const override;

  // Fixed at construction. Accepting, finding and removing a charm all go by it.
  CharacterCharmSlot slotType_;
};
