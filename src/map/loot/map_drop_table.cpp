/*
 * Turns a drop table into concrete items. Both kinds of roll build a Roll, which looks up the
 * rarity tier once and filters the table's items by bucket, configuration and map. TryRollDrop
 * settles chance, type and rarity first and then looks for an item to match, so it needs fallbacks
 * and may still give nothing. TryRollGuaranteedDrop works the other way round: it collects the
 * permitted items first and draws a rarity among those that are present.
 */
#include "map/loot/map_drop_table.h"

#include "engine/core/random.h"
#include "items/collection_bonuses.h"
#include "items/item_catalogue.h"

namespace {

using ItemList = std::vector<const ItemData*>;

bool FitsBucket(const MapDropTypeBucket& bucket, const ItemData& item) {
  if (item.itemType != bucket.itemType) return false;
  if (bucket.useSubTypeFilter && item.itemSubType != bucket.itemSubType) return false;
  if (!bucket.useEquipmentLevelRange) return true;
  const int level = GetEffectiveRequiredLevel(item);
  // Both ends are included, and the getters put swapped limits in order: 20 and 10 accept levels
  // 10 to 20.
  return level >= bucket.MinEquipmentLevel() && level <= bucket.MaxEquipmentLevel();
}

// The context of one roll: table, rarity tier and map.
class Roll {
 public:
  // Keeps a reference to the table and a view of the map id, so both must outlive the Roll.
  // Without a tier table the tier stays null, and DrawRarity then gives nothing. A base level of 1
  // with an offset of 2 looks up level 3.
  Roll(const MapDropTableSO& table, int luckTierOffset, std::string_view mapId)
      : table_(table), mapId_(mapId) {
    if (table.rarityTierTable)
      tier_ = table.rarityTierTable->TryGetTierByLevel(
          SaturatingAdd(luckTierOffset, table.BaseRarityTierLevel()));
  }

  const RarityTierDefinition* Tier() const { return tier_; }

  std::optional<Rarity> DrawRarity() const {
    const RarityRateEntry* rate =
        tier_ ? Random::PickByWeight(tier_->rarityRates, &RarityRateEntry::Weight) : nullptr;
    return rate ? std::optional(rate->rarity) : std::nullopt;
  }

  // Charms, and building materials split by subtype, have their own draws. Other types try the
  // exact rarity within the bucket first. If that finds nothing, keepToBucket decides what to give
  // up: when set, the bucket holds and the rarity may change; otherwise the rarity holds and
  // another configured type except charms may drop.
  const ItemData* DrawItem(const MapDropTypeBucket& bucket, Rarity rarity, bool keepToBucket) const {
    if (bucket.itemType == ItemType::Charm) return DrawCharm(rarity);
    if (bucket.itemType == ItemType::BuildingMaterial && !bucket.useSubTypeFilter &&
        !table_.buildingMaterialSubTypeBuckets.empty())
      return DrawBuildingMaterial(rarity, keepToBucket);

    const auto fits = [&](const ItemData& item) { return FitsBucket(bucket, item) && MayDrop(item); };
    const ItemList exact = Collect([&](const ItemData& item) { return item.rarity == rarity && fits(item); });
    if (!exact.empty()) return Random::Pick(exact);
    if (keepToBucket) return PickNotRarer(rarity, fits);
    return Random::Pick(Collect([&](const ItemData& item) {
      return item.rarity == rarity && item.itemType != ItemType::Charm && IsConfiguredForDrop(item, {});
    }));
  }

  bool IsConfiguredForDrop(const ItemData& item, std::optional<ItemType> forcedType) const {
    // With subtype buckets present, a building material needs one of positive weight for its
    // subtype as well as a matching type bucket below.
    const auto& subTypes = table_.buildingMaterialSubTypeBuckets;
    if (item.itemType == ItemType::BuildingMaterial && !subTypes.empty() &&
        std::ranges::none_of(subTypes, [&](const MapDropSubTypeBucket& bucket) {
          return bucket.SubTypeWeight() > 0 && bucket.itemSubType == item.itemSubType;
        }))
      return false;
    if (item.itemType == ItemType::Charm && !IsConfiguredCharm(item)) return false;
    // A bucket of weight zero can't be drawn, so it doesn't make an item droppable here either.
    const bool hasBucket = std::ranges::any_of(table_.typeBuckets, [&](const MapDropTypeBucket& bucket) {
      return bucket.TypeWeight() > 0 && (!forcedType || bucket.itemType == *forcedType) &&
             FitsBucket(bucket, item);
    });
    return hasBucket && MayDrop(item);
  }

