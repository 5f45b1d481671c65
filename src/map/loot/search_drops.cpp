/*
 * Rolls item lists for searches and adds the extra loot of encounters. RollSearchDrops turns the
 * node's room into a plan, rolls the plan's table until the target count or the attempt limit is
 * reached, and then adds the collection bonus and corrects an all-equipment result. The Append
 * methods work on a list that the caller already holds and look at its contents where duplicates
 * matter. Apart from that list nothing is changed: the run is read for its rule, table and map id,
 * and a roll that finds nothing yields null and is left out.
 */
#include "map/loot/search_drops.h"

#include "engine/core/log.h"
#include "engine/core/random.h"
#include "inventory/inventory_manager.h"
#include "items/exploration_bonuses.h"
#include "map/loot/map_search.h"

SearchDrops::DropList SearchDrops::RollSearchDrops(std::string_view nodeId, bool useDefaultSearchLoot,
                                                   bool useMaxConfiguredCount, int luckTierOffset,
                                                   const std::optional<Plan>& ownPlan) const {
  // None stands both for a plain node and for encounter loot, so the equipment correction below
  // has to test useDefaultSearchLoot as well.
  const MapSearchRoomType room = RoomTypeOf(nodeId, useDefaultSearchLoot);
  const Plan plan = ownPlan.value_or(PlanOf(room));
  if (!plan.table) {
    if (settings_.verboseLog)
      Log::Warning("MapController",
                   "Search drop skipped: action rule or search drop table is missing. nodeId={}", nodeId);
    return {};
  }
  // Both ends are inclusive, hence the + 1: a range of 1 to 3 can give 3. With
  // useMaxConfiguredCount the upper end is taken without a roll.
  const Vec2Int range = plan.countRange;
  const int target = useMaxConfiguredCount ? range.y : Random::Range(range.x, range.y + 1);
  if (target < 1) return {};

  // A roll may find nothing, so the attempts are bounded: a target of 3 allows 24. Each call of
  // rollUpTo starts with this full allowance, while attempts adds up over all calls for the log.
  const int attemptLimit = std::max(8, 8 * target);
  int attempts = 0;
  DropList drops;
  const auto rollUpTo = [&](size_t count) {
    for (int left = attemptLimit; left > 0 && drops.size() < count; --left, ++attempts)
      if (const ItemData* item = TryRollSearchDrop(plan, luckTierOffset)) drops.push_back(item);
  };
  rollUpTo(size_t(target));
  const ExplorationBonuses bonuses = IExplorationBonuses::Get();
  // One chance decides over the whole bonus, which is at least one item even if the configured
  // count is 0. Each round aims one above the present size, so the bonus comes on top of what was
  // really rolled and does not fill up a target that was missed.
  if (bonuses.searchExtraDropChance > 0 && Random::Value() < bonuses.searchExtraDropChance)
    for (int i = 0; i < std::max(1, bonuses.searchExtraDropCount); ++i) rollUpTo(drops.size() + 1);

  if (room == MapSearchRoomType::None && !useDefaultSearchLoot)
    EnsureRegularSearchHasNonEquipmentDrop(drops, luckTierOffset);
  if (settings_.verboseLog)
    Log::Info("MapController",
              "Search drop result @ {}: roomType={}, target={}, rolled={}, attempts={}, defaultOnly={}",
              nodeId, NameOf(room), target, drops.size(), attempts, useDefaultSearchLoot ? "True" : "False");
  return drops;
}

MapSearchRoomType SearchDrops::RoomTypeOf(std::string_view nodeId, bool useDefaultSearchLoot) const {
  return useDefaultSearchLoot ? MapSearchRoomType::None : MapSearch::GetRuntimeSearchRoomType(run_, nodeId);
}

SearchDrops::Plan SearchDrops::PlanOf(MapSearchRoomType room) const {
  // The empty plan has a null table, which makes RollSearchDrops return no drops.
  if (!run_.rule) return {};
  const Vec2Int inRoom = run_.rule->SpecialSearchRoomDropCountRange();
  switch (room) {
    case MapSearchRoomType::Ore:
      return {RuleTable(), inRoom, ItemType::Material};
    case MapSearchRoomType::BuildingMaterial:
      return {RuleTable(), inRoom, ItemType::BuildingMaterial};
    case MapSearchRoomType::Consumable:
      return {RuleTable(), inRoom, ItemType::Consumable};
    case MapSearchRoomType::Armory:
      return {RuleTable(), inRoom, ItemType::Equipment, Rarity::Rare};
    case MapSearchRoomType::None:
      break;
  }
  return {RuleTable(), run_.rule->SearchDropCountRange()};
}

