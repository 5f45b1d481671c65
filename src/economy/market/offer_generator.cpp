/*
 * Turns the item catalogue into a fresh list of offers. For each category, Generate filters the
 * catalogue once, then draws one item per offer through the picking rule of that category and
 * hands it to CreateOffer, which rolls stock and affixes and sets the price. The generator's own
 * members are only read, so a result depends on them, the catalogue, the unlock state and the
 * random numbers. Draws don't remove an item from the candidates, so the same item can appear in
 * several offers.
 */
#include "economy/market/offer_generator.h"

#include <algorithm>
#include <iterator>

#include "engine/core/random.h"
#include "items/collection_bonuses.h"

namespace {

using ItemChoice = std::vector<const ItemData*>;

// Keeps the order of the list. The pointers are dereferenced before the test runs, so the list
// must hold no null.
ItemChoice ItemsWhere(const ItemChoice& items, auto accepts) {
  ItemChoice accepted;
  std::ranges::copy_if(items, std::back_inserter(accepted),
                       [&](const ItemData* item) { return accepts(*item); });
  return accepted;
}

// The lists stand in order of preference: a later one counts only when all before it are empty.
// Null when every list is empty.
const ItemData* PickFromFirstNonEmpty(std::initializer_list<ItemChoice> lists) {
  for (const ItemChoice& list : lists)
    if (!list.empty()) return Random::Pick(list);
  return nullptr;
}

// The weight belongs to each item, not to the rarity as a whole. When the weighted draw yields
// nothing, every item gets the same chance.
const ItemData* PickByRarity(const ItemChoice& items, const BlackMarketRarityWeights& weights) {
  const auto* picked =
      Random::PickByWeight(items, [&](const ItemData* item) { return weights.GetWeight(item->rarity); });
  return picked ? *picked : Random::Pick(items);
}

bool RequiresLevelWithin(const ItemData& item, int low, int high) {
  const int level = GetEffectiveRequiredLevel(item);
  return low <= level && level <= high;
}

// Accepts the ends in either order and never rolls less than 1: {6, 2} gives 2 to 6, {0, 0} gives
// 1. The upper end passed to Random::Range is exclusive, hence the added 1, which saturates so
// that the largest int can't overflow.
int RollStock(Vec2Int range) {
  const int low = std::max(1, std::min(range.x, range.y)), high = std::max({low, range.x, range.y});
  return Random::Range(low, SaturatingAdd(high, 1));
}

}  // namespace

// Equipment and upgrade stones are recognised by their class, the other categories by their item
// type. A category outside the enum accepts nothing.
bool OfferGenerator::IsCandidateForCategory(const ItemData* item, BlackMarketCategory category) {
  if (!item || IsBlank(item->itemID) || item->itemType == ItemType::QuestItem || !item->allowBlackMarketSale)
    return false;
  switch (category) {
    case BlackMarketCategory::BuildingMaterial:
      return item->itemType == ItemType::BuildingMaterial;
    case BlackMarketCategory::Equipment:
      return dynamic_cast<const EquipmentData*>(item);
    case BlackMarketCategory::UpgradeStone:
      return dynamic_cast<const UpgradeStoneData*>(item);
    case BlackMarketCategory::Consumable:
      return item->itemType == ItemType::Consumable;
    case BlackMarketCategory::ReagentMaterial:
      return item->itemType == ItemType::Reagent && item->itemSubType == ItemSubType::ReagentMaterial;
  }
  return false;
}