  template <class Allowed>
  ItemList Collect(Allowed allowed) const {
    // Keeps the order and the duplicates of the source, so an item listed twice is in the list
    // twice when one is picked.
    ItemList found;
    for (const ItemData* item : table_.GetItemSource())
      if (item && allowed(*item)) found.push_back(item);
    return found;
  }

 private:
  bool MayDrop(const ItemData& item) const { return ItemCatalogue::CanDrop(&item, mapId_); }

  bool IsConfiguredCharm(const ItemData& item) const {
    const auto* charm = dynamic_cast<const CharacterCharmData*>(&item);
    return charm && charm->charmSet &&
           std::ranges::find(table_.charmSetPool, charm->charmSet) != table_.charmSetPool.end();
  }

  // Picks an item of at most this rarity; falls back to rarer ones only when there is none.
  template <class Allowed>
  const ItemData* PickNotRarer(Rarity rarity, Allowed allowed) const {
    const ItemList notRarer =
        Collect([&](const ItemData& item) { return item.rarity <= rarity && allowed(item); });
    // Items below the rolled rarity are pooled together, so the pick isn't limited to the nearest
    // lower one.
    return Random::Pick(notRarer.empty() ? Collect(allowed) : notRarer);
  }

  const ItemData* DrawBuildingMaterial(Rarity rarity, bool keepToBucket) const {
    const auto candidates = [&](ItemSubType subType) {
      return Collect([&](const ItemData& item) {
        return item.itemType == ItemType::BuildingMaterial && item.itemSubType == subType &&
               item.rarity == rarity && MayDrop(item);
      });
    };
    // A subtype with no item of this rarity weighs nothing here, so the draw can't land on an
    // empty one and the pick below has candidates.
    const MapDropSubTypeBucket* drawn =
        Random::PickByWeight(table_.buildingMaterialSubTypeBuckets, [&](const MapDropSubTypeBucket& bucket) {
          return candidates(bucket.itemSubType).empty() ? 0 : bucket.SubTypeWeight();
        });
    if (drawn) return Random::Pick(candidates(drawn->itemSubType));
    if (!keepToBucket) return nullptr;
    // Gives up the rolled rarity but still asks for a building material bucket and a subtype of
    // positive weight.
    return PickNotRarer(rarity, [&](const ItemData& item) {
      return item.itemType == ItemType::BuildingMaterial &&
             IsConfiguredForDrop(item, ItemType::BuildingMaterial);
    });
  }

  const ItemData* DrawCharm(Rarity rarity) const {
    const auto candidates = [&](std::optional<Rarity> wanted) {
      return Collect([&](const ItemData& item) {
        return (!wanted || item.rarity == *wanted) && IsConfiguredCharm(item) && MayDrop(item);
      });
    };
    // Tries the rolled rarity, then Epic, and finally charms of any rarity from the table's sets.
    // The bucket's own filters play no part.
    for (const std::optional<Rarity> wanted : {std::optional(rarity), std::optional(Rarity::Epic)})
      if (const ItemList charms = candidates(wanted); !charms.empty()) return Random::Pick(charms);
    return Random::Pick(candidates({}));
  }

  const MapDropTableSO& table_;
  std::string_view mapId_;
  const RarityTierDefinition* tier_ = nullptr;
};

}  // namespace