const ItemData* SearchDrops::TryRollSearchDrop(const Plan& plan, int luckTierOffset) const {
  const std::optional<ItemType> type = plan.forcedType;
  // The minimum rarity is a preference here: if no guaranteed drop is found, the normal roll below
  // keeps the type but not the rarity, so an armory can still give an item below Rare.
  if (plan.minimumRarity)
    if (const auto drop =
            plan.table->TryRollGuaranteedDrop(luckTierOffset, type, *plan.minimumRarity, {}, run_.mapId))
      return drop->item;
  const auto drop = plan.table->TryRollDrop(luckTierOffset, {type, run_.mapId, type.has_value()});
  return drop ? drop->item : nullptr;
}

void SearchDrops::EnsureRegularSearchHasNonEquipmentDrop(DropList& drops, int luckTierOffset) const {
  const auto isEquipment = [](const ItemData* item) { return item->itemType == ItemType::Equipment; };
  // A single piece of equipment is allowed. From two on, the last one is exchanged, so the number
  // of drops stays the same; if no other item can be rolled, the list remains as it was.
  if (drops.size() < 2 || !std::ranges::all_of(drops, isEquipment)) return;
  if (const ItemData* other = TryRollNonEquipmentSearchDrop(luckTierOffset)) drops.back() = other;
}

const ItemData* SearchDrops::TryRollNonEquipmentSearchDrop(int luckTierOffset) const {
  constexpr int MaxAttempts = 24;
  // A weight of 0 keeps equipment and charm buckets out of the random pick and also out of the
  // pass over all buckets at the end.
  const auto weight = [](const MapDropTypeBucket& bucket) {
    const bool fits = bucket.itemType != ItemType::Equipment && bucket.itemType != ItemType::Charm;
    return fits ? bucket.TypeWeight() : 0;
  };
  const auto roll = [&](const MapDropTypeBucket& bucket) -> const ItemData* {
    const auto drop = RuleTable()->TryRollDrop(luckTierOffset, {bucket.itemType, run_.mapId, true});
    // The type of the item itself is checked too, not just that of the bucket it was rolled from.
    return drop && drop->item->itemType != ItemType::Equipment ? drop->item : nullptr;
  };
  for (int i = 0; i < MaxAttempts; ++i) {
    const MapDropTypeBucket* bucket = Random::PickByWeight(RuleTable()->typeBuckets, weight);
    if (!bucket) return nullptr;
    if (const ItemData* item = roll(*bucket)) return item;
  }
  // The weighted picks may have missed a rare bucket 24 times, so every fitting bucket gets one
  // last try, in table order.
  for (const MapDropTypeBucket& bucket : RuleTable()->typeBuckets)
    if (weight(bucket) > 0)
      if (const ItemData* item = roll(bucket)) return item;
  return nullptr;
}

// Encounter loot.

void SearchDrops::AppendEncounterCollectionBonusDrops(DropList& drops, int luckTierOffset) const {
  const ExplorationBonuses bonuses = IExplorationBonuses::Get();
  // Each unit of the bonus is one independent try. A failed one is not made up for, so the counts
  // are upper limits.
  for (const auto& [type, count] : {std::pair{ItemType::Equipment, bonuses.extraEquipmentDropPerKill},
                                    {ItemType::Consumable, bonuses.extraConsumableDropPerKill}})
    for (int i = 0; i < count; ++i)
      if (const ItemData* item = TryRollExtraDropByType(type, luckTierOffset)) drops.push_back(item);
}

const ItemData* SearchDrops::TryRollExtraDropByType(ItemType type, int luckTierOffset) const {
  constexpr int MaxAttempts = 32;
  // Rolls without a type and discards what does not match, so that matching items keep the
  // relative odds of the whole table. After 32 misses, or without a table, the pick below is made
  // from all droppable items of the type and luck no longer counts.
  if (RuleTable())
    for (int i = 0; i < MaxAttempts; ++i)
      if (const auto drop = RuleTable()->TryRollDrop(luckTierOffset, {.mapId = run_.mapId});
          drop && drop->item->itemType == type)
        return drop->item;
  DropList candidates = DroppableItems();
  std::erase_if(candidates, [type](const ItemData* item) { return item->itemType != type; });
  return Random::Pick(candidates);
}