BlackMarketOffers OfferGenerator::Generate() const {
  const BlackMarketStockSettings& stock = settings.stock;
  // The order of the shelves is also the order of the offers in the result.
  const struct {
    BlackMarketCategory category;
    int offerCount;
    Vec2Int stockRange;
  } shelves[] = {
      {BlackMarketCategory::BuildingMaterial, stock.buildingMaterialOfferCount,
       stock.buildingMaterialStockRange},
      {BlackMarketCategory::Equipment, stock.equipmentOfferCount, stock.equipmentStockRange},
      {BlackMarketCategory::UpgradeStone, stock.upgradeStoneOfferCount, stock.upgradeStoneStockRange},
      {BlackMarketCategory::Consumable, stock.consumableOfferCount, stock.consumableStockRange},
      {BlackMarketCategory::ReagentMaterial, stock.reagentMaterialOfferCount,
       stock.reagentMaterialStockRange},
  };
  BlackMarketOffers offers;
  for (const auto& shelf : shelves) {
    const Items candidates = ItemsWhere(catalogue.GetAllItemDefinitions(), [&](const ItemData& item) {
      return IsCandidateForCategory(&item, shelf.category) && ItemUnlockUtility::IsUnlocked(&item);
    });
    // A count of zero or less gives no offers. A draw that finds nothing is not repeated, so a
    // shelf can end up with fewer offers than its count.
    for (int i = 0; i < shelf.offerCount && !candidates.empty(); ++i)
      if (const ItemData* item = PickCandidate(shelf.category, candidates))
        offers.push_back(CreateOffer(shelf.category, *item, shelf.stockRange));
  }
  return offers;
}

const ItemData* OfferGenerator::PickCandidate(BlackMarketCategory category, const Items& candidates) const {
  const BlackMarketChoiceSettings& choice = settings.choice;
  switch (category) {
    case BlackMarketCategory::BuildingMaterial:
      return PickBuildingMaterial(candidates);
    case BlackMarketCategory::Equipment:
      // With the default unlock level of 19, shop level 18 still uses the first rule and 19 the
      // second.
      return shopLevel < choice.lateGameEquipmentUnlockLevel ? PickEquipment(candidates)
                                                             : PickLateGameEquipment(candidates);
    case BlackMarketCategory::UpgradeStone:
      return PickByRarity(candidates, choice.upgradeStoneRarityWeights);
    case BlackMarketCategory::ReagentMaterial:
      return PickByRarity(candidates, choice.reagentMaterialRarityWeights);
    case BlackMarketCategory::Consumable:
      break;
  }
  return Random::Pick(candidates);
}

// Other materials are offered only when no building needs any of the candidates.
const ItemData* OfferGenerator::PickBuildingMaterial(const Items& candidates) const {
  // Rolled once per offer, before any list is built. Need outranks rarity: if the roll asks for a
  // legendary but only common materials are needed, a needed common one is offered.
  const bool legendary = Random::Value() < settings.choice.buildingMaterialLegendaryChance;
  const auto isPreferred = [&](const ItemData& item) {
    return (item.rarity == Rarity::Legendary) == legendary;
  };
  const Items needed =
      ItemsWhere(candidates, [&](const ItemData& item) { return neededItemIds.contains(item.itemID); });
  return PickFromFirstNonEmpty(
      {ItemsWhere(needed, isPreferred), needed, ItemsWhere(candidates, isPreferred), candidates});
}

const ItemData* OfferGenerator::PickEquipment(const Items& candidates) const {
  const BlackMarketChoiceSettings& choice = settings.choice;
  // The window stops just below the late game level. With the defaults, shop level 10 allows
  // required levels 8 to 12, while shop level 18 allows 16 to 18 instead of 16 to 20.
  const int high =
      std::min(std::max(1, shopLevel + choice.levelRangeAbove), choice.lateGameEquipmentUnlockLevel - 1);
  const Items suitable = ItemsWhere(candidates, [&](const ItemData& item) {
    return RequiresLevelWithin(item, shopLevel - choice.levelRangeBelow, high);
  });
  if (Random::Value() >= choice.highestRarityEquipmentChance) return Random::Pick(suitable);
  return PickFromFirstNonEmpty(
      {ItemsWhere(suitable, [&](const ItemData& item) { return item.rarity == choice.highestRarity; }),
       suitable});
}

