/*
 * Defines the rarity weight and the tier lookup as bodies that only call Unwritten with their
 * names.
 */
#include "map/rarity_tier_table.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

int RarityRateEntry::Weight() const { Unwritten("RarityRateEntry::Weight"); }
const RarityTierDefinition* RarityTierTableSO::TryGetTierByLevel(int requestedLevel) const {
  Unwritten("RarityTierTableSO::TryGetTierByLevel");
}