std::optional<MapDropTableSO::Drop> MapDropTableSO::TryRollDrop(int luckTierOffset,
                                                                const MapDropWish& wish) const {
  if (!Random::Chance(BaseDropChance())) return {};
  // A wished type zeroes the weight of the other buckets. Its own buckets keep their weights, so a
  // wish can't bring back a type the table has switched off.
  const MapDropTypeBucket* bucket = Random::PickByWeight(typeBuckets, [&](const MapDropTypeBucket& each) {
    return wish.type && each.itemType != *wish.type ? 0 : each.TypeWeight();
  });
  if (!bucket) return {};
  const Roll roll(*this, luckTierOffset, wish.mapId);
  const std::optional<Rarity> rarity = roll.DrawRarity();
  if (!rarity) return {};
  const ItemData* item =
      roll.DrawItem(*bucket, *rarity, wish.type.has_value() && wish.restrictFallbackToForcedType);
  return item ? std::optional(Drop{item, *rarity}) : std::nullopt;
}

std::optional<MapDropTableSO::Drop> MapDropTableSO::TryRollGuaranteedDrop(int luckTierOffset,
                                                                          std::optional<ItemType> forcedType,
                                                                          Rarity minimumRarity,
                                                                          const ItemKeySet& excludedItemKeys,
                                                                          std::string_view mapId) const {
  const Roll roll(*this, luckTierOffset, mapId);
  // Neither the base drop chance nor a fallback applies here: what fails this filter can't drop,
  // and an empty list is the one way to get nothing.
  const ItemList candidates = roll.Collect([&](const ItemData& item) {
    return item.rarity >= minimumRarity &&
           (item.itemType != ItemType::Charm || forcedType == ItemType::Charm) &&
           !excludedItemKeys.contains(GetStableItemKey(&item)) && roll.IsConfiguredForDrop(item, forcedType);
  });
  if (candidates.empty()) return {};
  std::map<Rarity, ItemList> byRarity;
  for (const ItemData* item : candidates) byRarity[item->rarity].push_back(item);

  // Rarities without a candidate weigh nothing. If rates of 70 and 30 are configured and only the
  // second has items, the second is drawn.
  const auto weight = [&](const RarityRateEntry& rate) {
    return byRarity.contains(rate.rarity) ? rate.Weight() : 0;
  };
  const RarityRateEntry* rate =
      roll.Tier() ? Random::PickByWeight(roll.Tier()->rarityRates, weight) : nullptr;
  // Without a usable rate, the rarities present are equally likely, however many items each has:
  // with 1 item in one and 9 in another, the single item comes up half the time. The map isn't
  // empty, since the candidates aren't.
  const Rarity rarity =
      rate ? rate->rarity : std::next(byRarity.begin(), Random::Range(0, int(byRarity.size())))->first;
  return Drop{Random::Pick(byRarity[rarity]), rarity};
}

std::map<Rarity, float> MapDropTableSO::TryGetRarityPreviewPercents(int luckTierOffset) const {
  std::map<Rarity, float> percents;
  // Rates that repeat a rarity are added up, so 10 and 5 show as 15. The map id is left empty
  // because the tier doesn't depend on it.
  if (const RarityTierDefinition* tier = Roll(*this, luckTierOffset, {}).Tier())
    for (const RarityRateEntry& rate : tier->rarityRates)
      if (rate.DropPercent() > 0) percents[rate.rarity] += rate.DropPercent();
  return percents;
}

const std::vector<const ItemData*>& MapDropTableSO::GetItemSource() const {
  // The two sources are never merged: a database with items hides the pool entirely.
  return itemDatabase && itemDatabase->HasItems() ? itemDatabase->items : itemPool;
}

std::string MapDropTableSO::GetStableItemKey(const ItemData* item) {
  return item ? TrimOr(item->itemID, item->name) : "";
}

MapDropTableSO::ItemKeySet MapDropTableSO::BuildDroppedItemKeySet(const std::vector<const ItemData*>& items) {
  ItemKeySet keys;
  // Blank keys are left out, or one item without an id and name would exclude all others like it.
  for (const ItemData* item : items)
    if (std::string key = GetStableItemKey(item); !IsBlank(key)) keys.insert(std::move(key));
  return keys;
}
