#pragma once
#include <vector>

#include "engine/data/definitions.h"
#include "items/item_data.h"

struct RarityRateEntry {
  Rarity rarity = Rarity::Common;
  float dropPercent = 0;  // 35 means 35 %

  float DropPercent() const { return dropPercent > 0 ? dropPercent : 0; }
  int Weight() const;  // hundredths of a percent

  FIELDS(rarity, dropPercent)
};

struct RarityTierDefinition {
  int tierLevel = 1;
  std::vector<RarityRateEntry> rarityRates;  // entries may repeat a rarity

  int TierLevel() const { return tierLevel > 1 ? tierLevel : 1; }

  FIELDS(tierLevel, rarityRates)
};

// Rarity rates by tier. Luck raises the tier.
struct RarityTierTableSO : Definition {
  std::vector<RarityTierDefinition> tiers;

  // The tier nearest to the level, the first on a tie; null without tiers.
  const RarityTierDefinition* TryGetTierByLevel(int requestedLevel) const;

  FIELDS(tiers)
};
