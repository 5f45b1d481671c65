#pragma once
#include <string>

#include "screens/character/character_attribute_panel.h"
#include "screens/inventory/item_grid.h"

// A grid that mirrors one thing the sheet's character wears. The character owns the stack; the slot's grid
// only lends it a cell, so that it can be tapped and dragged like any other.
class WornItemSlot : public ItemGrid {
 public:
  struct Look {
    const char* name;
    Vec2 upperLeft;
    Vec2Int cells;
    const char* emptyPicture;
  };
  WornItemSlot(CharacterAttributePanel& sheet, const Look& look);

  // The object for a slot component, with its frame and the picture of the empty slot behind it.
  static SceneObject& AddObject(SceneObject& parent, const Look& look);

  void RefreshFromCharacter();

  bool HoldsOneItem() const override { return true; }
  void OnItemLeft(const ItemPtr& item) override;
  void OnItemArrived(const ItemPtr& item) override;

 protected:
  const CharacterAttributePanel& Sheet() const { return *sheet_; }
  virtual ItemPtr WornBy(const CharacterRuntime& character) const = 0;
  virtual void PutOn(CharacterRuntime& character, const ItemPtr& item) const = 0;
  virtual void TakeOff(CharacterRuntime& character, const ItemPtr& item) const = 0;

 private:
  Ref<CharacterAttributePanel> sheet_;
  GridPtr cells_;
};
