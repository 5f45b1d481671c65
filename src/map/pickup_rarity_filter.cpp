/*
 * Holds one minimum rarity index for the whole program, starting at 0, and lets a rarity pass when
 * its number is at least that index.
 */
#include "map/pickup_rarity_filter.h"

#include <algorithm>
#include <array>

namespace {

constexpr std::array names = {"", "优良", "稀有", "史诗", "传说"};  // by rarity; common ones need no filter
int index = 0;

}  // namespace

int PickupRarityFilter::Index() { return index; }
void PickupRarityFilter::SetIndex(int value) { index = std::clamp(value, 0, int(names.size()) - 1); }
// Wraps from 4 to 0. Like the clamp above, this keeps the index valid for Label's lookup.
void PickupRarityFilter::Cycle() { index = (index + 1) % int(names.size()); }
bool PickupRarityFilter::Passes(Rarity rarity) { return int(rarity) >= index; }
std::string PickupRarityFilter::Label() {
  return index == 0 ? "全部" : std::string(names[size_t(index)]) + "+";
}
