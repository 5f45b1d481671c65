/*
 * Counts the distinct shapes worn of each charm set and adds up the bonuses of the tiers they
 * reach. The cumulative getters all go through SumOverActiveTiers, which takes the counts from
 * CountSets, asks each set for its active tiers and reads one field through a member pointer.
 * Nothing is cached, so every getter walks the charms again and follows a change of charms at
 * once.
 */
#include "items/equipment/charm.h"

#include <algorithm>
#include <bit>

#include "engine/core/vec.h"

namespace {

// The sum of one bonus over all active tiers; negative values count as 0.
float SumOverActiveTiers(const std::vector<ItemPtr>& charms, float CharacterCharmSetTier::*bonus) {
  float sum = 0;
  for (const auto& [charmSet, count] : CharacterCharmService::CountSets(charms))
    for (const CharacterCharmSetTier* tier : charmSet->GetActiveTiers(count))
      sum += std::max(0.0f, tier->*bonus);
  return sum;
}

}  // namespace

// Tiers stack and needn't be sorted: with tiers at 2, 4 and 6 pieces, a count of 4 gives the first
// two. The pointers lead into tiers, so they hold only while that vector stays unchanged.
std::vector<const CharacterCharmSetTier*> CharacterCharmSetSO::GetActiveTiers(int pieceCount) const {
  std::vector<const CharacterCharmSetTier*> active;
  for (const CharacterCharmSetTier& tier : tiers)
    if (tier.requiredPieces > 0 && tier.requiredPieces <= pieceCount) active.push_back(&tier);
  return active;
}

// Adds the values as they are, negative ones included, unlike the sums over tiers.
void CharacterCharmSummonBonuses::Add(const CharacterCharmSummonBonuses& other) {
  maxHealthFlatBonus += other.maxHealthFlatBonus;
  physicalResistBonus += other.physicalResistBonus;
  magicResistBonus += other.magicResistBonus;
  attackPercentBonus += other.attackPercentBonus;
}

CharacterCharmService::SetCounts CharacterCharmService::CountSets(const std::vector<ItemPtr>& charms) {
  // Two charms of one shape count once, so shapes are gathered as bits first.
  std::vector<std::pair<const CharacterCharmSetSO*, unsigned>> shapes;
  for (const ItemPtr& item : charms) {
    const auto* charm = item ? dynamic_cast<const CharacterCharmData*>(item->Data()) : nullptr;
    // Empty entries, items that aren't charms and charms without a set count for nothing.
    if (!charm || !charm->charmSet) continue;
    auto found = std::find_if(shapes.begin(), shapes.end(),
                              [&](const auto& entry) { return entry.first == charm->charmSet; });
    // insert returns an iterator to the new entry, so found is valid again even if the vector has
    // reallocated.
    if (found == shapes.end()) found = shapes.insert(found, {charm->charmSet, 0});
    // Each shape has its own bit, so a repeated shape changes nothing: two charms of one shape and
    // one of another leave two bits set, a count of 2. The slot's number must stay below the bit
    // width of unsigned.
    found->second |= 1u << int(charm->targetSlot);
  }
  SetCounts counts;
  for (const auto& [charmSet, bits] : shapes) counts.emplace_back(charmSet, std::popcount(bits));
  return counts;
}

float CharacterCharmService::GetCumulativeFinalDamageReduction(const std::vector<ItemPtr>& charms) {
  // Sets can add up to more than the whole damage: 0.7 and 0.5 are cut to 1.
  return Clamp01(SumOverActiveTiers(charms, &CharacterCharmSetTier::finalDamageReduction));
}
float CharacterCharmService::GetCumulativeCriticalRateCapBonus(const std::vector<ItemPtr>& charms) {
  return SumOverActiveTiers(charms, &CharacterCharmSetTier::criticalRateCapBonus);
}
float CharacterCharmService::GetCumulativeCriticalDamageCapBonus(const std::vector<ItemPtr>& charms) {
  return SumOverActiveTiers(charms, &CharacterCharmSetTier::criticalDamageCapBonus);
}
CharacterCharmSummonBonuses CharacterCharmService::GetCumulativeSummonBonuses(
    const std::vector<ItemPtr>& charms) {
  // The order must match the fields of CharacterCharmSummonBonuses, since all are floats and a
  // swap would still compile.
  return {SumOverActiveTiers(charms, &CharacterCharmSetTier::summonMaxHealthFlatBonus),
          SumOverActiveTiers(charms, &CharacterCharmSetTier::summonPhysicalResistBonus),
          SumOverActiveTiers(charms, &CharacterCharmSetTier::summonMagicResistBonus),
          SumOverActiveTiers(charms, &CharacterCharmSetTier::summonAttackPercentBonus)};
}
