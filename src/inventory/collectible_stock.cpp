/*
 * Pays a number of units out of whatever collectibles the given grids hold. Preview and payment
 * share one path: count the units, gather the stacks, sort them by how dispensable they are and
 * walk down the list until the sum is paid. Only the `take` flag differs, so both choose the same
 * units while grids and collection stay unchanged.
 */
#include "inventory/collectible_stock.h"

#include <algorithm>
#include <tuple>

#include "engine/core/text.h"
#include "items/collection_bonuses.h"

namespace {

// The count is copied when the list is built, so it doesn't follow a stack that shrinks later.
struct CollectibleConsumeCandidate {
  ItemPtr stack;
  const BuildingMaterialItemData* item;
  int count;
};

std::vector<CollectibleConsumeCandidate> BuildCollectibleConsumeCandidates(const GridList& grids) {
  std::vector<CollectibleConsumeCandidate> candidates;
  for (const GridPtr& grid : grids)
    for (const ItemPtr& stack : grid->Items())
      if (const auto* item = AsCollectible(stack->Data()))
        candidates.push_back({stack, item, stack->Count()});
  return candidates;
}

// The greater tuple goes first: maxed items, then higher levels, then larger stacks. At equal
// counts a price of 10 goes before 50, because -10 is greater than -50. Without a collection the
// first two parts are equal for all.
bool IsConsumedBefore(const CollectibleConsumeCandidate& left, const CollectibleConsumeCandidate& right) {
  const ICollectionBonuses* collection = ICollectionBonuses::Current();
  const auto rank = [&](const CollectibleConsumeCandidate& candidate) {
    return std::tuple(collection && collection->IsCollectionMaxLevel(candidate.item),
                      collection ? collection->GetCollectionLevel(candidate.item->itemID) : 0,
                      candidate.count, -candidate.item->price);  // of equal ones, the cheapest
  };
  if (rank(left) != rank(right)) return rank(left) > rank(right);
  return CompareIgnoreCase(left.item->itemID, right.item->itemID) < 0;
}

bool PayInCollectibles(const GridList& grids, int count, CollectibleUnits* units, bool take) {
  // Checked before anything is taken, so a refusal leaves the grids untouched.
  if (CollectibleStock::Count(grids) < count) return false;
  std::vector<CollectibleConsumeCandidate> candidates = BuildCollectibleConsumeCandidates(grids);
  std::ranges::stable_sort(candidates, IsConsumedBefore);
  for (const CollectibleConsumeCandidate& candidate : candidates) {
    // A count of zero or less succeeds without taking anything. Paying 5 from stacks of 3 and 4
    // takes 3, then 2.
    if (count <= 0) break;
    const int paid = std::min(count, candidate.count);
    if (take) candidate.stack->Grid()->TakeUnits(candidate.stack, paid);
    if (units) units->insert(units->end(), size_t(paid), candidate.item);
    count -= paid;
  }
  return true;
}

}  // namespace

int CollectibleStock::Count(const GridList& grids) {
  int count = 0;
  for (const CollectibleConsumeCandidate& candidate : BuildCollectibleConsumeCandidates(grids))
    count = SaturatingAdd(count, candidate.count);
  return count;
}

bool CollectibleStock::TryPreview(const GridList& grids, int count, CollectibleUnits* units) {
  if (units) units->clear();
  return PayInCollectibles(grids, count, units, false);
}

bool CollectibleStock::TryTake(const GridList& grids, int count, CollectibleUnits* units) {
  return PayInCollectibles(grids, count, units, true);
}
