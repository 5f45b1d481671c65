/*
 * Works out the loot of one endless floor from the run and the endless settings. The reward node
 * checks tell a caller whether the settings replace a node's normal or boss reward; the plan then
 * describes a normal floor's roll, while the boss and exclusive equipment methods draw items and
 * append them to the caller's list. The exclusive equipment draw reads that list to avoid repeats,
 * so it has to run after the drops it should not duplicate. The methods change nothing but that
 * list.
 */
#include "map/endless/endless_rewards.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/random.h"
#include "inventory/inventory_manager.h"
#include "items/building_material_data.h"

namespace {

using DropList = EndlessRewards::DropList;

// Raises the minimum to at least 0 and the maximum to at least the minimum, so {5, 2} becomes {5,
// 5} and {-3, -1} becomes {0, 0}.
Vec2Int NormalizeDropCountRange(Vec2Int range) {
  return {std::max(range.x, 0), std::max({range.x, range.y, 0})};
}

int RollDropCount(Vec2Int range) {
  range = NormalizeDropCountRange(range);
  // The + 1 turns the inclusive maximum of the settings into an exclusive bound: {1, 3} is passed
  // on as 1 and 4.
  return Random::Range(range.x, range.y + 1);
}

// Compares pointers, so an entry matches the same definition object, not another one with an equal
// id.
template <class List, class Entry>
bool IsListed(const List& list, const Entry* entry) {
  return std::find(list.begin(), list.end(), entry) != list.end();
}

// Takes the list by value, so the caller's list keeps its items. The predicate gets a reference,
// so the list must not hold null.
template <class Predicate>
DropList Filtered(DropList items, Predicate accepts) {
  std::erase_if(items, [&](const ItemData* item) { return !accepts(*item); });
  return items;
}

DropList UnlockedCharmsOf(const CharacterCharmSetSO* set) {
  return Filtered(SearchDrops::UnlockedItems(), [set](const ItemData& item) {
    const auto* charm = dynamic_cast<const CharacterCharmData*>(&item);
    // Without the test of `set`, a null set would match the charms that belong to no set.
    return set && charm && charm->charmSet == set;
  });
}

}  // namespace

bool EndlessRewards::IsEndlessEncounterRewardNode(std::string_view nodeId) const {
  return std::ranges::count(run_.endlessNodeOrder, nodeId) > 0;
}

// This and the boss check below test the same floor in opposite ways, so they are never both true.
// Both are false when the override for the kind of floor is off.
bool EndlessRewards::IsConfiguredEndlessNormalReward(std::string_view nodeId) const {
  return IsEndlessEncounterRewardNode(nodeId) && settings_.overrideNormalFloorRewards &&
         !settings_.IsEndlessBossFloor(floor_);
}

bool EndlessRewards::IsConfiguredEndlessBossReward(std::string_view nodeId) const {
  return IsEndlessEncounterRewardNode(nodeId) && settings_.overrideBossFloorRewards &&
         settings_.IsEndlessBossFloor(floor_);
}

SearchDrops::Plan EndlessRewards::NormalFloorPlan() const {
  // Starts with the last range and lets the earlier ones overwrite it, so the narrowest match
  // wins. With limits 5 and 10, floor 4 passes both tests and ends with the first range, floor 8
  // gets the second and floor 11 the final one.
  Vec2Int counts = settings_.finalRewardCountRange;
  if (floor_ <= settings_.secondRewardRangeLastFloor) counts = settings_.secondRewardCountRange;
  // The minimum of 1 keeps floor 1 on the first range even when the setting is 0 or negative.
  if (floor_ <= std::max(settings_.firstRewardRangeLastFloor, 1)) counts = settings_.firstRewardCountRange;
  return {.table = settings_.normalFloorRewardDropTable ? settings_.normalFloorRewardDropTable
                                                        : search_.RuleTable(),
          .countRange = NormalizeDropCountRange(counts),
          .forcedType = settings_.normalFloorRewardItemType,
          .minimumRarity = settings_.normalFloorRewardMinimumRarity};
}

void EndlessRewards::AppendEndlessBossGuaranteedDrops(DropList& drops, int luckTierOffset) const {
  // A roll that finds nothing is skipped, so the list can grow by less than `count`. A count of 0
  // or less rolls nothing.
  const auto append = [&drops](int count, auto roll) {
    for (int i = 0; i < count; ++i)
      if (const ItemData* item = roll()) drops.push_back(item);
  };
  append(RollDropCount(settings_.bossConsumableRewardCountRange), [&] {
    return TryRollEndlessBossDrop(ItemType::Consumable, settings_.bossConsumableMinimumRarity,
                                  luckTierOffset);
  });
  append(settings_.bossLegendaryMaterialRewardCount,
         [this] { return TryRollEndlessBossLegendaryMaterial(); });
  if (GetCurrentEndlessBossNumber() >= settings_.forgingOreLegendaryRewardStartBoss)
    append(settings_.bossForgingOreRewardCount, [this] { return TryRollEndlessBossForgingOre(); });
  append(1, [this] { return TryRollEndlessBossCharm(); });
}

