#pragma once
#include <functional>

#include "engine/core/event.h"
#include "screens/inventory/item_grid.h"

// The loot panel's grid. A covered item shows only its size.
class MapSearchLootGrid : public ItemGrid {
 public:
  static MapSearchLootGrid& Build(SceneObject& parent, Vec2 upperLeft);

  const std::vector<ItemPtr>& Covered() const { return covered_; }
  void Cover(std::vector<ItemPtr> items);  // uncovers all other items
  void Uncover(const ItemPtr& item);
  bool IsCovered(const ItemPtr& item) const;

  using Rule = std::function<bool(const ItemPtr&)>;
  // Without a pick rule every item can be taken. An item that the consume rule accepts vanishes once taken.
  void SetPickRule(Rule rule) { canPickItemPredicate_ = std::move(rule); }
  void SetConsumeOnPickRule(Rule rule) { consumeOnPickPredicate_ = std::move(rule); }
  Event<const ItemPtr&> OnItemPicked;

  bool CanPickUp(const ItemPtr& item) const override;
  void OnItemLeft(const ItemPtr& item) override;

 private:
  Rule canPickItemPredicate_, consumeOnPickPredicate_;
  std::vector<ItemPtr> covered_;  // in reveal order
};
