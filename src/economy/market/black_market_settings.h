/*
 * Holds the tuning numbers of the black market as plain data with defaults, grouped by stock,
 * choice of items, price and refreshes. OfferGenerator reads the first three groups, while the
 * refresh group serves BlackMarketManager. Nothing is checked here; the generator copes with
 * reversed or too low ranges when it rolls. Each struct names its members a second time in FIELDS,
 * so the two lists have to be changed together.
 */
#pragma once
#include <array>

#include "engine/core/vec.h"
#include "items/item_data.h"

struct BlackMarketRarityWeights {
  int common = 0, uncommon = 0, rare = 0, epic = 0, legendary = 0;

  // The rarity's number is the index, so the order of this array must follow the Rarity enum. A
  // number past the fifth entry throws std::out_of_range.
  int GetWeight(Rarity rarity) const {
    return std::array{common, uncommon, rare, epic, legendary}.at(size_t(rarity));
  }

  FIELDS(common, uncommon, rare, epic, legendary)
};

// How many offers of each category there are, and the range of their stock (both ends included).
struct BlackMarketStockSettings {
  int buildingMaterialOfferCount = 6, equipmentOfferCount = 6, upgradeStoneOfferCount = 4;
  int consumableOfferCount = 4, reagentMaterialOfferCount = 4;
  Vec2Int buildingMaterialStockRange{2, 6}, equipmentStockRange{1, 1}, upgradeStoneStockRange{1, 1};
  Vec2Int consumableStockRange{1, 3}, reagentMaterialStockRange{1, 3};

  FIELDS(buildingMaterialOfferCount, equipmentOfferCount, upgradeStoneOfferCount, consumableOfferCount,
         reagentMaterialOfferCount, buildingMaterialStockRange, equipmentStockRange, upgradeStoneStockRange,
         consumableStockRange, reagentMaterialStockRange)
};

// Which items are offered. The shop level is the highest level among the owned characters.
struct BlackMarketChoiceSettings {
  float buildingMaterialLegendaryChance = 0.01f;
  // Each item gets the weight of its rarity, so the odds also depend on how many items share one:
  // with two common stones and one legendary, the legendary has 5 chances in 355 + 355 + 5 = 715.
  BlackMarketRarityWeights upgradeStoneRarityWeights{355, 305, 203, 132, 5};
  BlackMarketRarityWeights reagentMaterialRarityWeights{500, 300, 168, 30, 2};

  // Equipment follows the shop level...
  int levelRangeBelow = 2, levelRangeAbove = 2;
  Rarity highestRarity = Rarity::Legendary;
  // The chance that a draw is limited to highestRarity. The other draws take any suitable piece
  // and can still hit that rarity.
  float highestRarityEquipmentChance = 0.08f;
  // ...until this shop level; from there on its level window is fixed.
  int lateGameEquipmentUnlockLevel = 19;
  // By default this gives required levels 17 - 2 = 15 to 17 + 3 = 20.
  int lateGameBaseEquipmentLevel = 17, lateGameBaseEquipmentRangeBelow = 2,
      lateGameBaseEquipmentRangeAbove = 3;
  float lateGameHighTierEquipmentChance = 0.1f;

  FIELDS(buildingMaterialLegendaryChance, upgradeStoneRarityWeights, reagentMaterialRarityWeights,
         levelRangeBelow, levelRangeAbove, highestRarity, highestRarityEquipmentChance,
         lateGameEquipmentUnlockLevel, lateGameBaseEquipmentLevel, lateGameBaseEquipmentRangeBelow,
         lateGameBaseEquipmentRangeAbove, lateGameHighTierEquipmentChance)
};

struct BlackMarketPriceSettings {
  Vec2 priceMultiplierRange{2, 3};
  float overLevelPriceBonusPerLevel = 0.1f;  // added to the multiplier per level above the shop level
  float equipmentAffixPriceBonusPerAffix = 0.15f;
  float equipmentAffixPriceVariance = 0.05f;

  FIELDS(priceMultiplierRange, overLevelPriceBonusPerLevel, equipmentAffixPriceBonusPerAffix,
         equipmentAffixPriceVariance)
};

struct BlackMarketRefreshSettings {
  int refreshCostGold = 100;
  int mapEntriesPerAutoRefresh = 4;
  bool notifyAutoRefresh = true;
  int dailyManualRefreshBaseCount = 20;
  int manualRefreshGainPerMapEntry = 1;
  int manualRefreshCountFromAd = 20;
  int manualRefreshAdBonusGold = 2000;

  FIELDS(refreshCostGold, mapEntriesPerAutoRefresh, notifyAutoRefresh, dailyManualRefreshBaseCount,
         manualRefreshGainPerMapEntry, manualRefreshCountFromAd, manualRefreshAdBonusGold)
};

// The manager keeps a reference to the settings it is given, so they must outlive it.
struct BlackMarketSettingsSO : Definition {
  BlackMarketStockSettings stock;
  BlackMarketChoiceSettings choice;
  BlackMarketPriceSettings price;
  BlackMarketRefreshSettings refresh;

  FIELDS(stock, choice, price, refresh)
};
