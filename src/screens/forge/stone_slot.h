#pragma once
#include "screens/inventory/item_grid.h"

// The forge's cell for one stack of upgrade stones or forging ore. It shows InventoryContainers::stoneSlot.
class StoneSlot : public ItemGrid {
 public:
  StoneSlot() : ItemGrid({.cell = {}}) {}
  static StoneSlot& Build(SceneObject& parent, Vec2 upperLeft);
  static bool IsInput(const ItemData* item);  // a stone or an ore

  ItemPtr Loaded() const { return GridData() ? GridData()->ItemAt(0, 0) : nullptr; }
  // Dissolves and shrinks a picture of a unit that was used up.
  Motion PlayConsumeEffect(const ItemData& consumed, float seconds);

  bool locked = false;  // nothing can be dragged in or out

  bool HoldsOneItem() const override { return true; }
  bool CanPickUp(const ItemPtr&) const override { return !locked; }
  bool CanReceive(const ItemPtr& item, std::string& reason) const override;
};
