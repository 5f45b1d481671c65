#include "items/consumable_data.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

bool ConsumableEffectEntry::HasMeaningfulValue() const {
  Unwritten("ConsumableEffectEntry::HasMeaningfulValue");
}
bool ConsumableItemData::HasValidEffects() const { Unwritten("ConsumableItemData::HasValidEffects"); }
