/*
 * Starts an owned stack; a count below 1 becomes 1, and without a definition it starts unlocked.
 */
#include "items/item_runtime.h"

#include "items/gameplay_settings.h"

ItemRuntime::ItemRuntime(const ItemData* data, int count)
    : data_(data),
      count_(count < 1 ? 1 : count),
      isLocked_(data && data->rarity == Rarity::Legendary && GameplaySettings::AutoLockLegendaryItems()) {}