SearchDrops::DropList SearchDrops::UnlockedItems() {
  DropList items = InventoryManager::Require().catalogue.GetAllItemDefinitions();
  // The null test has to come first, since IsUnlocked is asked about the item. Erasing affects
  // this local list, not the catalogue.
  std::erase_if(items, [](const ItemData* item) { return !item || !ItemUnlockUtility::IsUnlocked(item); });
  return items;
}

SearchDrops::DropList SearchDrops::DroppableItems() const {
  DropList items = InventoryManager::Require().catalogue.GetAllItemDefinitions();
  std::erase_if(items, [this](const ItemData* item) { return !ItemCatalogue::CanDrop(item, run_.mapId); });
  return items;
}

void SearchDrops::AppendDailyBossChallengeLegendaryDrops(DropList& drops,
                                                         const MapNodeEncounterRuntime& encounter) const {
  if (!encounter.isDailyBossChallenge) return;
  DropList candidates = DroppableItems();
  std::erase_if(candidates, [](const ItemData* item) { return item->rarity != Rarity::Legendary; });
  if (candidates.empty()) return;
  for (int i = 0; i < encounter.dailyBossChallengeLegendaryRewardCount; ++i) {
    // Rebuilt for every reward so that it includes the one just added. With two candidates, an
    // empty list and three rewards, the first two differ and the third repeats one of them.
    const MapDropTableSO::ItemKeySet dropped = MapDropTableSO::BuildDroppedItemKeySet(drops);
    DropList fresh = candidates;
    std::erase_if(fresh, [&](const ItemData* item) {
      return dropped.contains(MapDropTableSO::GetStableItemKey(item));
    });
    drops.push_back(Random::Pick(fresh.empty() ? candidates : fresh));
  }
}

void SearchDrops::AppendBossEncounterBonusDrops(DropList& drops, int luckTierOffset) const {
  constexpr ItemType BossBonusRewardTypeOrder[] = {ItemType::Equipment, ItemType::Consumable,
                                                   ItemType::BuildingMaterial};
  if (!run_.rule || !run_.rule->EnableBossBonusRewards()) return;
  // The featured minimum can't fall below the general one: with Epic as the general and Rare as
  // the featured setting, both become Epic.
  const Rarity minimum = std::max(Rarity::Rare, run_.rule->bossBonusMinimumRarity);
  const Rarity featured = std::max(run_.rule->bossBonusFeaturedMinimumRarity, minimum);
  // The types take turns, so a fourth reward is equipment again. The growing list is passed along
  // each time, which makes a reward avoid the earlier ones as well as the loot that was there
  // before.
  for (int i = 0; i < run_.rule->BossBonusRewardCount(); ++i)
    if (const ItemData* item = TryRollBossGuaranteedDrop(
            BossBonusRewardTypeOrder[size_t(i) % std::size(BossBonusRewardTypeOrder)],
            i == 0 ? featured : minimum, minimum, luckTierOffset, drops))
      drops.push_back(item);
}

const ItemData* SearchDrops::TryRollBossGuaranteedDrop(ItemType preferredType, Rarity preferredMinimum,
                                                       Rarity baseMinimum, int luckTierOffset,
                                                       const DropList& reserved) const {
  // EnableBossBonusRewards has already made sure that the rule and its table exist, so the rolls
  // below use RuleTable() without a test.
  const MapDropTableSO::ItemKeySet reservedKeys = MapDropTableSO::BuildDroppedItemKeySet(reserved);
  // In order of preference: another type before a duplicate, a duplicate before nothing.
  const struct {
    std::optional<ItemType> type;
    Rarity minimum;
    bool mayRepeat;
  } attempts[] = {{preferredType, preferredMinimum, false},
                  {preferredType, baseMinimum, false},
                  {{}, preferredMinimum, false},
                  {{}, baseMinimum, false},
                  {preferredType, baseMinimum, true},
                  {{}, baseMinimum, true}};
  // Rarity is given up before type: a consumable at the base minimum is tried before any other
  // type at the preferred one. For rewards after the first both minimums are equal, so some rows
  // just repeat a roll. Null after all six means that this reward is dropped.
  for (const auto& attempt : attempts)
    if (const auto drop = RuleTable()->TryRollGuaranteedDrop(
            luckTierOffset, attempt.type, attempt.minimum,
            attempt.mayRepeat ? MapDropTableSO::ItemKeySet() : reservedKeys, run_.mapId))
      return drop->item;
  return nullptr;
}
