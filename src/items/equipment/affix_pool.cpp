/*
 * Picks an affix definition by weight and rolls a value for it. GetRandomDefinition runs each
 * definition through IsCandidateValid and gives the unfit a weight of 0; RollValue then draws from
 * the range that ValueRange has put in order and on one scale. The two share no state, so the
 * caller carries the definition from one to the other.
 */
#include "items/equipment/affix_pool.h"

#include <algorithm>
#include <cmath>

#include "engine/core/random.h"
#include "engine/core/text.h"

namespace {

bool IsAllowedIn(const AffixDefinition& definition, AffixRollContext context) {
  const bool neither = !definition.allowEquipmentDropRoll && !definition.allowUpgradeStoneRoll;
  // A stat bonus with both flags off is allowed in both contexts. A level reduction with both off
  // is allowed in neither.
  if (neither && definition.affixType == EquipmentAffixType::StatBonus) return true;
  return context == AffixRollContext::EquipmentDrop ? definition.allowEquipmentDropRoll
                                                    : definition.allowUpgradeStoneRoll;
}

float DrawWhole(float low, float high) {
  // The upper bound is raised by 1 so that high itself can be drawn; SaturatingAdd keeps a huge
  // bound from overflowing.
  return float(Random::Range(RoundToInt(low), SaturatingAdd(RoundToInt(high), 1)));
}

}  // namespace

bool AffixDefinition::GivesFraction() const {
  return modType == StatModType::Percent || AffixPoolSO::IsPercentDisplayStat(targetStat);
}

std::pair<float, float> AffixDefinition::ValueRange() const {
  const auto [low, high] = std::minmax(minValue, maxValue);
  // The larger end decides for the whole range: 5 to 15 becomes 0.05 to 0.15, while 0.05 to 0.15
  // stays. An end of exactly 1 is still a fraction, that is 100%.
  const bool wholePercents = GivesFraction() && std::max(std::abs(low), std::abs(high)) > 1;
  return wholePercents ? std::pair(low / 100, high / 100) : std::pair(low, high);
}

bool AffixPoolSO::IsPercentDisplayStat(StatType type) {
  return type == StatType::CriticalRate || type == StatType::CriticalDamage || type == StatType::LifeSteal ||
         type == StatType::DodgeRate;
}

bool AffixPoolSO::IsCandidateValid(const AffixDefinition& definition, Rarity rarity,
                                   const std::set<StatType>* excludedStats, AffixRollContext context) {
  if (IsBlank(definition.affixId) || definition.weight < 1) return false;
  // Both ends are inclusive.
  if (rarity < definition.minRarity || rarity > definition.maxRarity) return false;
  if (!IsAllowedIn(definition, context)) return false;
  // Excluded stats concern stat bonuses only; the targetStat of a level reduction has no say.
  return !excludedStats || definition.affixType != EquipmentAffixType::StatBonus ||
         !excludedStats->contains(definition.targetStat);
}

const AffixDefinition* AffixPoolSO::GetRandomDefinition(Rarity rarity,
                                                        const std::set<StatType>* excludedStats,
                                                        AffixRollContext context) const {
  return Random::PickByWeight(affixes, [&](const AffixDefinition& definition) {
    return IsCandidateValid(definition, rarity, excludedStats, context) ? definition.weight : 0;
  });
}

float AffixPoolSO::RollValue(const AffixDefinition& definition) {
  const auto [low, high] = definition.ValueRange();
  // A fraction is drawn as a whole percent and scaled back, which gives the steps of 0.01: 0.05 to
  // 0.15 draws from 5 to 15, and 12 becomes 0.12.
  return definition.GivesFraction() ? DrawWhole(low * 100, high * 100) / 100 : DrawWhole(low, high);
}
