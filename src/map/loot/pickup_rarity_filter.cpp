#include "map/loot/pickup_rarity_filter.h"

#include <algorithm>
#include <array>

namespace {

constexpr std::array names = {"", "优良", "稀有", "史诗", "传说"};  // by rarity; common ones need no filter
int chosen = 0;

}  // namespace

int PickupRarityFilter::GetPersistedPickupRarityFilterIndex() { return chosen; }
void PickupRarityFilter::SetPersistedPickupRarityFilterIndex(int value) {
  chosen = std::clamp(value, 0, int(names.size()) - 1);
}
void PickupRarityFilter::CyclePickupRarityFilter() { chosen = (chosen + 1) % int(names.size()); }
bool PickupRarityFilter::Passes(Rarity rarity) { return int(rarity) >= chosen; }
std::string PickupRarityFilter::Label() {
  return chosen == 0 ? "全部" : std::string(names[size_t(chosen)]) + "+";
}
