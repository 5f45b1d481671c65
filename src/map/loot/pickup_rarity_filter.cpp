/*
 * Keeps one minimum rarity index for the whole process, shared by all callers. The setter clamps
 * it and the cycle wraps it from 4 to 0, so it stays a valid index for Label.
 */
#include "map/loot/pickup_rarity_filter.h"

#include <algorithm>
#include <array>

namespace {

// By rarity; Common is no filter.
constexpr std::array FilterRarityNames = {"", "优良", "稀有", "史诗", "传说"};
int persistedPickupRarityFilterIndex = 0;

}  // namespace

int PickupRarityFilter::GetPersistedPickupRarityFilterIndex() { return persistedPickupRarityFilterIndex; }
void PickupRarityFilter::SetPersistedPickupRarityFilterIndex(int value) {
  persistedPickupRarityFilterIndex = std::clamp(value, 0, int(FilterRarityNames.size()) - 1);
}
void PickupRarityFilter::CyclePickupRarityFilter() {
  persistedPickupRarityFilterIndex = (persistedPickupRarityFilterIndex + 1) % int(FilterRarityNames.size());
}
// Compares by the enum's numeric value: index 3 blocks 0 to 2.
bool PickupRarityFilter::Passes(Rarity rarity) { return int(rarity) >= persistedPickupRarityFilterIndex; }
std::string PickupRarityFilter::Label() {
  return persistedPickupRarityFilterIndex == 0
             ? "全部"
             : std::string(FilterRarityNames[size_t(persistedPickupRarityFilterIndex)]) + "+";
}
