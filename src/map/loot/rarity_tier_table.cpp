/*
 * Turns drop rates into whole-number weights and finds the tier nearest to a level, counting
 * levels below 1 as 1.
 */
#include "map/loot/rarity_tier_table.h"

#include <algorithm>
#include <cstdlib>

#include "engine/core/text.h"

// 35 % gives 3500, 0.25 % gives 25.
int RarityRateEntry::Weight() const { return RoundToInt(DropPercent() * 100); }

const RarityTierDefinition* RarityTierTableSO::TryGetTierByLevel(int requestedLevel) const {
  const auto distance = [wanted = std::max(1, requestedLevel)](const RarityTierDefinition& tier) {
    return std::abs(tier.TierLevel() - wanted);
  };
  const auto nearest = std::ranges::min_element(tiers, {}, distance);
  return nearest == tiers.end() ? nullptr : &*nearest;
}