const ItemData* EndlessRewards::TryRollEndlessBossDrop(ItemType type, Rarity minimumRarity,
                                                       int luckTierOffset) const {
  if (const MapDropTableSO* table = search_.RuleTable())
    if (const auto drop = table->TryRollGuaranteedDrop(luckTierOffset, type, minimumRarity, {}, run_.mapId))
      return drop->item;
  // Reached when there is no rule table or it yields no drop. This second draw keeps the type and
  // minimum rarity but leaves the luck offset out.
  return Random::Pick(Filtered(search_.DroppableItems(), [&](const ItemData& item) {
    return item.itemType == type && item.rarity >= minimumRarity;
  }));
}

const ItemData* EndlessRewards::TryRollEndlessBossLegendaryMaterial() const {
  // The mark pool is a way round the random drop rules alone: its items must still be unlocked,
  // legendary and a candidate for the current boss number.
  const DropList candidates = Filtered(SearchDrops::UnlockedItems(), [this](const ItemData& item) {
    return item.rarity == Rarity::Legendary && IsEndlessBossLegendaryRewardCandidate(item) &&
           (ItemCatalogue::IsRandomDropAllowed(&item, run_.mapId) ||
            IsListed(settings_.bossLegendaryMarkRewardPool, &item));
  });
  if (candidates.empty())
    Log::Warning("MapController", "Endless boss legendary building/mineral material pool is empty.");
  return Random::Pick(candidates);
}

bool EndlessRewards::IsEndlessBossLegendaryRewardCandidate(const ItemData& item) const {
  // Ores must be turned away first, because one with the Material item type would pass the next
  // test. They have a roll of their own.
  if (dynamic_cast<const ForgingOreData*>(&item)) return false;
  if (item.itemType == ItemType::Material) return true;
  const int boss = GetCurrentEndlessBossNumber();
  // A building material is settled here and never reaches the reagent test: a collectible one
  // counts from its start boss on, any other not at all.
  if (const auto* material = dynamic_cast<const BuildingMaterialItemData*>(&item))
    return material->isCollectible && boss >= settings_.collectibleLegendaryRewardStartBoss;
  return dynamic_cast<const ReagentItemData*>(&item) && item.itemSubType == ItemSubType::ReagentMaterial &&
         boss >= settings_.reagentLegendaryRewardStartBoss;
}

const ItemData* EndlessRewards::TryRollEndlessBossForgingOre() const {
  // Filters the droppable items by the pool, not the other way round, so a pool entry that can't
  // drop now is never picked.
  return Random::Pick(Filtered(search_.DroppableItems(), [this](const ItemData& item) {
    return IsListed(settings_.bossForgingOreRewardPool, &item);
  }));
}

// Draws a set by weight first and then a charm from it, so a set with many charms is no likelier
// than a small one. With two ordinary sets and an abyss weight of 2, the abyss set has 2 chances
// in 4.
const ItemData* EndlessRewards::TryRollEndlessBossCharm() const {
  if (!settings_.enableBossCharmReward || floor_ < settings_.bossCharmRewardStartFloor) return nullptr;
  struct WeightedSet {
    const CharacterCharmSetSO* set;
    int weight;
    DropList charms;
  };
  std::vector<WeightedSet> sets;
  const auto addOnce = [&sets](const CharacterCharmSetSO* set, int weight) {
    // A set without unlocked charms stays out, since picking it would waste the reward. A null set
    // ends here too, and a set configured twice keeps its first weight.
    DropList charms = UnlockedCharmsOf(set);
    if (!charms.empty() && std::ranges::count(sets, set, &WeightedSet::set) == 0)
      sets.push_back({set, weight, std::move(charms)});
  };
  // The abyss set is passed over here, or it could enter below its start floor, and with weight 1
  // instead of its own.
  for (const CharacterCharmSetSO* set : settings_.bossCharmRewardSets)
    if (set != settings_.abyssCharmRewardSet) addOnce(set, 1);
  if (floor_ >= settings_.abyssCharmRewardStartFloor)
    addOnce(settings_.abyssCharmRewardSet, std::max(settings_.abyssCharmRewardWeight, 1));
  const WeightedSet* picked = Random::PickByWeight(sets, &WeightedSet::weight);
  return picked ? Random::Pick(picked->charms) : nullptr;
}

void EndlessRewards::AppendEndlessExclusiveEquipmentDrops(DropList& drops) const {
  if (settings_.exclusiveEquipmentRewardPool.empty() || floor_ < settings_.exclusiveEquipmentStartFloor)
    return;
  if (settings_.exclusiveEquipmentBossFloorOnly && !settings_.IsEndlessBossFloor(floor_)) return;
  // Not Random::Chance: a chance of 0 must never drop.
  if (Random::Value() >= Clamp01(settings_.exclusiveEquipmentDropChance)) return;

  // Taken once, before the draw: these keys cover what the caller's list already holds, while
  // repeats within the draw are prevented by removing each pick from the candidates.
  const MapDropTableSO::ItemKeySet dropped = MapDropTableSO::BuildDroppedItemKeySet(drops);
  DropList candidates;
  for (const ItemData* item : settings_.exclusiveEquipmentRewardPool)
    if (ItemCatalogue::CanDrop(item, run_.mapId) &&
        !dropped.contains(MapDropTableSO::GetStableItemKey(item)) && !IsListed(candidates, item))
      candidates.push_back(item);
  // Stops early when the candidates run out: a roll of 3 with 2 candidates left adds 2 items.
  for (int left = RollDropCount(settings_.exclusiveEquipmentDropCountRange); left > 0 && !candidates.empty();
       --left)
    drops.push_back(Random::Take(candidates));
}
