#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "items/item_runtime.h"

class InventoryGridData;

struct MapSearchLootEntryRuntime {
  std::string entryId;
  const ItemData* itemData = nullptr;
  ItemPtr itemRuntime;  // the same object goes into the bag
  bool picked = false;
  bool mapQuestPickup = false;  // passes every rarity filter
  std::string mapQuestId;
};

// The loot of one search in this run. The loot panel shares the record's grid and items.
struct MapSearchLootRecordRuntime {
  std::string actionKey;
  bool revealedOnce = false;  // later openings skip the reveal
  bool openedOnce = false;    // since something was last put in or an ambush interrupted the looting
  bool isOpen = false;        // in the loot panel
  std::shared_ptr<InventoryGridData> gridData;
  std::vector<MapSearchLootEntryRuntime> entries;
};
using SearchRecordPtr = std::shared_ptr<MapSearchLootRecordRuntime>;

// The loot panel's context. Its callbacks may be called after the run has ended.
struct MapSearchLootPanelContext {
  std::vector<MapSearchLootEntryRuntime> entries;
  std::shared_ptr<InventoryGridData> gridData;
  bool skipRevealAnimation = false;
  std::function<void()> onRevealFinished;
  std::function<void()> onPanelClosed;
};
