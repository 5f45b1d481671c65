/*
 * Describes building materials that can be collected for lasting effects. An entry pairs an effect
 * type with a value, a group ties entries to a level, and the item holds the groups along with a
 * plain list for level 1. Readers get the item through AsCollectible and ask it for the entries of
 * a level instead of reading the lists themselves.
 */
#pragma once
#include <vector>

#include "items/item_data.h"

// A permanent effect of a collected item. Percents and chances are fractions.
enum class CollectibleEffectType {
  // The default type; an entry that has it never counts as having a value.
  None,
  DropRarityTierOffset,
  PlayerAttackBasePercent,
  BattleExpPercent,
  SearchExtraDropChance,
  ExtraEquipmentDropPerKill,
  ExtraConsumableDropPerKill,
  MapNodeRevealRadiusBonus,
  MapMoveSpeedPercent,
  SearchScanSpeedPercent,
  MapExplorationTimePercent,
  EquipmentRequiredLevelOffset,
  WarehousePageCountBonus,
  BagLevelBonus,
  PlayerPhysicalResistFlat,
  PlayerIntelligencePercent,
  PlayerMagicResistFlat,
  PlayerMaxHealthPercent,
  PlayerMaxManaPercent,
  PlayerDodgeRatePercent,
  PlayerAttackSpeedPercent,
  PlayerCriticalRatePercent,
  PlayerCriticalDamagePercent,
  PlayerMaxManaFlat,
  SearchExtraDropCount,
  MapStartAmbushGraceSeconds,
  BlackMarketDailyRefreshBonus,
  ConsumableHealEffectPercent,
  ConsumableManaEffectPercent,
  BattleVictoryManaRestorePercent,
  BattleVictoryHealthRestorePercent
};
// Repeats the enumerators above, so a new type belongs in both lists. It also needs a case in
// IsWholeNumbered if it uses intValue, and a row in CollectibleEffectPatterns, without which its
// text is empty.
ENUM_NAMES(CollectibleEffectType, None, DropRarityTierOffset, PlayerAttackBasePercent, BattleExpPercent,
           SearchExtraDropChance, ExtraEquipmentDropPerKill, ExtraConsumableDropPerKill,
           MapNodeRevealRadiusBonus, MapMoveSpeedPercent, SearchScanSpeedPercent, MapExplorationTimePercent,
           EquipmentRequiredLevelOffset, WarehousePageCountBonus, BagLevelBonus, PlayerPhysicalResistFlat,
           PlayerIntelligencePercent, PlayerMagicResistFlat, PlayerMaxHealthPercent, PlayerMaxManaPercent,
           PlayerDodgeRatePercent, PlayerAttackSpeedPercent, PlayerCriticalRatePercent,
           PlayerCriticalDamagePercent, PlayerMaxManaFlat, SearchExtraDropCount, MapStartAmbushGraceSeconds,
           BlackMarketDailyRefreshBonus, ConsumableHealEffectPercent, ConsumableManaEffectPercent,
           BattleVictoryManaRestorePercent, BattleVictoryHealthRestorePercent)

// Whole-numbered effects read intValue, the others floatValue.
struct CollectibleEffectEntry {
  CollectibleEffectType effectType = CollectibleEffectType::None;
  int intValue = 0;
  // A fraction: 0.05 is shown as 5%.
  float floatValue = 0;

  static bool IsWholeNumbered(CollectibleEffectType type);
  // Checks only the field that the type reads, so a whole-numbered effect with just floatValue set
  // has no value.
  bool HasValue() const;

  FIELDS(effectType, intValue, floatValue)
};

struct CollectibleLevelEffectGroup {
  // Values below 1 are treated as level 1.
  int level = 1;
  std::vector<CollectibleEffectEntry> effects;

  bool HasAnyEffect() const;

  FIELDS(level, effects)
};

// A building material; collectible ones have up to 3 levels.
struct BuildingMaterialItemData : ItemData {
  bool isCollectible = false;
  std::vector<CollectibleEffectEntry> collectibleEffects;  // level 1's effects when no group defines it
  // Need not be sorted by level, but among groups for the same level the first wins.
  std::vector<CollectibleLevelEffectGroup> collectibleLevelEffects;

  int GetCollectibleMaxLevel() const;  // 0: can't be collected
  // Clears the output list first, then fills it with the entries that have a value. False means
  // the list is empty, as for level 0 or an item that isn't collectible.
  bool TryGetCollectibleEffects(int level, std::vector<CollectibleEffectEntry>& effects) const;

  FIELDS_AFTER(ItemData, isCollectible, collectibleEffects, collectibleLevelEffects)
};

const BuildingMaterialItemData* AsCollectible(const ItemData* item);  // null for any other item
