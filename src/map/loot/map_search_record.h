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
};

// What one search found in this run. The loot screen and the record share the grid and the items.
struct MapSearchLootRecordRuntime {
  std::string actionKey;
  bool revealedOnce = false;  // it is shown at once from then on
  std::shared_ptr<InventoryGridData> gridData;
  std::vector<MapSearchLootEntryRuntime> entries;
};
using SearchRecordPtr = std::shared_ptr<MapSearchLootRecordRuntime>;

// What the loot screen is given. Its callbacks may come when the run is long over.
struct MapSearchLootPanelContext {
  std::vector<MapSearchLootEntryRuntime> entries;
  std::shared_ptr<InventoryGridData> gridData;
  bool skipRevealAnimation = false;
  std::function<void()> onRevealFinished;
  std::function<void()> onPanelClosed;
};
