#pragma once
#include <vector>

#include "items/item_data.h"

enum class ConsumableEffectType {
  None,
  Heal,
  RestoreMana,
  AddTemporaryStatModifier,
  RecoverFromSeriousInjury
};
ENUM_NAMES(ConsumableEffectType, None, Heal, RestoreMana, AddTemporaryStatModifier, RecoverFromSeriousInjury)

struct ConsumableEffectEntry {
  ConsumableEffectType effectType = ConsumableEffectType::None;
  float value = 0;
  float duration = 0;  // of a temporary modifier
  StatType targetStat = StatType::MaxHealth;
  StatModType statModType = StatModType::Flat;
  bool clampCurrentValueToMax = true;

  bool HasMeaningfulValue() const;  // effects without one are ignored

  FIELDS(effectType, value, duration, targetStat, statModType, clampCurrentValueToMax)
};

// An item that applies effects to one character when used.
struct ConsumableItemData : ItemData {
  bool canUseInBattle = true;
  bool canUseOutOfBattle = true;
  bool reloadsWeapons = false;  // ranged fighters use it when they run out of mana
  std::vector<ConsumableEffectEntry> effects;

  bool HasValidEffects() const;

  FIELDS_AFTER(ItemData, canUseInBattle, canUseOutOfBattle, reloadsWeapons, effects)
};