const ItemData* OfferGenerator::PickLateGameEquipment(const Items& candidates) const {
  const BlackMarketChoiceSettings& choice = settings.choice;
  const int low = std::max(1, choice.lateGameBaseEquipmentLevel - choice.lateGameBaseEquipmentRangeBelow);
  // Keeps the window from turning inside out when the settings are negative; it then shrinks to
  // the single level low.
  const int high = std::max(low, choice.lateGameBaseEquipmentLevel + choice.lateGameBaseEquipmentRangeAbove);
  // The two lists never overlap. A piece of the highest rarity below the unlock level is in
  // neither, so it isn't offered in the late game.
  const Items highTier = ItemsWhere(candidates, [&](const ItemData& item) {
    return item.rarity == choice.highestRarity &&
           GetEffectiveRequiredLevel(item) >= choice.lateGameEquipmentUnlockLevel;
  });
  const Items standard = ItemsWhere(candidates, [&](const ItemData& item) {
    return item.rarity != choice.highestRarity && RequiresLevelWithin(item, low, high);
  });
  if (!highTier.empty() && Random::Value() < choice.lateGameHighTierEquipmentChance)
    return Random::Pick(highTier);
  // Reached when the roll fails or there is no high tier piece. High tier fills in if nothing
  // standard fits.
  return PickFromFirstNonEmpty({standard, highTier});
}

BlackMarketOfferPtr OfferGenerator::CreateOffer(BlackMarketCategory category, const ItemData& item,
                                                Vec2Int stockRange) const {
  auto offer = std::make_shared<BlackMarketOffer>();
  offer->offerId = Random::Identifier();
  offer->itemId = item.itemID;
  offer->category = category;
  // Legendary items come as a single unit, whatever the stock range says.
  offer->count = item.rarity == Rarity::Legendary ? 1 : RollStock(stockRange);
  // This piece exists only to roll the affixes: they are copied into the offer and the piece is
  // dropped. For an item that yields no equipment piece, both flags stay false.
  const EquipItemPtr piece = EquipItemRuntime::From(catalogue.CreateRuntimeForShopOffer(&item, false));
  offer->rollEquipmentAffixes = offer->hasPreRolledEquipmentData = piece != nullptr;
  if (piece) {
    offer->equipmentAffixes = piece->Affixes();
    offer->equipmentTraitAffixes = piece->TraitAffixes();
  }
  // Must follow the copying of the affixes, because the price rises with their number.
  offer->priceGold = CalculatePrice(item, offer->RolledAffixCount());
  return offer;
}

// For equipment with price 150, a rolled multiplier of 2.5, two levels above the shop, two affixes
// and a variance of 1, the default settings give (2.5 + 0.2) * 1.3 = 3.51, so 526.5, rounded up to
// 527 gold. Other items use only the rolled multiplier.
int OfferGenerator::CalculatePrice(const ItemData& item, int affixCount) const {
  const BlackMarketPriceSettings& price = settings.price;
  const Vec2 range = price.priceMultiplierRange;
  const float low = std::max(0.0f, std::min(range.x, range.y));
  float multiplier = Random::Range(low, std::max({low, range.x, range.y}));
  if (dynamic_cast<const EquipmentData*>(&item)) {
    const int levelsAbove = std::max(0, GetEffectiveRequiredLevel(item) - shopLevel);
    const float least = std::max(0.0f, 1 - price.equipmentAffixPriceVariance);
    const float variance = Random::Range(least, std::max(least, 1 + price.equipmentAffixPriceVariance));
    multiplier = (multiplier + price.overLevelPriceBonusPerLevel * float(levelsAbove)) *
                 (1 + price.equipmentAffixPriceBonusPerAffix * float(affixCount)) * variance;
  }
  // A price of zero or less counts as 1, so that such an item isn't given away: a multiplier of
  // 2.4 makes it cost 3 gold.
  return CeilToInt(multiplier * float(std::max(1, item.price)));
}
