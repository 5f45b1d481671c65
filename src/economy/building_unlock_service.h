#pragma once
#include <string>
#include <vector>

#include "engine/core/event.h"
#include "engine/core/object.h"
#include "items/item_data.h"

// A record of the items that the buildings' levels have unlocked so far. Whether an item may be offered is
// decided elsewhere.
class BuildingUnlockService : public Singleton<BuildingUnlockService> {
 public:
  std::vector<const ItemData*> defaultUnlockedItems;

  Event<const ItemData*> OnItemUnlocked;

  bool IsUnlocked(const ItemData* item) const;
  bool UnlockItem(const ItemData* item);  // false when already unlocked
  int UnlockItems(const std::vector<const ItemData*>& items);
  const std::vector<const ItemData*>& GetUnlockedItems() const { return unlocked_; }
  void ResetToDefaults();

 protected:
  int CreationOrder() const override { return -10; }  // before the buildings report their levels
  void OnCreated() override { ResetToDefaults(); }

 private:
  std::vector<const ItemData*> unlocked_;
};
