/*
 * Keeps a list of item pointers in which no two share a key. Unlocking adds an item and raises the
 * event only for a new key; a reset empties the list and unlocks the defaults again through the
 * same path.
 */
#include "economy/building_unlock_service.h"

#include <algorithm>

#include "engine/core/text.h"

namespace {

// Two items with blank ids and the same name count as one.
const std::string& KeyOf(const ItemData& item) { return IsBlank(item.itemID) ? item.name : item.itemID; }

}  // namespace

bool BuildingUnlockService::IsUnlocked(const ItemData* item) const {
  return item &&
         std::ranges::any_of(unlocked_, [&](const ItemData* known) { return KeyOf(*known) == KeyOf(*item); });
}

bool BuildingUnlockService::UnlockItem(const ItemData* item) {
  if (!item || IsBlank(KeyOf(*item)) || IsUnlocked(item)) return false;
  unlocked_.push_back(item);
  OnItemUnlocked.Raise(item);
  return true;
}

int BuildingUnlockService::UnlockItems(const std::vector<const ItemData*>& items) {
  return int(std::ranges::count_if(items, [this](const ItemData* item) { return UnlockItem(item); }));
}

void BuildingUnlockService::ResetToDefaults() {
  unlocked_.clear();
  UnlockItems(defaultUnlockedItems);
}
