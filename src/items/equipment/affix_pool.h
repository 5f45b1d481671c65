#pragma once
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "items/item_data.h"

enum class EquipmentAffixType { StatBonus, RequiredLevelReduction };
ENUM_NAMES(EquipmentAffixType, StatBonus, RequiredLevelReduction)

enum class AffixRollContext { EquipmentDrop, UpgradeStone };

// A kind of affix, with the range of its value.
struct AffixDefinition {
  std::string affixId = "Affix_Attack_Flat";  // blank: never drawn
  EquipmentAffixType affixType = EquipmentAffixType::StatBonus;
  StatType targetStat = StatType::Attack;
  StatModType modType = StatModType::Flat;
  float minValue = 1, maxValue = 5;  // in either order
  bool scaleByStoneQuality = true;
  bool allowEquipmentDropRoll = true;
  bool allowUpgradeStoneRoll = true;
  int weight = 1;  // below 1: never drawn
  int tier = 1;
  Rarity minRarity = Rarity::Rare, maxRarity = Rarity::Legendary;

  // Values are whole numbers, or fractions in steps of 0.01.
  bool GivesFraction() const;
  // Returns (min, max). A range written in whole percents is converted to fractions.
  std::pair<float, float> ValueRange() const;

  FIELDS(affixId, affixType, targetStat, modType, minValue, maxValue, scaleByStoneQuality,
         allowEquipmentDropRoll, allowUpgradeStoneRoll, weight, tier, minRarity, maxRarity)
};

// The affixes that new pieces and stones draw from.
struct AffixPoolSO : Definition {
  bool allowDuplicateStats = false;
  std::vector<AffixDefinition> affixes;

  // A weighted draw among the eligible definitions; null when there is none. Without a set no stat is
  // excluded.
  const AffixDefinition* GetRandomDefinition(Rarity rarity, const std::set<StatType>* excludedStats,
                                             AffixRollContext context) const;
  static bool IsCandidateValid(const AffixDefinition& definition, Rarity rarity,
                               const std::set<StatType>* excludedStats, AffixRollContext context);
  static float RollValue(const AffixDefinition& definition);
  static bool IsPercentDisplayStat(StatType type);

  FIELDS(allowDuplicateStats, affixes)
};
