/*
 * Decides whether a consumable's effects can do anything, so that an item counts as valid once a
 * single effect passes.
 */
#include "items/consumable_data.h"

#include <algorithm>

#include "engine/core/text.h"

bool ConsumableEffectEntry::HasMeaningfulValue() const {
  switch (effectType) {
    case ConsumableEffectType::Heal:
    case ConsumableEffectType::RestoreMana:
    case ConsumableEffectType::RecoverFromSeriousInjury:
      return value > 0;
    case ConsumableEffectType::AddTemporaryStatModifier:
      // The value may be negative, so -5 for a duration of 10 passes, while 5 with a duration of 0
      // doesn't.
      return !Approximately(value, 0) && duration > 0;
    default:
      return false;
  }
}

bool ConsumableItemData::HasValidEffects() const {
  // An item with an empty effect list gives false.
  return std::any_of(effects.begin(), effects.end(),
                     [](const ConsumableEffectEntry& effect) { return effect.HasMeaningfulValue(); });
}
